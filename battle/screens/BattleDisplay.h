// What players see and press while a battle runs: the time, how many still stand, everybody's hit points, the
// boss, the skills that they fire, soul balls and soul stones, the pace and the pause.
#pragma once

#include <unordered_map>

#include "battle/flow/BattleManager.h"
#include "battle/screens/BattleBars.h"
#include "battle/screens/BattleWidgets.h"
#include "battle/screens/FriendSupport.h"
#include "battle/screens/Slot_MonsterSkill.h"

class BattleDisplay : public Component {
    PANEL(BattleDisplay, Component, field(_textTime), field(_textPlayerQuantity), field(_textEnemyQuantity),
          field(_toggleSpeed2), field(_toggleAuto), field(_groupMonsterSkills), field(_groupBoss),
          field(_rectTransformGroupHpBar), field(_templatePlayerHp), field(_templatePlayerEliteHp),
          field(_templateEnemyHp), field(_templateEnemyEliteHp), field(_templateEnemyBossHp),
          field(_slotSoulBoll), field(_MySlotSoulStone), field(_EnemySlotSoulStone), field(_groupFriend),
          field(_clear), action(OnBeginPause), action(OnSpeedValueChanged), action(OnAutoValueChanged))

public:
    // The fighters are there.
    void Begin();

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    void OnLateUpdate() override;  // the fighters and the camera have moved

private:
    void FollowFighters();
    void SetDataGameTime(int64_t ticks);
    void SetDataSoulBoll();
    void SetDataSoulStone();
    void SetDataHpBar(int teamType);
    HpBar& BarOf(const KivoRoleObject& fighter);
    void OnSpeedValueChanged(bool isOn);
    void OnAutoValueChanged(bool isOn);
    void OnBeginPause();
    void GameSetting_VFXSwitchChange();
    void GameSetting_HPSwitchChange();

    Ref<UIText> _textTime, _textPlayerQuantity, _textEnemyQuantity;
    Ref<ZVToggle> _toggleSpeed2, _toggleAuto;
    std::vector<Ref<Slot_MonsterSkill>> _groupMonsterSkills;
    Ref<BossBar> _groupBoss;
    Ref<UIRect> _clear, _rectTransformGroupHpBar;
    Ref<HpBar> _templatePlayerHp, _templatePlayerEliteHp, _templateEnemyHp, _templateEnemyEliteHp,
        _templateEnemyBossHp;
    std::unordered_map<const KivoRoleObject*, Ref<HpBar>> _bars;
    std::vector<Ref<Slot_SoulBoll>> _slotSoulBoll;                             // might, guard, luck
    std::vector<Ref<Slot_SoulStone_S>> _MySlotSoulStone, _EnemySlotSoulStone;  // by altar type
    std::vector<Ref<FriendSupport>> _groupFriend;
};
