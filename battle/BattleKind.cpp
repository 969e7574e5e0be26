/*
 * Holds the declared kinds of battle by type and supplies defaults for what a kind leaves out.
 * Register fills the map during start-up and Of looks a kind up. The defaults work on the current
 * battle in BattleSetting, several of them through Now, so its type has to be registered by then.
 */
#include "battle/BattleKind.h"

#include "battle/screens/BattleResultUIPage.h"
#include "data/tables/Stages.h"
#include "monsters/MonsterTeamSystem.h"

// Built on first use, so Register works from another file's static initialiser whatever the order.
static std::map<BattleSetting::BattleType, BattleKind>& Kinds() {
    static std::map<BattleSetting::BattleType, BattleKind> kinds;
    return kinds;
}

bool BattleKind::Register(const std::vector<BattleSetting::BattleType>& types, const BattleKind& kind) {
    for (auto type : types)
        if (!Kinds().emplace(type, kind).second)
            throw ArgumentException("a kind of battle is declared twice: " + std::to_string(type));
    return true;
}

const BattleKind& BattleKind::Of(BattleSetting::BattleType type) {
    auto kind = Kinds().find(type);
    if (kind == Kinds().end()) throw ArgumentException("no such kind of battle: " + std::to_string(type));
    // Map entries don't move, so the reference stays good through later registrations.
    return kind->second;
}

std::shared_ptr<IStageBonus> BattleKind::Bonus() const {
    auto row = bonus();
    return row && row->IsBonus() ? row : nullptr;
}

BattlePrizes PrizesOf(const RewardItems& items) {
    BattlePrizes prizes;
    for (const RewardItem& item : items) prizes.push_back({item});
    return prizes;
}

// ---------------------------------------------------------------- what most do

std::shared_ptr<IStageData> BattleKind::StageInfo() { return SelectStageInfo(BattleSetting::StageId); }
Opponents BattleKind::StageEnemies() {
    constexpr int kTheirs = 1;
    // In a training kind stage 5 still gets its enemies from SelectGameTrain, stage 6 from
    // SelectGameStage.
    return IsTraining() ? OpponentsOf(SelectGameTrain(BattleSetting::StageId, kTheirs))
                        : OpponentsOf(SelectGameStage(BattleSetting::StageId));
}

Task<bool> BattleKind::SaveNumberedTeams(FeatureSystem::Done done) {
    auto teams = System<MonsterTeamSystem>();
    return Now().hell ? teams->SendHellMonsterTeamModifyPacket(done)
                      : teams->SendMonsterTeamModifyPacket(done);
}

void BattleKind::LeaveToPage() { GoHome(Now().back.page); }

void BattleKind::LeadBack(BattleResultUIPage& page, bool won) {
    page.Add({WayOn::Back()});
    // After a win, or without a way to fight again, Back is the only button added here.
    if (won || !Now().again) return;
    page.Add({WayOn::Again(Now().again)});
    page.AddShortcuts();
}
