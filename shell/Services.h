// What nearly every screen asks the application for.
#pragma once

#include "data/KivoGameDataController.h"
#include "shell/GameApplication.h"

// The logged-in player.
inline UserDataModel& User() {
    return GameApplication::Instance()->GetController<UserDataController>()->UserData();
}
inline KivoGameDataController& Tables() {
    return *GameApplication::Instance()->GetController<KivoGameDataController>();
}
