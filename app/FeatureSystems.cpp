// The feature services in the order in which they are added: each may look for those before it.
#include "app/FeatureSystems.h"

#include "app/NotificationSystem.h"
#include "app/account/AccountSystem.h"
#include "economy/ItemSystem.h"
#include "home/TaskSystem.h"
#include "monsters/EquipSystem.h"
#include "monsters/MonsterSystem.h"
#include "monsters/MonsterTeamSystem.h"

void AddFeatureSystems(GameApplication& application) {
    application.AddSystem<ItemSystem>();
    application.AddSystem<MonsterTeamSystem>();
    application.AddSystem<MonsterSystem>();
    application.AddSystem<RedDotSystem>();
    application.AddSystem<AccountSystem>();
    application.AddSystem<TaskSystem>();
    application.AddSystem<NotificationSystem>();
    application.AddSystem<EquipSystem>();
#include "modes/altar/AltarSystem.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "modes/events/NewActivitySystem.h"
#include "modes/material/ActionSystem.h"
#include "modes/tower/TowerSystem.h"

void AddFeatureSystems(GameApplication& application) {
    application.AddSystem<ActionSystem>();
    application.AddSystem<RedDotSystem>();
    application.AddSystem<AccountSystem>();
    application.AddSystem<CursadeSystem>();
    application.AddSystem<NotificationSystem>();
    application.AddSystem<ArenaSystem>();
    application.AddSystem<TowerSystem>();
    application.AddSystem<AltarSystem>();
    application.AddSystem<DailyChallengeSystem>();
    application.AddSystem<NewActivitySystem>();
}
