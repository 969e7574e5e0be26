/*
 * Shows the altars and their soul stones on two panels, and lets the player enter a stage, light
 * an altar again or strengthen a stone. UpdateUI draws everything from what AltarSystem has
 * stored; Load draws once, asks the server and draws again. The altar slots keep a reference to
 * the page, so that they can have it redrawn after the candle popup or reloaded when the day has
 * changed. A routine started in OnEnable feeds them the time left until midnight.
 */
#include "modes/altar/AltarUIPage.h"

#include "economy/ItemSystem.h"
#include "framework/ui/UIManager.h"
#include "modes/altar/SoulStoneUpgradePop.h"
#include "shell/GameSetting.h"
#include "story/help/HelperPops.h"

static AltarSystem& Altars() { return *System<AltarSystem>(); }
static int Owned(int item) { return System<ItemSystem>()->GetOwnItemCount(item); }

// Red when there is none.
static std::string Stock(int count, int most) {
    // With a limit of 999, a count of 0 comes out red, 999 as it is and 1000 as "999+".
    if (count < 1) return Format("<color=#EB476F>{0}</color>", count);
    return count > most ? Format("{0}+", most) : std::to_string(count);
}

// ---------------------------------------------------------------- an altar

void AltarUIPageSlot::Show(AltarSystem::AltarType type, AltarUIPage& page) {
    constexpr int kChancesLeft = 232, kLightAgain = 2583, kMostCandles = 999, kMostStones = 9999;
    _stoneType = type;
    _page = Ref<AltarUIPage>(page);
    const auto& stone = AltarSystem::GetSoulStoneData(type);
    ShowItemIcon(_soulStoneImage, stone.StoneItemId);
    _stageBannerText->SetText(DataText(stone.StageNameId));
    _soulStoneStockText->SetText(Stock(Owned(stone.StoneItemId), kMostStones));

    // Looked up by hand, because the page is drawn before the first list has come and
    // GetAltarStageDataSet would raise then. The default status counts as not ended, so the enter
    // button is visible but can't be pressed.
    auto set = Altars().StageDataSets().find(type);
    bool known = set != Altars().StageDataSets().end();
    auto status = known ? set->second.ChallengeStatus : AltarSystem::ChallengeStatus();
    bool ended = status.HasEnded();
    _stageEnterButton->SetActive(!ended);
    _stageEnterButton->SetInteractable(known);
    // The chances and the timer share the states between them: an untouched run shows 1/1, an
    // ended one 0/1, and a run under way shows the timer instead. Before the list has come neither
    // is visible.
    _stageChallengeChancesText->SetActive(known && (ended || !status.HasInvolved));
    _stageChallengeChancesText->SetText(Format(
        "{0}{1}/{2}", Text(kChancesLeft), status.ChallengeChancesRemain, AltarSystem::MaxChallengeChances));
    _stageChallengeTimerText->SetActive(status.HasInvolved && !ended);

    int candles = Owned(stone.StageRestoreItemId);
    _stageRestoreButton->SetActive(ended);
    // An ended altar shows this button even without a candle, but it can't be pressed then.
    _stageRestoreButton->SetInteractable(candles >= AltarSystem::RestoreItemCost);
    ShowItemIcon(_restoreItemImage, stone.StageRestoreItemId);
    _stageRestoreButtonTextPrefix->SetText(Text(kLightAgain));
    _stageRestoreButtonTextSuffix->SetText(
        Format("{0} / {1}", AltarSystem::RestoreItemCost, Stock(candles, kMostCandles)));
}

void AltarUIPageSlot::OnTimeUpdated(TimeSpan left) {
    constexpr int kChangesIn = 2559, kTime = 2560;
    _stageChallengeTimerText->SetText(
        Format("{0}   {1}", Text(kChangesIn), Format(Text(kTime), left.Hours(), left.Minutes())));
}

