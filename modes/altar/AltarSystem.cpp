/*
 * Keeps what the server last told about the altars' stages and the soul stones' levels, and works
 * out from it which stage can be fought next. The requests pair a packet with a function that
 * stores its answer: SetStages replaces all altars' stages and notes the time, SetStones the
 * levels. The getters read this stored state without asking anew, so a stage list must have come
 * before GetAltarStageDataSet or StartAltarBattle is used. CheckDateSpan tells whether that list
 * belongs to another day.
 */
#include "modes/altar/AltarSystem.h"

#include "data/tables/Growth.h"
#include "data/tables/Shop.h"
#include "economy/ItemSystem.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"

std::vector<LoginLoad> AltarSystem::LoginLoads() {
    // Each entry gets a function with its own copy of the door, as the load runs after this method
    // has returned.
    auto team = [this](BattleSetting::AltarType door) {
        return [=, this] { return SendGetAltarBattleTeamAsync(door, {}, false); };
    };
    return {{10, 0.37f, team(BattleSetting::Sun_Door), true},
            {11, 0.39f, team(BattleSetting::Cloud_Door), true},
            {12, 0.4f, team(BattleSetting::Wind_Door), true},
            {13, 0.42f, team(BattleSetting::Thunder_Door), true},
            {14, 0.44f, team(BattleSetting::Rain_Door), true}};
}

std::optional<ModeTeam> AltarSystem::Team(AltarType altarType) {
    // A type of 0 wraps round to the largest size_t and so fails the same range check as one that
    // is too high.
    size_t door = size_t(altarType) - 1;
    if (door >= UserMonsterDataModel::AltarMarks.size()) return {};
    return ModeTeam{User().UserAltarMonsterTeams[door], UserMonsterDataModel::AltarMarks[door]};
}

// Turns the empty result of Team into an exception, for the callers that can't go on without a
// team.
static ModeTeam DoorTeam(AltarSystem::AltarType type) {
    auto team = AltarSystem::Team(type);
    if (!team) throw ArgumentException("參數超出範圍");
    return *team;
}

Task<bool> AltarSystem::SendGetAltarBattleTeamAsync(AltarType altarType, Done callback, bool isLoading) {
    // The team is looked up here and not when the answer comes, so a wrong type raises before
    // anything is sent.
    auto apply = [team = DoorTeam(altarType)](const ZVRR_AltarTeamGet& answer) {
        team.Load(answer._DataList);
    };
    return _altarPacket.GetAltarTeam(
        int(altarType),
        Receive<ZVRR_AltarTeamGet>(apply, std::move(callback),
                                   PacketError(AltarPacket::NetSysEvt::AltarTeamGet)),
        isLoading);
}

Task<bool> AltarSystem::SendAltarBattleTeamSetAsync(AltarType altarType, Done callback, bool isLoading) {
    // The places are read from the player's record at the time of the call. The answer has nothing
    // to store, since the record already holds the team that was sent.
    return _altarPacket.SetAltarTeam(
        int(altarType), ToTeamList(DoorTeam(altarType).places),
        Receive<ZVRR_AltarTeamSet>([](const auto&) {}, std::move(callback),
                                   PacketError(AltarPacket::NetSysEvt::AltarTeamSet)),
        isLoading);
}

// Sends nothing to the server; SendAltarBattleTeamSetAsync does that with the changed team.
void AltarSystem::ReplaceUserAltarBattleTeam(AltarType altarType, int point, int sequenceId,
                                             bool isInBattle) {
    DoorTeam(altarType).Replace(point, sequenceId, isInBattle);
}

// ---------------------------------------------------------------- stages

static constexpr size_t kRun = 5;  // stages of an altar's day

// Needs the run sorted by stage order: the last success found is then the furthest one won, and
// the first open stage is the next to fight. With stages 1 and 2 won, 3 lost and 4 and 5
// untouched, LastSuccessStage is 2, LastNotInvolvedStage is 3, IsStageFailed is set and no chances
// remain.
static AltarSystem::ChallengeStatus StatusOf(const std::vector<ZVAltarList>& run) {
    using enum AltarPacket::AltarStageStatus;
    AltarSystem::ChallengeStatus status;
    for (const ZVAltarList& stage : run) {
        auto state = AltarPacket::AltarStageStatus(stage._Status);
        if (state == Success) status.LastSuccessStage = stage;
        if (state == Failed) status.IsStageFailed = true;
        // A lost stage counts as open, so four wins and a lost fifth stage don't make a completed
        // run.
        bool open = state == Failed || state == NotInvolved;
        if (open && !status.LastNotInvolvedStage) status.LastNotInvolvedStage = stage;
    }
    status.HasInvolved = status.LastSuccessStage || status.IsStageFailed;
    status.HasCompleted = status.LastSuccessStage && !status.LastNotInvolvedStage;
    // The one chance is for the whole run: it is gone after the first fight, won or lost, though a
    // winner may go on to the next stage.
    status.ChallengeChancesRemain = status.HasInvolved ? 0 : AltarSystem::MaxChallengeChances;
    return status;
}

