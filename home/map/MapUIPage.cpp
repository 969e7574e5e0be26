/*
 * Turns an opening message into a mode (day or hell) and an island, loads that island, and links
 * the page's buttons to battles, pops and neighbouring islands. The mode in _pageType comes first:
 * the getters for the player's stage, the last stage and the table row read it, and the texts,
 * arrows and island follow from them. Loading sets _stageInfo, then the arrows, background, island
 * and marker. Loads and most button steps take a pass from _semaphore, so that they run one after
 * another; after a wait they check Alive() before they touch the page.
 */
#include "home/map/MapUIPage.h"

#include "battle/BattleKind.h"
#include "battle/flow/BattleManager.h"
#include "battle/screens/BattleMainPage.h"
#include "data/MonsterKeys.h"
#include "data/UnLockLv.h"
#include "data/tables/StageRows.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "engine/platform/StoredSettings.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "home/map/WorldMapPop.h"
#include "modes/material/ActionSystem.h"
#include "shell/Services.h"
#include "social/friends/FriendListPops.h"
#include "social/friends/SocialSystem.h"
#include "story/guide/GuideSystem.h"

// The comparison in InItButtonSend is strict: at stage 50 the errands are still locked, at 51 they
// open.
static constexpr int kDispatchUnLockStage = 50;  // the way to the errands from here

template <class TPage>
static bool LiesOver() {
    return bool(UIManager::Instance()->MainPage().As<TPage>());
}

// ---------------------------------------------------------------- messages

// Some messages bring a number: that of the island to show, or of the hard stage that was won.
enum class Show { Island, IslandAndLesson, WalkOn, HardWin };
struct Opening {
    Show show;
    bool hell = false;
};
// "General" and "GeneralBattleScene" show the same thing; they are kept apart because
// ReceiveMessage looks at the name again to decide how the page closes.
static const std::map<std::string, Opening> kOpenings = {
    {"General", {Show::Island}},
    {"GeneralBattleScene", {Show::Island}},
    {"HellGeneralBattleScene", {Show::Island, true}},
    {"GoToIslands", {Show::Island}},
    {"GoToIslandsResetBattle", {Show::Island}},
    {"GoToIslandsResetHellBattle", {Show::Island, true}},
    {"GoToIslandsResetBattleAndCheckForGuide", {Show::IslandAndLesson}},
    {"MoveToNextSmallIsland", {Show::WalkOn}},
    {"MoveToNextSmallHellIsland", {Show::WalkOn, true}},
    {"MainLineHardVictory", {Show::HardWin}},
};

void MapUIPage::ReceiveMessage(const ValueList& parameters) {
    auto* command = parameters.at(0).Try<std::string>();
    // A first value that is no string and an unknown command end up alike: the page stays as it
    // was.
    auto opening = command ? kOpenings.find(*command) : kOpenings.end();
    if (opening == kOpenings.end()) return;
    auto [show, hell] = opening->second;
    _closesToHome = *command != "General";
    // A walk that is still due replaces a plain request for an island, but neither a hell request
    // nor one that brings a lesson.
    if (show == Show::Island && !hell && HasToWalkOn()) show = Show::WalkOn;
    // Must come before the loads below, which pick the player's stage and the tables by the mode.
    if (hell) SwitchToHell();
    // Without a second value the number is 0, which BeginInItDataGeneral takes as the player's own
    // island.
    int number = parameters.size() > 1 ? parameters.at(1).As<int>() : 0;
    if (show == Show::WalkOn) BeginInItDataMoveToNextSmallIsland();
    if (show == Show::HardWin) BeginInItMainLineHardVicotory(number);
    if (show == Show::Island || show == Show::IslandAndLesson) BeginInItDataGeneral(number);
    // The load above isn't awaited, so the lesson doesn't wait for the island to appear.
    if (show == Show::IslandAndLesson) CheckStageForGuide();
}

