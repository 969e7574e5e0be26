/*
 * Looks up the bonus row that fits the current stage type and hands it out as an IStageBonus.
 * Normal and hard main line share one kind of row, hell has its own, and the daily challenge goes
 * by its own stage number.
 */
#include "battle/screens/BattleBonus.h"

#include "shell/Services.h"
#include "battle/BattleSetting.h"
#include "data/tables/Modes.h"
#include "data/tables/Stages.h"

template <class Row>
static std::shared_ptr<IStageBonus> Bonus(const std::shared_ptr<Row>& row) {
    // The caller gets a copy of the row, or null when the table has none.
    return row ? std::make_shared<Row>(*row) : nullptr;
}

std::shared_ptr<IStageBonus> BattleBonus() {
    constexpr int kMainLine = 1, kHell = 2;
    switch (BattleSetting::StageType) {
        case BattleSetting::Main_Line:
        case BattleSetting::Main_Line_Hard:
            return Bonus(SelectStageBonus(BattleSetting::StageId, kMainLine));
        case BattleSetting::Hell_Main_Line:
            return Bonus(SelectStageBonus(BattleSetting::StageId, kHell));
        case BattleSetting::Daily_Challenge:
            return Bonus(SelectDailyChallengeStage(BattleSetting::DailyChallenge.StageId));
        default:
            return nullptr;
    }
}