// Five for each altar, in the altars' order. A list that isn't so changes nothing.
bool AltarSystem::SetStages(const std::vector<ZVAltarList>& stages) {
    // Five altars with five stages need 25 entries; entries after those are not read.
    if (stages.size() < kRun * kAltars.size()) return false;
    // Filled apart from _stageSets, so that a bad id in a later altar can't leave half of the old
    // list replaced.
    std::map<AltarType, AltarStageDataSet> sets;
    auto first = stages.begin();
    for (AltarType type : kAltars) {
        std::vector<ZVAltarList> run(first, first + kRun);
        if (std::ranges::any_of(run, [](auto& stage) { return stage._AltarId <= 0; })) return false;
        // StatusOf relies on this order, and so do readers of StageDatas.
        std::ranges::stable_sort(run, {}, &ZVAltarList::_StageOrder);
        sets[type] = {run, StatusOf(run)};
        first += kRun;
    }
    // Destroys the old sets: pointers and references from GetAltarStageData, GetStage and
    // GetAltarStageDataSet must not be kept across a new list.
    _stageSets = std::move(sets);
    // Set for an accepted list alone, so after a refused one CheckDateSpan still measures from the
    // stages that are really held.
    _lastTime = GameSetting::CurrentTime();
    return true;
}

Task<bool> AltarSystem::GetAltarStageListAsync(PacketCallback<ZVRR_GetAltarStageList> callback,
                                               bool isLoading) {
    auto apply = [this](const ZVRR_GetAltarStageList& answer) { return SetStages(answer._DataList); };
    return _altarPacket.GetAltarStageList(
        Receive<ZVRR_GetAltarStageList>(apply, std::move(callback),
                                        PacketError(AltarPacket::NetSysEvt::GetAltarStageList)),
        isLoading);
}

Task<bool> AltarSystem::UpdateChallengeStatusAsync(Done callback) {
    // Drops the answer and passes on the code. The callback may be empty, hence the test before
    // the call.
    return GetAltarStageListAsync(
        [callback = std::move(callback)](int code, const auto&) {
            if (callback) callback(code);
        },
        true);
}

Task<bool> AltarSystem::RefreshStageList(AltarType altarType,
                                         PacketCallback<ZVRR_GetAltarStageRefresh> callback, bool isLoading) {
    auto apply = [this, altarType](const ZVRR_GetAltarStageRefresh& answer) {
        using Result = AltarPacket::AltarStageRefreshResult;
        // The candle is taken off the player's items for a Success answer alone, while the stage
        // list is stored whatever the answer says.
        if (Result(answer._Ans) == Result::Success)
            System<ItemSystem>()->ModifyUserItem(GetSoulStoneData(altarType).StageRestoreItemId,
                                                 RestoreItemCost, QuantityChange::Less);
        return SetStages(answer._DataList);
    };
    return _altarPacket.RefreshStageList(
        int(altarType),
        Receive<ZVRR_GetAltarStageRefresh>(apply, std::move(callback),
                                           PacketError(AltarPacket::NetSysEvt::GetAltarStageRefresh)),
        isLoading);
}

const AltarSystem::AltarStageDataSet& AltarSystem::GetAltarStageDataSet(AltarType type) const {
    auto set = _stageSets.find(type);
    if (set == _stageSets.end()) throw KeyNotFoundException("no such altar: " + std::to_string(type));
    return set->second;
}

// Searches all altars, as the id alone doesn't tell the door. The pointer leads into the stored
// sets and holds until the next list is accepted.
const ZVAltarList* AltarSystem::GetAltarStageData(int altarId) const {
    for (const auto& [type, set] : _stageSets)
        for (const ZVAltarList& stage : set.StageDatas)
            if (stage._AltarId == altarId) return &stage;
    return nullptr;
}

const ZVAltarList& AltarSystem::GetStage(int altarId) const {
    if (auto stage = GetAltarStageData(altarId)) return *stage;
    throw KeyNotFoundException("no such stage of an altar: " + std::to_string(altarId));
}

std::optional<ZVAltarList> AltarSystem::GetNextAvailableAltarStage(AltarType altarType) const {
    const ChallengeStatus& status = GetAltarStageDataSet(altarType).ChallengeStatus;
    // The failure must be tested first, because LastNotInvolvedStage is filled even then: with
    // stage 3 lost it names stage 3, which can't be fought until the altar is lit again.
    return status.IsStageFailed ? std::nullopt : status.LastNotInvolvedStage;
}

Task<std::optional<ZVAltarList>> AltarSystem::GetNextAvailableAltarStageAsync(AltarType altarType) {
    // What is known without the answer names the stage that has just been fought.
    if (!co_await UpdateChallengeStatusAsync()) co_return std::nullopt;
    co_return GetNextAvailableAltarStage(altarType);
}

// Goes by the stored stages and doesn't look at the day; AltarUIPageSlot::Enter checks that before
// it calls.
void AltarSystem::StartAltarBattle(AltarType altarType) {
    if (auto stage = GetNextAvailableAltarStage(altarType))
        GameApplication::Instance()->StartAltarBattle(stage->_AltarId, stage->_StageOrder, altarType);
}

