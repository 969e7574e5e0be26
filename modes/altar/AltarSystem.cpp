#include "modes/altar/AltarSystem.h"

#include "shell/GameSetting.h"

std::vector<LoginLoad> AltarSystem::LoginLoads() {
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
    size_t door = size_t(altarType) - 1;
    if (door >= UserMonsterDataModel::AltarMarks.size()) return {};
    return ModeTeam{User().UserAltarMonsterTeams[door], UserMonsterDataModel::AltarMarks[door]};
}

static ModeTeam DoorTeam(AltarSystem::AltarType type) {
    auto team = AltarSystem::Team(type);
    if (!team) throw ArgumentException("參數超出範圍");
    return *team;
}

Task<bool> AltarSystem::SendGetAltarBattleTeamAsync(AltarType altarType, Done callback, bool isLoading) {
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
    return _altarPacket.SetAltarTeam(
        int(altarType), ToTeamList(DoorTeam(altarType).places),
        Receive<ZVRR_AltarTeamSet>([](const auto&) {}, std::move(callback),
                                   PacketError(AltarPacket::NetSysEvt::AltarTeamSet)),
        isLoading);
}

void AltarSystem::ReplaceUserAltarBattleTeam(AltarType altarType, int point, int sequenceId,
                                             bool isInBattle) {
    DoorTeam(altarType).Replace(point, sequenceId, isInBattle);
}

// ---------------------------------------------------------------- stages

Task<bool> AltarSystem::UpdateChallengeStatusAsync(Done callback) {
    auto apply = [this](const ZVRR_GetAltarStageList& answer) {
        Stages = answer._DataList;
        _lastTime = GameSetting::CurrentTime();
    };
    return _altarPacket.GetAltarStageList(
        Receive<ZVRR_GetAltarStageList>(apply, std::move(callback),
                                        PacketError(AltarPacket::NetSysEvt::GetAltarStageList)),
        true);
}

const ZVAltarList* AltarSystem::GetAltarStageData(int altarId) const {
    auto stage = std::find_if(Stages.begin(), Stages.end(),
                              [&](const ZVAltarList& other) { return other._AltarId == altarId; });
    return stage == Stages.end() ? nullptr : &*stage;
}

Task<std::optional<ZVAltarList>> AltarSystem::GetNextAvailableAltarStage(AltarType altarType) {
    enum { kLost, kWon, kNotTried };
    co_await UpdateChallengeStatusAsync();
    for (const ZVAltarList& stage : Stages) {
        if (stage._AltarType != altarType || stage._Status == kWon) continue;
        if (stage._Status == kNotTried) co_return stage;
        break;
    }
    co_return std::nullopt;
}

bool AltarSystem::CheckDateSpan() const {
    return _lastTime != DateTime() && _lastTime.Date() != GameSetting::CurrentTime().Date();
}
