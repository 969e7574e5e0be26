/*
 * Shows the arena page and keeps it up to date from ArenaSystem, which holds the data. Enabling
 * the page requests the player's record, draws it, then loads the opponents and finally asks for a
 * defending team if there is none. A routine renews the two countdowns each second, while the rest
 * is redrawn on focus or after an answer. Because answers can arrive after the page has gone, code
 * that resumes later checks Alive() or a Ref before touching it.
 */
#include "modes/arena/ArenaUIPage.h"

#include "data/ArenaTiers.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemConfirmPop.h"
#include "economy/shop/CommodityDetailPop.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "modes/arena/ArenaRewardUIPop.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/arena/FightHistoryUIPop.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "story/guide/GuideSystem.h"
#include "story/help/HelperPops.h"

static Ref<ArenaSystem> Arena() { return System<ArenaSystem>(); }

// Both emblems have to be set before the trigger starts the animation. Tiers compare by their enum
// value, a greater one being higher; equal tiers would count as a drop, so PlayAnimRank filters
// them out.
void VFX_100047::Play(ArenaRank rankOld, ArenaRank rankNew) {
    ShowArenaTier(_imageArenaRankOld, _imageArenaNumberOld, rankOld);
    ShowArenaTier(_imageArenaRankNew, _imageArenaNumberNew, rankNew);
    _animRank->SetTrigger(rankNew > rankOld ? "Rise" : "Drop");
}

// ---------------------------------------------------------------- life

// Whenever the page comes back: others may have fought the player meanwhile, or the day may be another.
void ArenaUIPage::OnEnable() {
    UIPageBase::OnEnable();
    System<GuideSystem>()->AfterGuidebook.Add(this, &ArenaUIPage::GuideSystem_AfterGuidebook);
    // Not awaited: the page appears at once and fills when the answers come.
    UpdateUIPage();
    StartRoutine(FollowTime());
}

void ArenaUIPage::OnDisable() {
    // The guide system may already be gone when the page is disabled, for instance at shutdown.
    // Otherwise the handler is removed here, or the next OnEnable would add it a second time.
    if (auto guide = System<GuideSystem>())
        guide->AfterGuidebook.Remove(this, &ArenaUIPage::GuideSystem_AfterGuidebook);
    UIPageBase::OnDisable();
}

void ArenaUIPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    GameApplication::Instance()->SetPageTopBar(
        {{ArenaSystem::DefensiveItemId, false}, {ArenaSystem::ResumeChallengeChancesItemId, false}});
    // Redraws from what ArenaSystem holds, without a request, so changes made in pops or battles
    // show at once.
    ShowRecord();
}

void ArenaUIPage::ReceiveMessage(const ValueList& parameters) {
    // An empty list or a first value that isn't a string gives null and is ignored, as is any
    // other command. PlayAnimRank must bring two more numbers.
    auto* command = parameters.empty() ? nullptr : parameters.front().Try<std::string>();
    if (command && *command == "PlayAnimRank")
        PlayAnimRank(ArenaRank(parameters.at(1).As<int>()), ArenaRank(parameters.at(2).As<int>()));
}

// The order matters: the record is drawn before the opponents are awaited, and the notice about
// the defence comes last. A failed request still draws what was known before, but skips that
// notice.
Task<> ArenaUIPage::UpdateUIPage() {
    bool known = false;
    co_await Arena()->SendArenaGetDataAsync([&known](int errorCode) { known = errorCode == 0; });
    // The page may have been destroyed during the wait, and from here on its members are used.
    if (!Alive()) co_return;
    ShowRecord();
    co_await _opponents->GetOpponentList(ArenaSystem::SameOpponents);
    // IsActive keeps the notice from appearing over another screen if the player has left
    // meanwhile.
    if (known && Alive() && IsActive()) BeginCheakDefLayout();
}

Task<> ArenaUIPage::PlayAnimRank(ArenaRank before, ArenaRank after) {
    constexpr int kMilliseconds = 2000;
    if (before == after) co_return;
    // Covers the page for the 2 seconds of the animation, and is lifted only if the page still
    // exists.
    _imageMask->SetActive(true);
    _vfx100047->Play(before, after);
    co_await Delay(kMilliseconds);
    if (Alive()) _imageMask->SetActive(false);
}

// ---------------------------------------------------------------- what it shows

void ArenaUIPage::ShowRecord() {
    constexpr int kWithoutRewards = 999'999;
    const auto& player = Arena()->UserArenaRankData;
    // Without a record there is nothing to show or to act on, so the cell is hidden and the
    // buttons that depend on it are disabled.
    _scrollCellUserArenaRank->SetActive(player != nullptr);
    if (player) _scrollCellUserArenaRank->SetScrollCell(*player);
    _buttonHistory->SetInteractable(player != nullptr);
    _buttonDefensive->SetInteractable(player != nullptr);
    // The pointer is tested first, so a missing record also disables the button. A place equal to
    // the constant does the same.
    _buttonRewardItem->SetInteractable(player && player->m_Ranking != kWithoutRewards);
    ShowChances();
}

void ArenaUIPage::ShowChances() {
    constexpr int kToday = 615;
    auto left = Arena()->TodayBattle;
    std::string count = Format("{0}/{1}", left.value_or(0), ArenaSystem::MaxChallengeChances);
    // Comparing the optional with 0 is true only for a known zero. So 3 left shows "3/5", none
    // left a coloured "0/5", and an unknown number just "-", without the button to resume.
    if (left == 0) count = Format("<color=#EB476F>{0}</color>", count);
    _textChallengeChances->SetText(Text(kToday) + (left ? count : "-"));
    _resumeChallengeChancesButton->SetActive(left == 0);
    // The opponents are redrawn along with the chances.
    _opponents->Show();
}

