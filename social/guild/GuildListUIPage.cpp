/*
 * Offers guilds to a player who has none, picked from the list that GuildSystem holds. Fetch
 * renews that list, at most once in 15 seconds; DrawSamples or Find then picks from it, and Shown
 * tells which pick is on display, so that the row count and the cells agree. SetPage switches
 * between the drawn sample and the search results. A player who turns out to have a guild is
 * handed over to its page, after a fetch or when this page gains focus. For a day after leaving a
 * guild the join buttons are off while CountDown shows the time left.
 */
#include "social/guild/GuildListUIPage.h"

#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "framework/ui/UIManager.h"
#include "shell/GameSetting.h"
#include "shell/KivoExtension.h"
#include "shell/Notice.h"
#include "social/guild/GuildSettingsPops.h"
#include "social/guild/GuildUIPage.h"
#include "story/help/HelperPops.h"

// ---------------------------------------------------------------- a guild

void ScrollCell_Guild::SetScrollCell(const GuildDataModel& data, bool canJoin) {
    constexpr int kMembers = 1746, kJoin = 1748, kApply = 1747, kFromStage = 1749, kAnyStage = 1750;
    constexpr int kBeginners = 40;  // where guilds begin
    sequenceId = data.SequenceId;
    joinType = data.JoinType;
    headIconSlot->SetSlot(data, true);
    nameText->SetText(PlainText(data.Name));
    introduceText->SetText(PlainText(data.Introduce));
    bool full = data.IsFull();
    memberText->SetText(Format(full ? "{0}<color=#eb476fff>{1}/{2}</color>" : "{0}{1}/{2}", Text(kMembers),
                               data.MemberCount, data.MemberLimit()));
    // A claim stage of 40 or less reads as any stage, 41 is the first to be named. SetCell still
    // compares with the real number.
    stageText->SetText(data.ClaimStage > kBeginners ? Format(Text(kFromStage), data.ClaimStage)
                                                    : Text(kAnyStage));
    confirmText->SetText(Text(joinType == GuildJoinType::Free ? kJoin : kApply));
    confirmButton->SetInteractable(canJoin && !full);
    // The cell may have shown another guild before, so what ApplyGuild hid and showed there is put
    // back.
    confirmButton->SetActive(true);
    sentText->SetActive(false);
}

void ScrollCell_Guild::Confirm() {
    if (joinType == GuildJoinType::Free)
        JoinGuild();
    else
        ApplyGuild();
}

// The page below the message leads on to the guild.
Task<> ScrollCell_Guild::JoinGuild() {
    constexpr int kWelcome = 1797, kJoined = 1798;
    if (co_await System<GuildSystem>()->JoinGuildAsync(sequenceId)) co_await ShowNotice(kWelcome, kJoined);
}

Task<> ScrollCell_Guild::ApplyGuild() {
    constexpr int kTitle = 950, kSent = 1796;
    // The cell can be given another guild during the wait, so the id asked for is kept and
    // compared before the row is marked as sent.
    int asked = sequenceId;
    if (!co_await System<GuildSystem>()->ApplyGuildAsync(asked)) co_return;
    co_await ShowNotice(kTitle, kSent, [self = Ref<ScrollCell_Guild>(this), asked] {
        if (!self || self->sequenceId != asked) return;  // it shows another one by now
        self->confirmButton->SetActive(false);
        self->sentText->SetActive(true);
    });
}

// ---------------------------------------------------------------- life

void GuildListUIPage::Initialize() {
    guildScrollRect->DataSetEvent.Add(this, &GuildListUIPage::SetCell);
    notFoundText->SetActive(false);
    countdownText->SetActive(false);
    OnPropertyChanged();
}

void GuildListUIPage::OnEnable() {
    UIPageBase::OnEnable();
    // Somebody who left 23 hours ago still waits, after exactly 24 hours no longer. It must be
    // known before Begin, which can fill the cells at once when no fetch is due, and SetCell reads
    // it.
    joinGuildOnCooldown = GameSetting::CurrentTime() - User().GuildQuitTime < TimeSpan::FromDays(1);
    Begin();
    if (joinGuildOnCooldown) StartRoutine(CountDown());
}

void GuildListUIPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    constexpr int kGuildCoins = 104;
    // The focus returns here when the notice of JoinGuild closes, and this is how a new member
    // gets to the guild's page.
    if (User().GuildSequenceId > 0) return void(HandOver());
    GameApplication::Instance()->SetPageTopBar({{kGuildCoins, false}, {kDiamondBalls, true}});
}

Task<> GuildListUIPage::Begin() {
    if (!co_await Fetch()) co_return;
    DrawSamples();
    SetPage(currentPageType);
}

Task<bool> GuildListUIPage::Fetch() {
    constexpr double kPause = 15;  // seconds
    // After a request at second 100 the next goes out at 115 or later. The time is noted before
    // the wait, so a call made meanwhile sends no second request; it gets true and works with the
    // list held so far.
    if (Clock::RealTime() < lastUpdateTime + kPause) co_return true;
    lastUpdateTime = Clock::RealTime();
    bool arrived = co_await System<GuildSystem>()->GetGuildListAsync();
    if (!Alive()) co_return false;
    if (!arrived) Close();
    // The player may have a guild by now. The result is then false, as it is after a failure, and
    // the callers stop instead of drawing a page that is closing.
    if (arrived && User().GuildSequenceId > 0) HandOver();
    co_return arrived&& User().GuildSequenceId == 0;
}

Task<> GuildListUIPage::HandOver() {
    // A finished fetch and a gain of focus can both lead here. The flag is set before the wait, so
    // the guild's page is opened once.
    if (std::exchange(handedOver, true)) co_return;
    co_await UIManager::Instance()->OpenPageAsync<GuildUIPage>();
    if (Alive()) Close();
}

void GuildListUIPage::Close() { UIManager::Instance()->CloseUI(*this, true); }

// ---------------------------------------------------------------- which are shown

void GuildListUIPage::DrawSamples() {
    constexpr size_t kMost = 10;
    randomGuildData.clear();
    for (const auto& [id, guild] : System<GuildSystem>()->AllGuildDataByGuildId) {
        // None is the key for all guilds, so a guild with a type stands in two samples.
        randomGuildData[GuildPositionType::None].push_back(guild);
        if (guild->PositionType != GuildPositionType::None)
            randomGuildData[guild->PositionType].push_back(guild);
    }
    for (auto& [type, guilds] : randomGuildData) {
        // Shuffled before the cut, or the same first ten would come each time. Of 35 guilds 10 are
        // left, of 4 all 4.
        Random::Shared().Shuffle(guilds);
        guilds.resize(std::min(guilds.size(), kMost));
    }
}

// A set, so a character that comes twice counts once. The view is this function's own and gets
// shorter until it is empty.
static std::set<char32_t> CharactersOf(std::string_view text) {
    std::set<char32_t> characters;
    while (!text.empty()) characters.insert(TakeCharacter(text));
    return characters;
}

// The closest first: those whose names add the fewest other characters.
GuildListUIPage::Guilds GuildListUIPage::Find(const std::string& name) const {
    std::set<char32_t> wanted = CharactersOf(name);
    std::vector<std::tuple<size_t, std::string, GuildSystem::Guild>> found;
    for (const auto& [id, guild] : System<GuildSystem>()->AllGuildDataByGuildId) {
        // The name must contain the searched text as it is typed, upper and lower case included.
        if (guild->Name.find(name) == std::string::npos) continue;
        auto others = CharactersOf(guild->Name);
        std::erase_if(others, [&](char32_t character) { return wanted.contains(character); });
        found.emplace_back(others.size(), guild->Name, guild);
    }
    // Searching for "ab", "abba" adds no other character, "abc" adds one and "abxyz" three, so
    // they come in that order. Equal counts go by name.
    std::ranges::sort(found);
    Guilds guilds;
    for (auto& [others, title, guild] : found) guilds.push_back(guild);
    return guilds;
}

GuildPositionType GuildListUIPage::Filter() const {
    return hardcoreToggle->IsOn() ? GuildPositionType::Hardcore
           : casualToggle->IsOn() ? GuildPositionType::Casual
                                  : GuildPositionType::None;
}

