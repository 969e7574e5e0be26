/*
 * Subscribes once, at start, to the click of the button on the same object; the handler keeps
 * nothing of this component.
 */
#include "account/profile/PersonalProfilePopCoordinator.h"

#include "account/profile/PersonalProfilePop.h"
#include "framework/ui/UIManager.h"

void PersonalProfilePopCoordinator::OnStart() {
    Holder().Get<UIButton>()->onClick.Add(
        [](auto&...) { UIManager::Instance()->OpenPopAsync<PersonalProfilePop>(); });
}

COMPONENTS(PersonalProfilePopCoordinator)