void MapUIPage::SwitchToHell() {
    // With a notification OnHellValueChanged would run and start a load of its own, beside the one
    // that the message asks for.
    _toggleHell->SetIsOnWithoutNotify(true);
    _pageType = PageType::Hell;
    SetButtonStartState();
    SetTextStart();
    SetTextHell();
}

// ---------------------------------------------------------------- the mode

int MapUIPage::GetDataUsreStage() const { return IsHell() ? User().HellGameStage : User().GameStage(); }
int MapUIPage::GetDataMaxStage() const {
    return IsHell() ? Tables().HellMainLineMaxStage() : Tables().MainLineMaxStage();
}
std::shared_ptr<IStageData> MapUIPage::GetTableStageData(int stage) const {
    if (IsHell()) return SelectHellStage(stage);
    return SelectStageInfo(stage);
}

// ---------------------------------------------------------------- the island that is shown

Task<> MapUIPage::BeginInItDataGeneral(int islandsId) {
    // The pass is held to the end of the coroutine, so a button pressed meanwhile waits for the
    // finished island.
    auto pass = co_await _semaphore.Enter();
    if (!Alive()) co_return;
    int user = GetDataUsreStage(), max = GetDataMaxStage();
    // When all is won, the last stage stands in, so that there is still an island to show. With
    // 100 stages and the player at 101, the row of stage 100 is taken.
    _stageInfo = GetTableStageData(std::min(user, max));
    // The picture belongs to the last stage of the ten: at stage 41, (41 + 9) / 10 * 10 gives 50,
    // and stage 50 itself stays 50.
    if (max >= user) SetDataMonsterIcon(ConvertStageId(user));
    if (_stageInfo) {
        PlayIslandsMusic(_stageInfo->IslandsId);
        // Past the end the rounded stage exceeds the maximum, as 101 becomes 110 with 100 stages.
        // IslandProgress::IsCurrent is then false, and the whole island counts as passed.
        co_await InItDataSlotIslandsAsync(islandsId ? islandsId : _stageInfo->IslandsId, ConvertStageId(user),
                                          user > max);
    } else {
        WarnOfMissingStage();
    }
    if (!Alive()) co_return;
    _imageButtonMesk->SetActive(false);
    KeepPlace();
}

Task<Ref<Slot_Islands>> MapUIPage::InItDataSlotIslandsAsync(int islandsId, int stage, bool isMaxStage,
                                                            int excludeHardStageId) {
    if (!_stageInfo) co_return {};
    // An island's id, not a stage: the island of the player's next stage.
    int user = _stageInfo->IslandsId;
    SetDataLeftRightButton(user, islandsId);
    // Started before the island and awaited after it, so that the two load side by side and the
    // marker is placed when both are done.
    Task<> background = ShowBackground(islandsId);
    auto widget = co_await CreateSlotIslandsAsync(Progress(user, islandsId, stage), excludeHardStageId);
    co_await background;
    if (!Alive()) co_return {};
    // The marker stands only on the player's own island, and only while a stage is left; otherwise
    // the empty point hides it.
    bool here = widget && !isMaxStage && islandsId == user;
    PlaceMarker(here ? widget->GetNodePoint(user, _stageInfo->NodeId) : Ref<UIRect>());
    co_return widget;
}

