// The feature services in the order in which they are added: each may look for those before it.
#include "app/FeatureSystems.h"

#include "account/AccountSystem.h"
#include "account/SignIn.h"
#include "battle/BattleSetting.h"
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
#include "shell/NotificationSystem.h"
#include "shell/RedDotSystem.h"
#include "social/chat/ChatSystem.h"
#include "social/friends/SocialSystem.h"
#include "social/guild/GuildSystem.h"
#include "social/mail/MailSystem.h"
#include "social/ranking/GrailSystem.h"
#include "social/ranking/RankSystem.h"
#include "story/guide/GuideSystem.h"

// Adds T unless the application has it already, so that AddFeatureSystems can run again without
// adding anything twice. The kind is settled when compiling: a class derived from SystemBase is
// added as a system, any other as a controller that is given the application as its host.
template <class T>
static void AddOnce(GameApplication& application) {
    if constexpr (!std::derived_from<T, SystemBase>) {
        if (!application.GetController<T>()) application.AddController<T>(Ref<ZVBehaviour>(application));
    } else if (!application.GetSystem<T>()) {
        application.AddSystem<T>();
    }
}

// The order of the calls matters: on a first run, ShopSystem can find ItemSystem while it is being
// added, but not TaskSystem, which comes later. A new service therefore belongs below those that
// it looks for.
void AddFeatureSystems(GameApplication& application) {
    // Not guarded as the additions are, so it happens again on each call.
    BattleSetting::Forget();
    AddOnce<AppleSignIn>(application);
    AddOnce<GoogleSignIn>(application);
    AddOnce<FacebookSignIn>(application);
    AddOnce<GuideSystem>(application);
    AddOnce<ItemSystem>(application);
    AddOnce<MonsterTeamSystem>(application);
    AddOnce<MonsterSystem>(application);
    AddOnce<ActionSystem>(application);
    AddOnce<MailSystem>(application);
    AddOnce<RedDotSystem>(application);
    // Uses ActionSystem at once, so it must stay below the line that adds it. It too runs on each
    // call, even if the system was there before.
    application.GetSystem<ActionSystem>()->UpdateActiveTip();
    AddOnce<SocialSystem>(application);
    AddOnce<ShopSystem>(application);
    AddOnce<AdsSystem>(application);
    AddOnce<AccountSystem>(application);
    AddOnce<TaskSystem>(application);
    AddOnce<CachaponSystem>(application);
    AddOnce<CursadeSystem>(application);
    AddOnce<SendSystem>(application);
    AddOnce<RankSystem>(application);
    AddOnce<NotificationSystem>(application);
    AddOnce<EquipSystem>(application);
    AddOnce<ArenaSystem>(application);
    AddOnce<ChatSystem>(application);
    AddOnce<TowerSystem>(application);
    AddOnce<AltarSystem>(application);
    AddOnce<DailyChallengeSystem>(application);
    AddOnce<GrailSystem>(application);
    AddOnce<GuildSystem>(application);
    // As the last one, it can look for all the services above while it is being added.
    AddOnce<NewActivitySystem>(application);
}
