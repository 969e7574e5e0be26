/*
 * Opens the personal profile pop-up when the button on the same object is clicked.
 */
#include "app/profile/PersonalProfilePopCoordinator.h"

#include "app/profile/PersonalProfilePop.h"
#include "framework/ui/UIManager.h"

void PersonalProfilePopCoordinator::OnStart() {
    Holder().Get<UIButton>()->onClick.Add(
        [](auto&...) { UIManager::Instance()->OpenPopAsync<PersonalProfilePop>(); });
}