Task<Ref<Slot_Islands>> MapUIPage::CreateSlotIslandsAsync(const IslandProgress& progress,
                                                          int excludeHardStageId) {
    auto island =
        co_await MonoObjectPool::GetAddressableUIObjectAsync(Format("{0}_Islands", progress.nowIslandsId));
    // The page may have gone during the load. The island then goes straight back to the pool,
    // since no page would return it later.
    if (!Alive()) {
        if (island) MonoObjectPool::RecycleAddressableUIObject(island->Name(), island);
        co_return {};
    }
    // The old island is given back only now, so it stays in view while the new one loads.
    if (_objIslands) MonoObjectPool::RecycleAddressableUIObject(_objIslands->Name(), _objIslands);
    // Also set when the load failed: the empty reference keeps the next call from recycling the
    // old island twice.
    _objIslands = island;
    if (!island) co_return {};
    island->Holder().SetParent(&_rectTransformIslands->Holder());
    island->Holder().scale = {1, 1, 1};
    island->Stretch();
    island->SetActive(true);
    auto widget = island->Holder().Get<Slot_Islands>();
    // Only the flags get the excluded hard stage. The hard mode buttons count that win at once, so
    // its button is gone before its flag changes.
    widget->SetData_Flag(progress, excludeHardStageId);
    widget->SetData_CloudNumber(progress);
    widget->SetData_Language(progress);
    widget->SetData_Hardmode(progress);
    co_return widget;
}

Task<> MapUIPage::ShowBackground(int islandsId) {
    auto picture = co_await ZVAddressable::LoadAssetAsync<Sprite>(Format("{0}_IslandsBG", islandsId));
    if (!Alive()) co_return;
    _imageIslandsId->SetSprite(picture);
    // Without a picture the image is hidden, so that the last island's background doesn't stay
    // behind another island.
    _imageIslandsId->SetActive(picture != nullptr);
}

IslandProgress MapUIPage::Progress(int userIslandsId, int nowIslandsId, int stage) const {
    // Reads _stageInfo unchecked; InItDataSlotIslandsAsync has made sure that it is set.
    return {userIslandsId, nowIslandsId, _stageInfo->NodeId, stage, GetDataMaxStage(), IsHell()};
}

// Islands beyond the player's can't be reached.
void MapUIPage::SetDataLeftRightButton(int userIslandsId, int nowIslandsId) {
    _nowIslandsId = nowIslandsId;
    _leftIslandsId.clear();
    _rightIslandsId.clear();
    // Keeps the order of the table, on which the arrows rely: they take the last on the left and
    // the first on the right as the nearest. With islands 1 to 5, the player on 4 and 2 shown, the
    // left gets 1 and the right 3 and 4.
    for (int id : IsHell() ? SelectHellStageIslandsIds() : SelectStageInfoIslandsIds())
        if (id <= userIslandsId && id != nowIslandsId)
            (id < nowIslandsId ? _leftIslandsId : _rightIslandsId).push_back(id);
    _buttonLeft->SetActive(!_leftIslandsId.empty());
    _buttonRight->SetActive(!_rightIslandsId.empty());
}

void MapUIPage::PlaceMarker(Ref<UIRect> point) {
    // Moved before it is shown, so that it doesn't appear at its old place.
    if (point) _animatorBattle->Holder().SetWorldPosition(point->WorldPosition());
    _animatorBattle->SetActive(bool(point));
}

// The picture of a stage's largest enemy; among equals the first.
template <class T>
static std::string LargestEnemy(const std::vector<T>& enemies) {
    auto largest = std::ranges::max_element(enemies, {}, &T::SizeScale);
    // No enemies give an empty key, which makes SetDataMonsterIcon keep the present picture.
    if (largest == enemies.end()) return {};
    return MonsterIconKey(largest->MonsterId, largest->OccupationId);
}
void MapUIPage::SetDataMonsterIcon(int stage) {
    std::string key =
        IsHell() ? LargestEnemy(SelectHellStageEnemy(stage)) : LargestEnemy(SelectGameStage(stage));
    if (!key.empty()) ShowPicture(_imageMonsterIcon, key);
}

void MapUIPage::PlayIslandsMusic(int islandsId) {
    // An island without a row leaves the music as it is.
    if (auto island = SelectIslands(islandsId))
        GameApplication::Instance()->SwitchMainMusic(Format("{0}_Expedition", island->Music), true);
}

// ---------------------------------------------------------------- texts and controls

