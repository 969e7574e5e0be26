// What nearly every screen asks the application for.
#pragma once

#include "shell/GameApplication.h"
#include "data/KivoGameDataController.h"

// The logged-in player.
inline UserDataModel& User() {
    return GameApplication::Instance()->GetController<UserDataController>()->UserData();
}
inline KivoGameDataController& Tables() {
    return *GameApplication::Instance()->GetController<KivoGameDataController>();
}