bool AltarSystem::CheckDateSpan() const {
    // An unset time means that no list has come yet, which is no change of day. Calendar dates are
    // compared, not hours passed: a list from 23:59 is out of date at 00:01.
    return _lastTime != DateTime() && _lastTime.Date() != GameSetting::CurrentTime().Date();
}

Task<> AltarSystem::OpenTimeSpanMessagePop() {
    constexpr int kAltar = 2573, kChanged = 2574;
    return ShowNotice(kAltar, kChanged);
}

// ---------------------------------------------------------------- soul stones

const AltarSystem::SoulStoneData& AltarSystem::GetSoulStoneData(AltarType type) {
    // Built on the first call and kept, so the returned references stay valid. The ids don't
    // follow the order of the doors: Wind_Door has stone 1054 and Thunder_Door 1053, so an id
    // can't be computed from a door's position. An unknown type makes at() throw.
    static const std::map<AltarType, SoulStoneData> stones = {
        {BattleSetting::Sun_Door, {1051, 1056, 2552_text, 2585_text, "ALTARID_NAME_1001"}},
        {BattleSetting::Cloud_Door, {1052, 1057, 2553_text, 2586_text, "ALTARID_NAME_2001"}},
        {BattleSetting::Wind_Door, {1054, 1059, 2556_text, 2588_text, "ALTARID_NAME_4001"}},
        {BattleSetting::Thunder_Door, {1053, 1058, 2555_text, 2587_text, "ALTARID_NAME_3001"}},
        {BattleSetting::Rain_Door, {1055, 1060, 2554_text, 2589_text, "ALTARID_NAME_5001"}},
    };
    return stones.at(type);
}

int AltarSystem::StoneLevel(AltarType type) const {
    if (!_stones) return 0;
    switch (type) {
        case BattleSetting::Sun_Door:
            return _stones->_SunstoneLv;
        case BattleSetting::Cloud_Door:
            return _stones->_CloudstoneLv;
        case BattleSetting::Wind_Door:
            return _stones->_WindstoneLv;
        case BattleSetting::Thunder_Door:
            return _stones->_ThunderstoneLv;
        // Takes in Rain_Door and also any value that is no door.
        default:
            return _stones->_RainstoneLv;
    }
}

void AltarSystem::SetStones(const std::vector<ZVSoulStoneList>& stones) {
    // The last entry counts. An empty list keeps the levels known so far.
    if (!stones.empty()) _stones = stones.back();
}

Task<bool> AltarSystem::UpdateSoulStoneDatas(bool isLoading) {
    // Known levels cost no request. If an answer held an empty list, _stones is still unset and
    // the next call asks again.
    if (_stones) co_return true;
    auto apply = [this](const ZVRR_GetSoulStoneList& answer) { SetStones(answer._DataList); };
    co_return co_await _altarPacket.GetSoulStoneList(
        Receive<ZVRR_GetSoulStoneList>(apply, Done(), PacketError(AltarPacket::NetSysEvt::GetSoulStoneList)),
        isLoading);
}

Task<bool> AltarSystem::SendUpgradeSoulStoneAsync(AltarType stoneType, int cloverAmount, Upgraded callback) {
    // Level and price are fixed before the request, since SetStones changes the level when the
    // answer arrives. At a level without a table row the price is 0.
    int level = StoneLevel(stoneType);
    auto step = SelectSoulStone(stoneType, level);
    int price = step ? step->UpgradeQuantity : 0;
    auto apply = [=, this](const ZVRR_UpGradeSoulStone& answer) {
        auto items = System<ItemSystem>();
        items->ModifyUserItem(GetSoulStoneData(stoneType).StoneItemId, price, QuantityChange::Less);
        if (cloverAmount > 0) items->ModifyUserItem(CloverItemId, cloverAmount, QuantityChange::Less);
        SetStones(answer._DataList);
    };
    PacketCallback<ZVRR_UpGradeSoulStone> told = [callback](int errorCode, const auto& answer) {
        using Result = AltarPacket::SoulStoneUpgradeResult;
        // The code is tested before the answer is read, so an error reports no success without
        // touching the answer. The callback is called untested and must not be empty.
        callback(errorCode, errorCode == 0 && Result(answer->_Ans) == Result::Success);
    };
    return _altarPacket.UpgradeSoulStone(
        int(stoneType), level, CloverItemId, cloverAmount,
        Receive<ZVRR_UpGradeSoulStone>(apply, told, PacketError(AltarPacket::NetSysEvt::UpgradeSoulStone)),
        true);
}

float AltarSystem::GetCloverOddsBonus(int cloverAmount) {
    auto luck = SelectLuckyBoost(CloverItemId);
    // Grows evenly with the amount: at an IncreaseChance of 0.05, 4 clovers add 0.2. Without a
    // table row there is no bonus.
    return luck ? luck->IncreaseChance * float(cloverAmount) : 0;
}