Routine ArenaUIPage::FollowTime() {
    while (true) {
        SetTextEndTime();
        SetTextDefensiveTime();
        co_await WaitSeconds(1);
    }
}

void ArenaUIPage::SetTextEndTime() {
    constexpr int kEndsIn = 602, kDaysAndHours = 626, kHoursAndMinutes = 2560, kOpens = 629;
    if (ArenaSystem::IsClosed()) {
        // While closed, today is the first day of the season, so the opening hour counts from
        // today's midnight. It is converted to the player's local time for display.
        DateTime opens = GameSetting::CurrentTime().Date() + TimeSpan::FromHours(kArenaOpens);
        return _textEndTime->SetText(Text(kOpens) + opens.Local().ToString("MM/dd HH:mm"));
    }
    TimeSpan left = ArenaSystem::SeasonEnd() - GameSetting::CurrentTime();
    // From one day up it shows days and hours, below that hours and minutes.
    _textEndTime->SetText(Format(
        Text(kEndsIn), left.Days() > 0 ? Format(Text(kDaysAndHours), left.Days(), left.Hours())
                                       : Format(Text(kHoursAndMinutes), left.Hours(), left.Minutes())));
}

void ArenaUIPage::SetTextDefensiveTime() {
    constexpr int kRaise = 633, kRaised = 618;
    TimeSpan left = Arena()->ProtectEnd - GameSetting::CurrentTime();
    bool raised = left.Ticks() > 0;
    // Whole days are folded into hours: 1 day and 2 hours gives "26 h". Under one hour the text
    // changes to minutes and seconds, such as "59:30".
    int hours = left.Days() * 24 + left.Hours();
    _safetyShieldButtonText->SetText(Text(raised ? kRaised : kRaise));
    // Once the shield has run out the difference is zero or negative; the text is still set but
    // hidden.
    _safetyShieldTimeLeftText->SetActive(raised);
    _safetyShieldTimeLeftText->SetText(hours > 0 ? Format("{0} h", hours)
                                                 : Format("{0:00}:{1:00}", left.Minutes(), left.Seconds()));
}

// ---------------------------------------------------------------- defence

// Without a team that defends it nobody can be in the arena.
void ArenaUIPage::BeginCheakDefLayout() {
    constexpr int kNote = 286, kDefendFirst = 625;
    // Stays silent while a guidebook is open; GuideSystem_AfterGuidebook calls this again when the
    // arena's book is finished. A team that isn't empty ends the matter.
    if (System<GuideSystem>()->HasGuidebook() || !User().UserArenaDefMonsterTeam.Empty()) return;
    ShowNotice(kNote, kDefendFirst, [self = Ref<ArenaUIPage>(this)] {
        if (self) self->OnSettingDefensive();
    });
}

// While it was read the page kept quiet.
void ArenaUIPage::GuideSystem_AfterGuidebook(const std::string& bookKey) {
    if (bookKey == "Guidebook_arena") BeginCheakDefLayout();
}

void ArenaUIPage::OnSettingDefensive() {
    // Does nothing until the record has been loaded, as the layout is started with it.
    if (const auto& player = Arena()->UserArenaRankData)
        GameApplication::Instance()->StartArenaBattleLayout(player);
}

// ---------------------------------------------------------------- buttons

void ArenaUIPage::BeginOpenSearchOpponentPop() {
    constexpr int kBelowTheShop = 20;
    UIManager::Instance()->OpenPopAsync<FindOpponentUIPop>({}, kBelowTheShop);
}
void ArenaUIPage::BeginOpenHistoryPop() { UIManager::Instance()->OpenPopAsync<FightHistoryUIPop>(); }
void ArenaUIPage::BeginOpenRewardItemPop() { UIManager::Instance()->OpenPopAsync<ArenaRewardUIPop>(); }
void ArenaUIPage::BeginOpenHelperPop() { HelperPop::Open(_helperAssetArena); }
void ArenaUIPage::OnClosePage() { UIManager::Instance()->CloseUI(*this, false); }

static void Sell(int commodityId) {
    CommodityDetailPop::Open(System<ShopSystem>()->GetCommodity(EnumCurrencyType::TWD, commodityId));
}

void ArenaUIPage::OnProtectedShieldButtonClicked() {
    constexpr int DefensiveItemCommodityId = 15408;
    auto shield = System<ItemSystem>()->GetItemData(ArenaSystem::DefensiveItemId);
    // No entry and a quantity of zero both count as having none, and lead to the shop instead.
    if (!shield || shield->Quantity <= 0) return Sell(DefensiveItemCommodityId);
    UIManager::Instance()->OpenPopAsync<ItemConfirmPop>([shield](ItemConfirmPop& pop) {
        pop.ReceiveMessage({shield, ItemConfirmType::Item, Action0()});
    });
}

void ArenaUIPage::OnResumeChallengeChancesButtonClicked() {
    constexpr int ResumeChallengeChancesItemCommodityId = 15407;
    // The server is asked only if the player owns the item; otherwise the shop offers it.
    if (System<ItemSystem>()->GetOwnItemCount(ArenaSystem::ResumeChallengeChancesItemId) < 1)
        return Sell(ResumeChallengeChancesItemCommodityId);
    // The Ref notices if the page is gone when the answer comes. OnUIFocus(true) then restores the
    // top bar and redraws the chances, whatever the error code was.
    Arena()->SendResumeChallengeChancesAsync([self = Ref<ArenaUIPage>(this)](int) {
        if (self) self->OnUIFocus(true);
    });
}

COMPONENTS(VFX_100047, ArenaUIPage)