void AltarUIPageSlot::Enter() {
    // The stored stages are what StartAltarBattle would use, so after midnight the page has to
    // load the new ones first.
    if (Altars().CheckDateSpan()) return _page->TellNewDay();
    Altars().StartAltarBattle(_stoneType);
}

void AltarUIPageSlot::Restore() {
    // The page may be gone when the popup closes. Redrawing is enough, as RefreshStageList has
    // stored the new stages and taken the candle off.
    RestoreChallengeChancePop::Open(_stoneType, [page = _page] {
        if (page) page->UpdateUI();
    });
}

// ---------------------------------------------------------------- a soul stone

void Slot_SoulStone::Show(AltarSystem::AltarType type) {
    constexpr int kHighest = 1285;
    _stoneType = type;
    const auto& stone = AltarSystem::GetSoulStoneData(type);
    int level = Altars().StoneLevel(type);
    ShowItemIcon(_soulStoneImage, stone.StoneItemId);
    _stoneFeatureTitleText->SetText(Text(stone.FeatureId));
    std::string number = level > 0 ? std::to_string(level) : "";  // none before the first step
    // Level 0 gives "Lv.", 12 gives "Lv.12", and from 50 on a text takes the number's place.
    _stoneLevel->SetText(level < AltarSystem::MaxSoulStoneLevel ? "Lv." + number : Text(kHighest));
}

// A list that was refused when the page opened is asked for again.
Task<> Slot_SoulStone::Upgrade() {
    bool known = co_await Altars().UpdateSoulStoneDatas(true);
    // The slot may have been destroyed during the wait, and _stoneType is read from it.
    if (known && Alive()) co_await SoulStoneUpgradePop::Open(_stoneType);
}

// ---------------------------------------------------------------- the page

void AltarUIPage::Initialize() {
    // Reads both toggles instead of the value passed in, so the panels come out right whichever
    // toggle reports its change last.
    auto show = [this](bool) {
        _panelCaves->SetActive(_cavesToggleButton->IsOn());
        _panelStoneUpgrade->SetActive(_stoneUpgradeToggleButton->IsOn());
    };
    _cavesToggleButton->onValueChanged.Add(show);
    _stoneUpgradeToggleButton->onValueChanged.Add(show);
    // Sets the panels to the toggles' first state, for which no change has been reported to these
    // handlers.
    show(true);
}

void AltarUIPage::ReceiveMessage(const ValueList& parameters) {
    // An empty list or a first value that isn't a string leaves the chosen side as it is, and so
    // does an unknown name.
    auto* side = parameters.empty() ? nullptr : parameters.front().Try<std::string>();
    if (!side) return;
    if (*side == "Caves") _cavesToggleButton->SetIsOn(true);
    if (*side == "StoneUpgrade") _stoneUpgradeToggleButton->SetIsOn(true);
}

void AltarUIPage::OnEnable() {
    UIPageBase::OnEnable();
    // Not awaited: the timer routine starts without waiting for the server.
    Load();
    StartRoutine(TimeUpdateTask());
}

// What a popup over the page has changed is known here already; nothing is asked for again, least of all
// after a refusal, whose message has just been closed.
void AltarUIPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    OrderedMap<int, bool> stones;
    // These are the StoneItemId values of GetSoulStoneData; a change there has to be repeated
    // here.
    for (int stone = 1051; stone <= 1055; ++stone) stones[stone] = false;
    GameApplication::Instance()->SetPageTopBar(stones);
    UpdateUI();
}

Task<> AltarUIPage::Load() {
    // Shows what is known at once. The results of the two requests aren't looked at, so a refused
    // stone list doesn't keep the stages from being asked for. The stages are requested on every
    // load, the stones just while they are unknown.
    UpdateUI();
    co_await Altars().UpdateSoulStoneDatas(true);
    co_await Altars().UpdateChallengeStatusAsync();
    if (Alive()) UpdateUI();
}

