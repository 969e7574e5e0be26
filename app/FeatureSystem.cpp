/*
 * Both go through the application object, User by way of its UserDataController.
 */
#include "app/FeatureSystem.h"

#include "app/GameApplication.h"

ZVBehaviour& FeatureSystem::Host() { return *GameApplication::Instance(); }
UserDataModel& FeatureSystem::User() { return Host().GetController<UserDataController>()->UserData(); }
