/*
 * Runs the dice board from loading to the end of each turn. Load fetches the state, then SetPage
 * reads the tables, draws the board and unlocks it. A throw goes from ExecuteDice through Throw,
 * Move and Land back to SetPage, which also replays the way after a battle and offers the next
 * one. Position, dice and explored isles live in the shared NewActivitySystem, while _node only
 * tells where the piece is drawn. IsPlaying stays set through a whole turn and keeps out further
 * throws and the day's update.
 */
#include "modes/events/dice_board/RichManActivityPage.h"

#include "battle/flow/BattleReport.h"
#include "economy/items/MessageGetItemPop.h"
#include "engine/core/Random.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "shell/Notice.h"

static Ref<NewActivitySystem> Events() { return System<NewActivitySystem>(); }

enum NodeType { kStart = 1, kReward, kFight };

Task<> RichManActivityPage::Open(int activityId) { co_await OpenWith<RichManActivityPage>({activityId}); }

void RichManActivityPage::ReceiveMessage(const ValueList& parameters) {
    ActivityID = parameters.at(0).As<int>();
    Load();
}

Task<> RichManActivityPage::Load() {
    Outcome loaded;
    co_await Events()->GetRichManExploreList(true, loaded.Told());
    if (!Alive()) co_return;
    if (loaded.error)
        ExitPageAndOpenActivityPage();
    else
        StartRoutine(SetPage());
}

// Yesterday's dice are gone and today's are there, and after the last day the chests. While the piece moves,
// what it finds must not be known yet; the next throw then tells how many are left.
Task<> RichManActivityPage::CrossDayUpdate() {
    if (IsPlaying) co_return;
    co_await Events()->GetRichManExploreList(true, {});
    if (Alive()) DrawBoard(Events()->AllRichManCount);
}

// Without any, when there are new ones.
void RichManActivityPage::ShowDice() {
    int left = Events()->RichManDailyQuantity;
    PlayItemCount->SetText(Format("X{0}", left));
    _refill->SetActive(left <= 0);
}

void RichManActivityPage::SetPlaying(bool playing) {
    IsPlaying = playing;
    CycChestsMask->SetActive(playing);
}

// ---------------------------------------------------------------- where the player stands

RichManPlace RichManActivityPage::Here() const { return PlaceAt(Events()->AllRichManCount); }

// Node and lap must both match, so an isle explored in lap 1 counts as new again in lap 2.
static auto Find(std::vector<ZVRichManExploreHistory>& history, RichManPlace place) {
    return std::ranges::find_if(history, [&](const auto& explored) {
        return explored._NodeId == place.node && explored._Cycle == place.lap;
    });
}
bool RichManActivityPage::IsExplored(RichManPlace place) const {
    auto& history = Events()->RichManExploreHistoryList;
    return Find(history, place) != history.end();
}
void RichManActivityPage::Explore(RichManPlace place) {
    if (!IsExplored(place)) Events()->RichManExploreHistoryList.push_back({place.node, place.lap});
}

// Nodes count from 1 and must not be lower. One beyond the map gives null, which DrawBoard uses to
// hide isles the map doesn't need.
const RichManMapDataModel* RichManActivityPage::NodeAt(RichManPlace place) const {
    return place.node <= std::ssize(ThisNodeList) ? &ThisNodeList[size_t(place.node - 1)] : nullptr;
}

bool RichManActivityPage::IsBlocked() const {
    const auto* node = NodeAt(Here());
    return node && node->NodeType == kFight && !IsExplored(Here());
}

// ---------------------------------------------------------------- the board

bool RichManActivityPage::ReadTables() {
    // An unknown activity gives the ids 0 and goes through the same checks as a known one.
    auto activity = SelectRichManActivity(ActivityID);
    int rewards = activity ? activity->RichManRewardId : 0, map = activity ? activity->RichManMapId : 0;
    ThisCycRewardlist = SelectRichManRewardbyActivityID(rewards);
    ThisNodeList = SelectRichManMapAllNode(map);
    // DrawBoard walks chests and rewards with one index, so their numbers must be equal.
    if (ThisCycRewardlist.size() != RoundChests.size()) {
        ZVDebugMsg::CustomLogWarn(
            Format("此活動獎勵ID{0}無回合獎勵又或者數量{1}不對", rewards, ThisCycRewardlist.size()));
        return false;
    }
    // Fewer nodes than isles are fine, but each node needs an isle for the piece to stand on.
    bool fits = !ThisNodeList.empty() && ThisNodeList.size() <= Islands.size();
    if (!fits) ZVDebugMsg::CustomLogWarn(Format("此活動地圖ID{0}無島資料", map));
    return fits;
}