void AltarUIPage::UpdateUI() {
    for (size_t i = 0; i < AltarSystem::kAltars.size(); ++i) {
        // Slots and stones must be laid out in the order of kAltars; at() raises if the page holds
        // fewer of either.
        _pageSlots.at(i)->Show(AltarSystem::kAltars[i], *this);
        _soulStones.at(i)->Show(AltarSystem::kAltars[i]);
    }
}

Routine AltarUIPage::TimeUpdateTask() {
    constexpr float kSeconds = 5;
    while (true) {
        DateTime now = GameSetting::CurrentTime();
        // The start of the next day less the present time: at 21:15 that leaves 2 hours and 45
        // minutes. As the text shows whole minutes, a step of five seconds keeps it close enough.
        for (auto& slot : _pageSlots) slot->OnTimeUpdated(now.Date() + TimeSpan::FromDays(1) - now);
        co_await WaitSeconds(kSeconds);
    }
}

void AltarUIPage::TellNewDay() {
    // The notice isn't awaited, so loading doesn't depend on the player closing it.
    AltarSystem::OpenTimeSpanMessagePop();
    Load();
}

void AltarUIPage::CrossDayUpdate() {
    // A page that isn't active needs nothing here, since OnEnable loads when it is shown again.
    if (IsActive()) TellNewDay();
}

void AltarUIPage::OpenHelper() { HelperPop::Open(_altarHelper); }

void AltarUIPage::Close() { UIManager::Instance()->CloseUI(*this, false); }

// ---------------------------------------------------------------- lighting an altar again

Task<> RestoreChallengeChancePop::Open(AltarSystem::AltarType type, Action0 closed) {
    // ReceiveMessage reads these by position, the type at 0 and the callback at 1.
    co_await OpenWith<RestoreChallengeChancePop>({type, closed});
}

void RestoreChallengeChancePop::ReceiveMessage(const ValueList& parameters) {
    constexpr int kTakes = 2599, kOwned = 2601, kMost = INT_MAX;
    _currentType = parameters.at(0).As<AltarSystem::AltarType>();
    OnCloseAction = CallbackIn(parameters, 1);
    int candle = AltarSystem::GetSoulStoneData(_currentType).StageRestoreItemId, stock = Owned(candle);
    _subTitleText->SetText(Format(Text(kTakes), DataText("ITEM_NAME_", candle)));
    ShowItemIcon(_soulStoneImage, candle);
    _currentCardAmountText->SetText(Text(kOwned) + Stock(stock, kMost));
    _arrowObject->SetActive(stock > 0);
    _nextCardAmountText->SetActive(stock > 0);
    // With 3 candles the popup shows 3 and then 2. With none the subtraction would give -1, so it
    // is held at 0, and the lines above hide the arrow and this text.
    _nextCardAmountText->SetText(std::to_string(std::max(0, stock - AltarSystem::RestoreItemCost)));
    _confirmButton->SetInteractable(stock >= AltarSystem::RestoreItemCost);
}

Task<> RestoreChallengeChancePop::Confirm() {
    // Stays -1 unless the callback reports a code, so the popup closes on a reported 0 and
    // otherwise stays open for another try. Capturing by reference works because this coroutine
    // waits for the request.
    int error = -1;
    co_await Altars().RefreshStageList(
        _currentType, [&error](int code, const auto&) { error = code; }, true);
    if (Alive() && error == 0) Close();
}

// ---------------------------------------------------------------- the way there from other screens

void AltarUIPageCoordinator::OnStart() {
    // Expects a button on the same object. The message is handed to the opened page and turns it
    // to the soul stones.
    Holder().Get<UIButton>()->onClick.Add([] {
        UIManager::Instance()->OpenPageAsync<AltarUIPage>(
            [](AltarUIPage& page) { page.ReceiveMessage({"StoneUpgrade"}); });
    });
}

COMPONENTS(AltarUIPageSlot, Slot_SoulStone, AltarUIPage, RestoreChallengeChancePop, AltarUIPageCoordinator)
