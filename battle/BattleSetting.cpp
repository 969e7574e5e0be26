#include "battle/BattleSetting.h"

#include "engine/platform/StoredSettings.h"

static constexpr const char *kStageAuto = "BattleSetting.StageAuto", *kTowerAuto = "BattleSetting.TowerAuto",
                            *kStageSpeed = "BattleSetting.StageSpeed";

bool BattleSetting::StageAuto() { return StoredSettings::GetInt(kStageAuto, 1) == 1; }
void BattleSetting::SetStageAuto(bool value) { StoredSettings::Set(kStageAuto, int(value)); }
bool BattleSetting::TowerAuto() { return StoredSettings::GetInt(kTowerAuto, 0) == 1; }
void BattleSetting::SetTowerAuto(bool value) { StoredSettings::Set(kTowerAuto, int(value)); }
bool BattleSetting::DoubleSpeed() { return StoredSettings::GetInt(kStageSpeed, 1) != 1; }
void BattleSetting::SetDoubleSpeed(bool value) { StoredSettings::Set(kStageSpeed, value ? 2 : 1); }

int32_t BattleSetting::GuildSetting::StageId() const {
    if (Index < 0 || size_t(Index) >= StageIds.size()) throw IndexOutOfRangeException("_index");
    return StageIds[size_t(Index)];
}