void MapUIPage::OnStart() {
    UIPageBase::OnStart();
    constexpr int kNotFromHereYet = 61660;
    _toggleHell->SetActive(User().GameStage() > HellUnLockLv);
    _textLock->SetText(Format(Text(kNotFromHereYet), kDispatchUnLockStage));
    SetTextStart();
    SetButtonStartState();
    ShowPicture(_imageHead, User().HeadMarkId, "0_UserIcon");
    InItButtonSend();
    SetTextHell();
}

void MapUIPage::SetTextStart() {
    constexpr int kStage = 203, kAllDone = 228, kAllDoneInHell = 224;
    int user = GetDataUsreStage();
    std::string text =
        GetDataMaxStage() >= user ? Format(Text(kStage), user) : Text(IsHell() ? kAllDoneInHell : kAllDone);
    // Both labels get the text, as either button may be the one in view.
    _textStartBattle->SetText(text);
    _textHellStartBattle->SetText(text);
}

void MapUIPage::SetButtonStartState() {
    _buttonStartBattle->SetActive(!IsHell());
    _buttonHellStartBattle->SetActive(IsHell());
    // OnHellStartBattle passes the player's stage on as it is, so the button is disabled once that
    // stage lies past the last one.
    _buttonHellStartBattle->SetInteractable(GetDataMaxStage() >= GetDataUsreStage());
}

void MapUIPage::SetTextHell() {
    constexpr int kNight = 166, kDay = 167;
    _textHell->SetText(Text(IsHell() ? kNight : kDay));
}

void MapUIPage::InItButtonSend() {
    bool open = User().GameStage() > kDispatchUnLockStage;
    _imageSendLock->SetActive(!open);
    _textSend->SetActive(open);
    _buttonSend->SetInteractable(open);
}

void MapUIPage::CheckStageForGuide() {
    static const std::map<int, const char*> kLessons = {
        {21, "Guidebook_Material"},  {26, "Guidebook_Material2"}, {31, "Guidebook_dispatch"},
        {36, "Guidebook_difficult"}, {41, "Guidebook_Guild"},     {51, "Guidebook_cursade"},
        {61, "Guidebook_arena"},     {101, "Guidebook_tower"},    {151, "Guidebook_Hell"},
        {201, "Guidebook_altar"}};
    // Only an exact match opens a lesson: the player at 21 gets one, at 22 none. The main line's
    // stage counts, whatever the mode.
    auto lesson = kLessons.find(User().GameStage());
    if (lesson == kLessons.end()) return;
    // Nobody is reminded of battles that are done for the day.
    bool reminds = lesson->second == std::string_view("Guidebook_Material2");
    if (reminds && System<ActionSystem>()->GetBattleListActiveTipState()) return;
    System<GuideSystem>()->OpenGuidebook(lesson->second);
}

void MapUIPage::OnUpdate() {
    _rawImagePattern->window.x += _offset.x;
    _rawImagePattern->window.y += _offset.y;
}

// ---------------------------------------------------------------- into battle

static void ResumeBattleMusic() {
    auto row = BattleKind::Now().stage();
    if (!row) return;
    GameApplication::Instance()->SwitchMainMusic(Format("{0}_BattleMusic", row->BattleMusic), false);
    BattleManager::Instance()->AudioSourceAmbientMusic()->Play();
}

void MapUIPage::GoToBattle(int stage, BattleSetting::BattleType type) {
    // Read and cleared in one step, so that the flag forces a fresh start just once.
    bool fought = std::exchange(BattleSetting::ResetBattleScene, false);
    bool isSetUp = stage == BattleSetting::StageId && type == BattleSetting::StageType;
    // The battle below goes on only if it wasn't marked for a reset, has the same stage and type,
    // and its page really lies under the map. Otherwise a new one starts.
    if (fought || !isSetUp || !LiesOver<BattleMainPage>())
        return GameApplication::Instance()->StartBattle(stage, type);
    ResumeBattleMusic();
    UIManager::Instance()->CloseUI<MapUIPage>(true);
}

