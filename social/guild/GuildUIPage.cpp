/*
 * Draws the page of the player's own guild and leads on to its battle, chat, donations and
 * settings. Each time the page gains focus, UpdatePage asks the server if what is held is too old,
 * takes guildData and memberData from GuildSystem, draws them and restarts the countdown. The
 * drawing methods read those two fields, so they must be set first. CountDown sets battleIdExpired
 * when the week ends, which bars StartBattle until the next successful fetch. Without a guild, or
 * when the fetch fails, the page closes.
 */
#include "social/guild/GuildUIPage.h"

#include "data/MonsterBattlePower.h"
#include "engine/core/Text.h"
#include "framework/ui/UIManager.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "social/chat/ChatPop.h"
#include "social/guild/GuildDonateUIPop.h"
#include "social/guild/GuildMemberPops.h"
#include "social/guild/GuildRankingPops.h"
#include "social/guild/GuildSettingsPops.h"
#include "story/help/HelperPops.h"

static GuildSystem& Guilds() { return *System<GuildSystem>(); }

// ---------------------------------------------------------------- life

void GuildUIPage::Initialize() {
    allGuildStageData = SelectAllGuildStage();
    // Hidden until Draw has real data, so the blank layout does not show during the first fetch.
    contents->SetActive(false);
}

void GuildUIPage::OnEnable() {
    UIPageBase::OnEnable();
    upgradeAnimator->SetActive(false);
}

void GuildUIPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    // The guild may have been lost while another page or pop was in front, since any refused
    // request can end in ForgetIfGuildless.
    if (User().GuildSequenceId == 0) return Close();
    ShowTopBar();
    UpdatePage();
}

// What can be donated today, and what giants give.
void GuildUIPage::ShowTopBar() {
    constexpr int kGuildCoins = 104;
    // Keyed by item, so one that appears twice is listed once. On a day without a donation entry
    // only the guild coins remain.
    OrderedMap<int, bool> items;
    if (auto today = SelectGuildDailyExpItem(GameSetting::CurrentTime().DayOfWeek()))
        for (int item : today->GetDonateItemIds()) items.Set(item, false);
    items.Set(kGuildCoins, false);
    GameApplication::Instance()->SetPageTopBar(items);
}

// Other pages may have asked for the list of all guilds, which knows no members.
Task<> GuildUIPage::UpdatePage() {
    constexpr double kPause = 5;  // seconds
    // Focus can return while a fetch is still waiting; this keeps a second one from starting
    // beside it.
    if (updating) co_return;
    bool recent = Clock::RealTime() < lastUpdateTime + kPause;
    // Held data will do for five seconds: after a fetch at 100, focus at 103 only redraws, while
    // focus at 106 asks again. An ended week or a missing own member entry forces a fetch at once.
    if (!recent || battleIdExpired || !Guilds().TryGetSelfGuildMemberData(User().Id)) {
        updating = true;
        bool fetched = co_await Fetch();
        // The page may be gone after the wait, so its fields must not be touched before this
        // check.
        if (!Alive()) co_return;
        // Reset before the failure check, or a page that closed on an error could never fetch
        // again.
        updating = false;
        if (!fetched) co_return Close();
        lastUpdateTime = Clock::RealTime();
        battleIdExpired = false;
    }
    guildData = Guilds().TryGetSelfGuildData();
    auto self = Guilds().TryGetSelfGuildMemberData(User().Id);
    if (!guildData || !self) co_return Close();
    memberData = *self;
    Draw();
    // Every update starts a countdown, so the former one has to stop or several would write to the
    // same text.
    StopRoutine("CountDown");
    StartRoutine(CountDown(), "CountDown");
}

Task<bool> GuildUIPage::Fetch() {
    // The clock comes first because GetGuildDetailAsync picks the battle by the current time.
    co_await Guilds().GetSysTicksAsync();
    // The order matters: applicants are stored only in a guild that is already held, and they are
    // not asked for once the detail has failed.
    if (!co_await Guilds().GetGuildDetailAsync() || !co_await Guilds().GetGuildApplyListAsync())
        co_return false;
    // The outcome is ignored, so the page opens even if the chat could not be fetched.
    co_await System<ChatSystem>()->UpdateChatHistoryAsync(ChatSystem::ChannelType::Guild);
    co_return true;
}

void GuildUIPage::Close() { UIManager::Instance()->CloseUI(*this, true); }

