/*
 * Keeps the player's battle choices as stored numbers, asked anew on each call, and finds the
 * guild stage at Index.
 */
#include "battle/BattleSetting.h"

#include "engine/platform/StoredSettings.h"

static const StoredNumber g_stageAuto("BattleSetting.StageAuto", 1),
    g_towerAuto("BattleSetting.TowerAuto", 0), g_stageSpeed("BattleSetting.StageSpeed", 1);

bool BattleSetting::StageAuto() { return g_stageAuto.Get() == 1; }
void BattleSetting::SetStageAuto(bool value) { g_stageAuto.Set(value); }
bool BattleSetting::TowerAuto() { return g_towerAuto.Get() == 1; }
void BattleSetting::SetTowerAuto(bool value) { g_towerAuto.Set(value); }
// Each stored number but 1 counts as double speed, while the auto settings are on at exactly 1.
bool BattleSetting::DoubleSpeed() { return g_stageSpeed.Get() != 1; }
void BattleSetting::SetDoubleSpeed(bool value) { g_stageSpeed.Set(value ? 2 : 1); }

int32_t BattleSetting::GuildSetting::StageId() const {
    // With an empty list even index 0 throws.
    if (Index < 0 || size_t(Index) >= StageIds.size()) throw IndexOutOfRangeException("_index");
    return StageIds[size_t(Index)];
}
