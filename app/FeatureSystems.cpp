// The feature services in the order in which they are added: each may look for those before it.
#include "app/FeatureSystems.h"

#include "shell/NotificationSystem.h"
#include "account/AccountSystem.h"
#include "account/SignIn.h"
#include "economy/ItemSystem.h"
#include "economy/gacha/CachaponSystem.h"
#include "economy/shop/AdsSystem.h"
#include "economy/shop/ShopSystem.h"
#include "home/TaskSystem.h"
#include "modes/altar/AltarSystem.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "modes/dispatch/SendSystem.h"
#include "modes/events/NewActivitySystem.h"
#include "modes/material/ActionSystem.h"
#include "modes/tower/TowerSystem.h"
#include "monsters/EquipSystem.h"
#include "monsters/MonsterSystem.h"
#include "monsters/MonsterTeamSystem.h"
#include "social/chat/ChatSystem.h"
#include "social/friends/SocialSystem.h"
#include "social/guild/GuildSystem.h"
#include "social/mail/MailSystem.h"
#include "social/ranking/GrailSystem.h"
#include "social/ranking/RankSystem.h"
#include "story/guide/GuideSystem.h"

void AddFeatureSystems(GameApplication& application) {
    application.AddController<AppleSignIn>(Ref<ZVBehaviour>(application));
    application.AddController<GoogleSignIn>(Ref<ZVBehaviour>(application));
    application.AddController<FacebookSignIn>(Ref<ZVBehaviour>(application));
    application.AddSystem<GuideSystem>();
    application.AddSystem<ItemSystem>();
    application.AddSystem<MonsterTeamSystem>();
    application.AddSystem<MonsterSystem>();
    application.AddSystem<ActionSystem>();
    application.AddSystem<MailSystem>();
    application.AddSystem<RedDotSystem>().UpdateActiveTip();  // the stages above are loaded
    application.AddSystem<SocialSystem>();
    application.AddSystem<ShopSystem>();
    application.AddSystem<AdsSystem>();
    application.AddSystem<AccountSystem>();
    application.AddSystem<TaskSystem>();
    application.AddSystem<CachaponSystem>();
    application.AddSystem<CursadeSystem>();
    application.AddSystem<SendSystem>();
    application.AddSystem<RankSystem>();
    application.AddSystem<NotificationSystem>();
    application.AddSystem<EquipSystem>();
    application.AddSystem<ArenaSystem>();
    application.AddSystem<ChatSystem>();
    application.AddSystem<TowerSystem>();
    application.AddSystem<AltarSystem>();
    application.AddSystem<DailyChallengeSystem>();
    application.AddSystem<GrailSystem>();
    application.AddSystem<GuildSystem>();
    application.AddSystem<NewActivitySystem>();
}
