// The base of the feature services: one for each part of the game, all hosted by the application object.
//
//     class TowerSystem : public FeatureSystem {
//     public:
//         Task<bool> SendTowerGetTeamAsync(Done callback, bool isLoading);
//
// User() and Tables() (Services.h) are the player's state, which the service's answers change, and the game's
// tables.
#pragma once

#include "app/Services.h"

class FeatureSystem : public SystemBase {
public:
    // Told when an answer has been applied; the code is 0 when it went well.
    using Done = std::function<void(int errorCode)>;

protected:
    void Initialize() override {}

    // Another service, or none when it isn't hosted.
    template <class T>
    static Ref<T> System() {
        return GameApplication::Instance()->GetSystem<T>();
    }
};
