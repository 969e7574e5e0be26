/*
 * Makes one title out of what BattleSetting holds at the moment of the call. BattleName chooses by
 * StageType: some modes put a number into a text, others look a name up by id, and the hard stage
 * and the guild battle need a helper that first finds a table row or an enemy. Nothing is kept
 * between calls, so progress, clock and settings are read anew.
 */
#include "battle/screens/BattleName.h"

#include "battle/flow/BattleManager.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"
#include "modes/altar/AltarSystem.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"

static constexpr int kStage = 203, kAllIslesAwake = 228, kHardStage = 1610, kArena = 603, kTower = 421,
                     kMorning = 2487, kAfternoon = 2491, kDiceBoard = 40115;

// The name belongs to the stage's node, so stages with the same NodeId share it. Without a row the
// title stays empty.
static std::string HardStageName() {
    auto stage = SelectStageInfo(BattleSetting::StageId);
    return stage ? Format(Text(kHardStage), DataText("NODE_NAME_", stage->NodeId)) : "";
}

// Reads the first enemy that BattleManager holds, so the manager and its enemies must be there
// before the title is asked for.
static std::string BossName() {
    const auto& enemies = BattleManager::Instance()->Enemys();
    if (!enemies.empty()) return DataText("OCCUPATION_NAME_", enemies.begin()->second.Data->OccupationId);
    ZVDebugMsg::CustomLogWarn("BattleMainPageBase.SetDataTextLanguage Error 敵人數量小於等於 0");
    return {};
}

std::string BattleName() {
    constexpr int kNoon = 12;
    switch (BattleSetting::StageType) {
        case BattleSetting::Main_Line:
            // Past the last stage of the main line the text has no number, whatever StageId is
            // set.
            if (User().GameStage() > Tables().MainLineMaxStage()) return Text(kAllIslesAwake);
            return Format(Text(kStage), BattleSetting::StageId);
        case BattleSetting::Hell_Main_Line:
            return Format(Text(kStage), BattleSetting::StageId);
        case BattleSetting::Material:
            return DataText("ACTIVEMATERIAL_NAME_", BattleSetting::ActionId);
        case BattleSetting::Cursade:
        case BattleSetting::Cursade_Multi:
            return DataText("CURSADE_TITLE_", BattleSetting::StageId);
        case BattleSetting::Main_Line_Hard:
            return HardStageName();
        case BattleSetting::Arena:
        case BattleSetting::Arena_Virtual:
            return Text(kArena);
        case BattleSetting::MagicTower:
            return Format(Text(kTower), BattleSetting::MagicTowerLayerId);
        case BattleSetting::Altar:
            return Format("{0}·{1}", DataText("ALTARID_NAME_", BattleSetting::AltarId),
                          Text(AltarSystem::GetStageOrderStringDbId(BattleSetting::AltarStageOrder)));
        case BattleSetting::Daily_Challenge:
            // 11:59 still counts as morning; from 12:00 on it is afternoon.
            return Text(GameSetting::CurrentTime().Hour() < kNoon ? kMorning : kAfternoon);
        case BattleSetting::Guild:
            return BossName();
        case BattleSetting::Activity_RichMan:
            return Text(kDiceBoard);
        default:
            return {};
    }
}
