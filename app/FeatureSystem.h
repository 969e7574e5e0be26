// The base of the feature services: one for each part of the game, all hosted by the application object.
//
//     class TowerSystem : public FeatureSystem {
//     public:
//         Task<bool> SendTowerGetTeamAsync(Done callback, bool isLoading);
#pragma once

#include "data/state/UserData.h"
#include "data/tables/GameTables.h"
#include "framework/Names.h"
#include "framework/ServiceHost.h"

class FeatureSystem : public SystemBase {
public:
    // Told when an answer has been applied; the code is 0 when it went well.
    using Done = std::function<void(int errorCode)>;

protected:
    void Initialize() override {}

    // The player's state, which the service's own answers change.
    static UserDataModel& User();
    static GameTables& Tables() { return GameTables::Current(); }
    // Another service, or none when it isn't hosted.
    template <class T>
    static Ref<T> System();

private:
    static ZVBehaviour& Host();
};

template <class T>
Ref<T> FeatureSystem::System() { return Host().GetSystem<T>(); }