void MapUIPage::OnStartBattle() {
    Press([]() -> Task<> {
        // The stage is read when the step runs, not at the press, so it is up to date after the
        // wait.
        GoToBattle(MainLineStage(User().GameStage()), BattleSetting::Main_Line);
        co_return;
    });
}

void MapUIPage::OnHellStartBattle() {
    Press([]() -> Task<> {
        GoToBattle(User().HellGameStage, BattleSetting::Hell_Main_Line);
        co_return;
    });
}

// ---------------------------------------------------------------- other buttons

Task<> MapUIPage::Press(std::function<Task<>()> step) {
    // `step` is held by value in this coroutine, which keeps the lambda and what it captured alive
    // until the step has ended.
    auto pass = co_await _semaphore.Enter();
    // Checked after the wait, because the page may have closed or the marker set off in the
    // meantime.
    if (Alive() && !_animPlay) co_await step();
}

void MapUIPage::OnClose() {
    // Loading the scene replaces what lies below, so this way neither waits for the gate nor
    // restores any music.
    if (_closesToHome) return GameApplication::Instance()->LoadingScene("002_Main", true, false);
    Press([]() -> Task<> {
        // The map has played its island's music, so the page below gets its own back before the
        // map closes.
        if (LiesOver<BattleMainPage>()) ResumeBattleMusic();
        if (LiesOver<MainMainPage>()) GameApplication::Instance()->SwitchMainMusic("10002_Home", false);
        UIManager::Instance()->CloseUI<MapUIPage>(true);
        co_return;
    });
}

void MapUIPage::OnBeginLeft() {
    Press([this]() -> Task<> {
        // Looked at inside the step: a load that was waited for may have changed the list.
        if (_leftIslandsId.empty()) co_return;
        int island = _leftIslandsId.back();
        PlayIslandsMusic(island);
        // An island to the left lies before the player's, so it can't hold the marker, and `false`
        // makes no difference here.
        co_await InItDataSlotIslandsAsync(island, ConvertStageId(GetDataUsreStage()), false);
    });
}

void MapUIPage::OnBeginRight() {
    Press([this]() -> Task<> {
        if (_rightIslandsId.empty()) co_return;
        int island = _rightIslandsId.front(), user = GetDataUsreStage();
        PlayIslandsMusic(island);
        // The way right can end on the player's own island, so here it matters whether all stages
        // are won.
        co_await InItDataSlotIslandsAsync(island, ConvertStageId(user), user > GetDataMaxStage());
    });
}

void MapUIPage::OnHellValueChanged(bool isOn) {
    // Set first, as the calls below read it. The load then shows the player's island in the new
    // mode.
    _pageType = isOn ? PageType::Hell : PageType::General;
    SetButtonStartState();
    SetTextStart();
    SetTextHell();
    BeginInItDataGeneral();
}

void MapUIPage::OnBeginOpenWorldMap() {
    Press([this]() -> Task<> {
        co_await UIManager::Instance()->OpenPopAsync<WorldMapPop>([island = _nowIslandsId](WorldMapPop& pop) {
            pop.ReceiveMessage({"SetIslandsId", island});
        });
    });
}

// Those who are on the island that is shown.
void MapUIPage::OnBeginOpenFriends() {
    Press([this]() -> Task<> {
        // Friends are looked up by the island's name text, not by its id, and by the day name in
        // hell mode too.
        std::string island = DataText("ISLANDS_NAME_", _nowIslandsId);
        co_await MapFriendListPop::Open(island, System<SocialSystem>()->GetFriendListforEachIsland(island));
    });
}

void MapUIPage::OnBeginOpenSendPage() {
    Press([]() -> Task<> { co_await UIManager::Instance()->OpenPanelAsync("Pop_Dispatch"); });
}

COMPONENTS(MapUIPage)
