// The feature services in the order in which they are added: each may look for those before it.
#include "app/FeatureSystems.h"

#include "app/NotificationSystem.h"
#include "app/account/AccountSystem.h"

void AddFeatureSystems(GameApplication& application) {
    application.AddSystem<RedDotSystem>();
    application.AddSystem<AccountSystem>();
    application.AddSystem<NotificationSystem>();
}