// ---------------------------------------------------------------- what is shown

void GuildUIPage::Draw() {
    constexpr int kNoTalk = 1794;
    contents->SetActive(true);
    settingsButton->SetActive(memberData.Leads());
    roleTalkButton->SetActive(memberData.Leads());
    // A message of nothing but blanks counts as none and gives way to the stock text.
    bool silent = Trim(guildData->RoleTalk).empty();
    roleTalkText->SetText(silent ? Text(kNoTalk) : PlainText(guildData->RoleTalk));
    ChatHistory lines = System<ChatSystem>()->GetChatHistory(ChatSystem::ChannelType::Guild);
    // Drops lines that belong to another guild, such as a former one. This works on a local copy,
    // so the chat's own history keeps them.
    std::erase_if(lines, [&](auto& line) { return line->GuildSequenceId != guildData->SequenceId; });
    chatHistorySlot->SetSlot(lines);
    ShowMembers();
    ShowLevel();
    ShowGiants();
}

void GuildUIPage::ShowMembers() {
    constexpr int kWeekActive = 1702, kTotalActive = 1703, kMaster = 1704, kMembers = 1705;
    headIconSlot->SetSlot(*guildData, false);
    nameText->SetText(PlainText(guildData->Name));
    memberCountText->SetText(
        Format("{0} {1}/{2}", Text(kMembers), guildData->MemberCount, guildData->MemberLimit()));
    auto* master = guildData->GetMaster();
    masterText->SetText(Format("{0} {1}", Text(kMaster), master ? PlainText(master->UserName) : "-"));
    weekActiveText->SetText(Format("{0} {1}", Text(kWeekActive), memberData.WeekActiveValue));
    totalActiveText->SetText(Format("{0} {1}", Text(kTotalActive), memberData.TotalActiveValue));
}

void GuildUIPage::ShowLevel() {
    constexpr int kDonate = 1772, kUpgrade = 1791, kHighest = 1803;
    bool highest = guildData->IsAtHighestLevel(), canDonate = guildData->CanDonate();
    levelText->SetText(Format("Lv.{0}", guildData->Level));
    if (highest)
        expBar->SetSlot(Text(kHighest), 1);
    else
        expBar->SetExp(*guildData);
    donateText->SetText(Text(canDonate ? kDonate : kUpgrade));
    // One button does two jobs: anyone may donate while that is possible, but after that only a
    // leader may upgrade, and not from the highest level.
    bool usable = canDonate || (!highest && memberData.Leads());
    donateButton->SetActive(usable);
    donateButton->SetInteractable(usable);
}

// Gives the place of the standing giant in allGuildStageData. With stages 11, 12 and 13, a guild
// at 12 yields 1. If its stage matches none, the result is 3 once all three are cleared, otherwise
// -1.
int GuildUIPage::StandingGiant() const {
    auto standing =
        std::ranges::find(allGuildStageData, guildData->GuildStageId, &GuildStageDataModel::StageId);
    if (standing != allGuildStageData.end()) return int(standing - allGuildStageData.begin());
    bool allHaveFallen = guildData->ClearedGuildStageIds.size() == allGuildStageData.size();
    return allHaveFallen ? int(allGuildStageData.size()) : -1;
}

void GuildUIPage::ShowGiants() {
    constexpr int kLastWeek = 1709, kThisWeek = 1710, kFightsLeft = 60751;
    auto rank = [](int title, int ranking) {
        return Format("{0} {1}", Text(title), ranking < 1 ? "-" : std::to_string(ranking));
    };
    lastRankingText->SetText(rank(kLastWeek, guildData->LastWeekRanking));
    weekRankingText->SetText(rank(kThisWeek, guildData->WeekRanking));
    auto standing = SelectGuildStage(guildData->GuildStageId);
    if (standing) {
        // The divisor is at least 1, so a giant whose full life comes out as 0 does not cause a
        // division by zero. 250 left of 1000 gives 0.25.
        float left = float(guildData->GuildStageHP) / float(std::max<int64_t>(FullLife(*standing), 1));
        bossHpBar->SetSlot(Format("{0} ({1:P2})", DataText("MONSTER_NAME_", standing->MonsterId), left),
                           left);
    } else {
        bossHpBar->SetSlot("", 0);
    }
    Slot_GuildBossHead::SetSlots(bossHeadSlots, allGuildStageData, StandingGiant());
    // Takes both a fight left and a giant still standing.
    battleButton->SetInteractable(User().CanChallengeTimes() > 0 && standing);
    challengeText->SetText(
        Format("{0}{1}/{2}", Text(kFightsLeft), User().CanChallengeTimes(), GuildSystem::MaxChallengeTimes));
}