const GuildListUIPage::Guilds& GuildListUIPage::Shown() const {
    // A reference is returned, so the empty list has to outlive the call. It stands in when no
    // guild has the chosen type.
    static const Guilds kNone;
    if (currentPageType == PageType::Search) return searchedGuildData;
    auto sample = randomGuildData.find(Filter());
    return sample == randomGuildData.end() ? kNone : sample->second;
}

void GuildListUIPage::SetPage(PageType type) {
    constexpr int kOthers = 570, kBack = 1795, kCreate = 1751, kNotYet = 61871;
    currentPageType = type;
    bool search = type == PageType::Search;
    refreshText->SetText(Text(search ? kBack : kOthers));
    positionToggles->SetActive(!search);
    bool canCreate = User().GameStage() > GuildSystem::CreateClaimStage;
    createButton->SetInteractable(canCreate);
    createNote->SetText(canCreate ? Text(kCreate) : Format(Text(kNotYet), GuildSystem::CreateClaimStage));
    ShowGuilds();
}

void GuildListUIPage::ShowGuilds() {
    guildScrollRect->totalCount = int(Shown().size());
    guildScrollRect->RefillCells();
    notFoundText->SetActive(currentPageType == PageType::Search && Shown().empty());
}

void GuildListUIPage::SetCell(ScrollCellBase& cell, DataSetEventArgs e) {
    // The pick may have become shorter than the index asked for; the cell then stays as it is.
    if (e.index < 0 || size_t(e.index) >= Shown().size()) return;
    const GuildDataModel& guild = *Shown()[size_t(e.index)];
    // GameStage must be beyond the claim stage: for 30, a player at 31 may join and one at 30 may
    // not.
    dynamic_cast<ScrollCell_Guild&>(cell).SetScrollCell(
        guild, !joinGuildOnCooldown && User().GameStage() > guild.ClaimStage);
}

// Whoever has left a guild waits for a day.
Routine GuildListUIPage::CountDown() {
    constexpr int kWait = 1743;
    DateTime end = User().GuildQuitTime + TimeSpan::FromDays(1);
    // The time left is taken from the clock in each round rather than counted down, so a late
    // wake-up doesn't add up to an error.
    for (TimeSpan left; (left = end - GameSetting::CurrentTime()).Ticks() > 0;) {
        countdownText->SetText(Format(Text(kWait), left.Hours(), left.Minutes(), left.Seconds()));
        countdownText->SetActive(true);
        co_await WaitSeconds(1);
    }
    joinGuildOnCooldown = false;
    countdownText->SetActive(false);
    // The visible cells were filled while joining was blocked; filled again, their buttons follow
    // the cleared flag.
    guildScrollRect->RefreshCells();
}

// ---------------------------------------------------------------- buttons

Task<> GuildListUIPage::SearchGuild() {
    constexpr int kNote = 862, kForbiddenWord = 1027;
    // Taken before the wait, so the search is for the name as it was when the button was pressed.
    std::string name = searchInput->Text();
    if (!KivoExtension::IsAvailableString(name, KivoExtension::AvailableStringPattern::Name)) {
        // Stays off for a refused name until OnPropertyChanged looks at the input again.
        searchButton->SetInteractable(false);
        co_await ShowNotice(kNote, kForbiddenWord);
        co_return;
    }
    if (!co_await Fetch()) co_return;
    searchedGuildData = Find(name);
    SetPage(PageType::Search);
}

// One button with two uses. On the search page it leads back to the sample drawn before; on the
// general page it draws another one, from the list already held if that is less than 15 seconds
// old.
Task<> GuildListUIPage::Refresh() {
    if (currentPageType == PageType::Search) {
        searchInput->SetTextWithoutNotify("");
        // Clearing the input without notifying raises no event, so the search button has to be
        // updated by hand.
        OnPropertyChanged();
        co_return SetPage(PageType::General);
    }
    if (!co_await Fetch()) co_return;
    DrawSamples();
    ShowGuilds();
}

void GuildListUIPage::CreateGuild() { GuildSettingsUIPop::Open(GuildSettingsUIPopType::Create); }
void GuildListUIPage::OpenHelpPop() { HelperPop::Open(helperAsset); }

COMPONENTS(ScrollCell_Guild, GuildListUIPage)