// Both saved values are set to 0 as they are read, so a battle's end is replayed once and the
// SetPage after the move finds nothing more to show.
int RichManActivityPage::TakeBattleResult() {
    constexpr int kWon = 1;
    auto events = Events();
    int now = events->AllRichManCount, before = std::exchange(events->savePreRichManCount, 0);
    int result = std::exchange(events->RichManBattleResult, 0), steps = now - before;
    // A win must lead 1 or 2 steps on, any other result 0 to 2 steps back. Won at 7 and now at 8,
    // the board is drawn at 7 and the piece walks 1 step; a win that leads from 7 to 10 doesn't
    // fit, and the board is drawn at 10 at once.
    bool fits =
        result && before > 0 && (result == kWon ? steps > 0 && steps <= 2 : steps <= 0 && steps >= -2);
    if (!fits || steps == 0) return now;
    // What the piece comes to is found when it arrives.
    auto& history = events->RichManExploreHistoryList;
    // Only the newest entry is taken back, and only if it is the current place, because Land
    // passes over explored isles. An older entry stays, so an isle found earlier isn't presented
    // twice.
    if (auto last = Find(history, Here()); last != history.end() && last + 1 == history.end())
        history.pop_back();
    return before;
}

// The count is a parameter because the board may have to show the place before a battle. In lap 3
// the completed laps are 2, hence lap - 1 for the chests.
void RichManActivityPage::DrawBoard(int count) {
    int lap = PlaceAt(count).lap;
    const auto& claimed = Events()->CycRewardHistory;
    for (size_t i = 0; i < RoundChests.size(); ++i) {
        const auto& reward = ThisCycRewardlist[i];
        RoundChests[i]->SetRichManActivityChest(reward, lap - 1,
                                                std::ranges::find(claimed, reward.Cycle) != claimed.end());
    }
    for (int node = 1; node <= std::ssize(Islands); ++node) {
        const auto* row = NodeAt({node, lap});
        Island(node).SetActive(row);
        if (row) Islands[size_t(node - 1)]->SetRichManActivityIsland(*row, IsExplored({node, lap}));
    }
    ShowDice();
    _node = PlaceAt(count).node;
    _piece->SetWorldPosition(Island(_node).WorldPosition());
}

// As it is now; a battle's end is shown first.
Routine RichManActivityPage::SetPage() {
    BackGround->Show(Format("{0}_RichManActivity_BG", ActivityID));
    ShowPicture(Banner, Format("{0}_RichManActivity_Banner", ActivityID));
    PlayerIcon->SetSlotAsync(User());
    // Without fitting tables IsPlaying stays true, so neither a throw nor the day's update gets to
    // work on missing rows.
    if (!ReadTables()) co_return;
    int from = TakeBattleResult(), steps = Events()->AllRichManCount - from;
    DrawBoard(from);
    // Move ends in SetPage again, and that second pass, with no steps left, unlocks the board.
    if (steps != 0) {
        StartRoutine(Move(steps));
        co_return;
    }
    co_await WaitSeconds(0.4f);
    // The die goes back to its waiting face only if there is another throw to make; otherwise the
    // last result stays visible.
    if (Events()->RichManDailyQuantity > 0 && _diceFace->GetSprite() != _diceFaces.at(0)) {
        _diceFace->SetSprite(_diceFaces[0]);
        DiceAnimator->SetTrigger("dice_white");
        co_await WaitSeconds(0.1f);
    }
    SetPlaying(false);
    if (IsBlocked()) OfferBattle();
}

// ---------------------------------------------------------------- a turn

Task<> RichManActivityPage::ExecuteDice() {
    constexpr int kNote = 862, kNewDice = 231;
    if (IsPlaying || IsBlocked()) co_return;
    if (Events()->RichManDailyQuantity <= 0) {
        // This has to come before SetPlaying(true), since CrossDayUpdate returns at once while
        // IsPlaying is set.
        co_await CrossDayUpdate();  // midnight may have fallen into the last throw
        if (!Alive()) co_return;
        if (Events()->RichManDailyQuantity <= 0) co_return void(ShowNotice(kNote, kNewDice));
    }
    SetPlaying(true);
    // Read before the request, because the steps are the difference between the counts before and
    // after it.
    int before = Events()->AllRichManCount;
    Answer<ZVRR_RichManDice> thrown;
    co_await Events()->SendRichManDicePlay(thrown.Taken());
    if (!Alive()) co_return;
    // An error unlocks the board here; after a good throw it stays locked until SetPage has
    // finished.
    if (thrown.error)
        SetPlaying(false);
    else
        StartRoutine(Throw(Events()->AllRichManCount - before));
}