// Weeks end with Sunday.
Routine GuildUIPage::CountDown() {
    constexpr int kDaysLeft = 1708, kMinutesLeft = 1734;
    constexpr float kRarely = 60, kOften = 1;
    int day = GameSetting::CurrentTime().DayOfWeek();
    // The end is the midnight that opens Monday. Sunday is day 0 and adds 1 day, Monday adds 7 and
    // Saturday 2.
    DateTime end = GameSetting::CurrentTime().Date() + TimeSpan::FromDays(day == 0 ? 1 : 8 - day);
    // The time left is read anew on each pass, so waits that run long or a corrected clock do not
    // add up to an error.
    for (TimeSpan left; (left = end - GameSetting::CurrentTime()).Ticks() > 0;) {
        // In the last two hours the text shows minutes and seconds and is renewed every second: 1
        // hour 5 minutes reads as 65 minutes. Before that, once a minute is enough.
        bool soon = left < TimeSpan::FromHours(2);
        settlementText->SetText(
            soon ? Format(Text(kMinutesLeft), left.Hours() * 60 + left.Minutes(), left.Seconds())
                 : Format(Text(kDaysLeft), left.Days(), left.Hours()));
        co_await WaitSeconds(soon ? kOften : kRarely);
    }
    // Nothing is fetched here. The flag makes StartBattle refuse and the next UpdatePage ask the
    // server, however recent the last fetch was.
    battleIdExpired = true;
}

// ---------------------------------------------------------------- the next level

void GuildUIPage::DonateOrUpgrade() {
    // The same test chooses the button's label in ShowLevel; the two have to stay alike.
    if (guildData->CanDonate())
        UIManager::Instance()->OpenPopAsync<GuildDonateUIPop>();
    else
        Upgrade();
}

Task<> GuildUIPage::Upgrade() {
    bool risen = co_await Guilds().UpgradeGuildAsync();
    if (!Alive()) co_return;
    // Guards against a second tap during the animation. ShowLevel sets the button anew when
    // ShowUpgrade reaches it.
    donateButton->SetInteractable(false);
    if (risen) StartRoutine(ShowUpgrade());
}

// The new level appears while the light is brightest.
Routine GuildUIPage::ShowUpgrade() {
    constexpr float kBrightest = 0.25f, kFades = 1.75f;
    upgradeAnimator->SetActive(true);
    upgradeAnimator->SetTrigger("100104");
    co_await WaitSeconds(kBrightest);
    // guildData needs no new lookup, for UpgradeGuildAsync has updated that very object.
    ShowLevel();
    ShowMembers();
    co_await WaitSeconds(kFades);
    upgradeAnimator->SetActive(false);
}

// ---------------------------------------------------------------- ways on

void GuildUIPage::StartBattle() {
    constexpr int kChanged = 2573, kIsOver = 1807;
    // The battle known here belongs to the week that has ended. The page may be gone when the
    // notice is answered, so the callback holds a Ref and checks it; UpdatePage then fetches
    // because the flag is still set.
    if (battleIdExpired)
        return void(ShowNotice(kChanged, kIsOver, [self = Ref<GuildUIPage>(this)] {
            if (self) self->UpdatePage();
        }));
    GameApplication::Instance()->StartGuildBattle(ColumnOf(allGuildStageData, &GuildStageDataModel::StageId),
                                                  StandingGiant(), guildData->GuildStageHP);
}

void GuildUIPage::OpenSettings() { GuildSettingsUIPop::Open(GuildSettingsUIPopType::Edit); }
void GuildUIPage::OpenMemberList() { UIManager::Instance()->OpenPopAsync<GuildMemberListUIPop>(); }
void GuildUIPage::EditRoleTalk() { UIManager::Instance()->OpenPopAsync<GuildRoleTalkEditUIPop>(); }
void GuildUIPage::OpenChat() { ChatPop::Open(ChatSystem::ChannelType::Guild); }
void GuildUIPage::OpenRanking() { UIManager::Instance()->OpenPopAsync<GuildRankingUIPop>(); }
void GuildUIPage::OpenHelpPop() { HelperPop::Open(helperAsset); }

COMPONENTS(GuildUIPage)
