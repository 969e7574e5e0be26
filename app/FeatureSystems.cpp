// The feature services in the order in which they are added: each may look for those before it.
#include "app/FeatureSystems.h"

#include "app/NotificationSystem.h"
#include "app/account/AccountSystem.h"
#include "economy/gacha/CachaponSystem.h"
#include "economy/shop/AdsSystem.h"
#include "economy/shop/ShopSystem.h"
#include "modes/dispatch/SendSystem.h"
#include "social/chat/ChatSystem.h"
#include "social/friends/SocialSystem.h"
#include "social/guild/GuildSystem.h"
#include "social/mail/MailSystem.h"
#include "social/ranking/GrailSystem.h"
#include "social/ranking/RankSystem.h"
#include "story/guide/GuideSystem.h"

void AddFeatureSystems(GameApplication& application) {
    application.AddSystem<GuideSystem>();
    application.AddSystem<MailSystem>();
    application.AddSystem<RedDotSystem>();
    application.AddSystem<SocialSystem>();
    application.AddSystem<ShopSystem>();
    application.AddSystem<AdsSystem>();
    application.AddSystem<AccountSystem>();
    application.AddSystem<CachaponSystem>();
    application.AddSystem<SendSystem>();
    application.AddSystem<RankSystem>();
    application.AddSystem<NotificationSystem>();
    application.AddSystem<ChatSystem>();
    application.AddSystem<GrailSystem>();
    application.AddSystem<GuildSystem>();
}
