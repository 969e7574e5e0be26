// The feature services in the order in which they are added: each may look for those before it.
#include "app/FeatureSystems.h"

#include "app/NotificationSystem.h"
#include "app/account/AccountSystem.h"
#include "app/account/SignIn.h"

void AddFeatureSystems(GameApplication& application) {
    application.AddController<AppleSignIn>(Ref<ZVBehaviour>(application));
    application.AddController<GoogleSignIn>(Ref<ZVBehaviour>(application));
    application.AddController<FacebookSignIn>(Ref<ZVBehaviour>(application));
    application.AddSystem<RedDotSystem>();
    application.AddSystem<AccountSystem>();
    application.AddSystem<NotificationSystem>();
}