// The die shows how far the piece goes, which is less than was thrown when the next lap begins on the way.
Routine RichManActivityPage::Throw(int steps) {
    constexpr int kTurns = 19;
    DiceAnimator->SetTrigger("dice");
    AudioManager::PlaySoundEffect(_dicePlaySound);
    for (int turn = 0; turn < kTurns; ++turn) {
        // Index 0 is the waiting face, so the rolling starts from 1.
        _diceFace->SetSprite(_diceFaces.at(size_t(Random::Shared().Range(1, 7))));
        co_await WaitSeconds(0.1f);
    }
    _diceFace->SetSprite(_diceFaces.at(size_t(steps)));
    // The 19 turns take 1.9 seconds and this wait the other 2.1, so the piece starts about 4
    // seconds after the throw.
    co_await WaitSeconds(4 - kTurns * 0.1f);
    co_await Move(steps);
}

Routine RichManActivityPage::Move(int steps) {
    constexpr float kStep = 0.5f;
    SetPlaying(true);
    int isles = int(ThisNodeList.size());
    for (int step = 0; step < std::abs(steps); ++step) {
        // Wraps both ways while nodes count from 1. With 20 isles, a step on from 20 gives (19 +
        // 1) % 20 + 1 = 1, and a step back from 1 gives (0 + 19) % 20 + 1 = 20.
        _node = (_node - 1 + (steps < 0 ? isles - 1 : 1)) % isles + 1;
        Tween::Move(*_piece, Island(_node).WorldPosition(), kStep, {.ease = Ease::InSine});
        AudioManager::PlaySoundEffect(_moveSound);
        co_await WaitSeconds(kStep);
    }
    // Landing comes before the redraw, so that SetPage already draws the isle as explored.
    co_await Land();
    co_await SetPage();
}

Routine RichManActivityPage::Land() {
    constexpr int kFound = 40107_text;
    const auto* node = NodeAt(Here());
    // A fight is left unexplored here, which is how IsBlocked recognises it when SetPage offers
    // the battle.
    if (!node || IsExplored(Here()) || node->NodeType == kFight) co_return;
    Explore(Here());
    if (node->NodeType == kStart) {
        AudioManager::PlaySoundEffect(_resetLandSound);
        for (const auto& island : Islands) island->SetResetVFX(true);
        co_await WaitSeconds(1);
        for (const auto& island : Islands) island->SetResetVFX(false);
    } else if (node->NodeType == kReward) {
        std::vector<ZVItemList> found;
        for (const auto& item : Filled(node->GetItemIdAndQuantitys()))
            found.push_back({item.ItemId, item.ItemQuantity});
        // An isle whose row holds no items is explored without a pop-up.
        if (!found.empty()) co_await ShowReceived(found, "", kFound);
    }
}

// ---------------------------------------------------------------- somebody in the way

void RichManActivityPage::OfferBattle() {
    constexpr int kTitle = 40101, kQuestion = 40102, kFightThem = 40104, kLeave = 40105;
    // The question may outlast the page, so both answers test this Ref before they use it.
    Ref<RichManActivityPage> self(this);
    GameApplication::Instance()->OpenMessageText2Pop(
        Text(kQuestion), Text(kTitle), Text(kLeave), Text(kFightThem), false,
        [self] {
            if (self) self->GiveUpBattle();
        },
        [self] {
            if (self) self->GotoBattle();
        });
}

void RichManActivityPage::GotoBattle() {
    // TakeBattleResult measures the steps from this count when the page is opened again, so it
    // must be kept before the battle starts.
    Events()->savePreRichManCount = Events()->AllRichManCount;
    GameApplication::Instance()->StartRichManBattle(NodeAt(Here())->StageId, Here().node);
}

Task<> RichManActivityPage::GiveUpBattle() {
    constexpr int kGaveUp = 2;
    SetPlaying(true);
    int before = Events()->AllRichManCount;
    Answer<ZVRR_RichManSendBattleAns> answer;
    co_await Events()->SendRichManBattleAns(Here().node, kGaveUp, 0, 0, answer.Taken());
    if (!Alive()) co_return;
    // The enemy is still there after an error, and a throw would be refused, so the question is
    // asked again.
    if (answer.error) {
        SetPlaying(false);
        OfferBattle();
        co_return;
    }
    // Giving up may have moved the count already, so the isle to mark is found from the old count
    // and not from Here().
    Explore(PlaceAt(before));
    Islands.at(size_t(PlaceAt(before).node - 1))->SetFinished();
    StartRoutine(Move(Events()->AllRichManCount - before));
}

// ---------------------------------------------------------------- ways out

void RichManActivityPage::ExitPage() {
    GameApplication::Instance()->SwitchMainMusic("10002_Home", false);
    UIManager::Instance()->CloseUI(*this, true);
}

// Load ends here when the board's state can't be fetched.
void RichManActivityPage::ExitPageAndOpenActivityPage() {
    UIManager::Instance()->CloseUI(*this, true);
    UIManager::Instance()->OpenMainPageAsync<MainMainPage>([](MainMainPage& home) {
        home.OpenLimitedTimeEventPage(NewActivitySystem::InValidActivityTypeId, false);
    });
}

COMPONENTS(RichManActivityPage)
