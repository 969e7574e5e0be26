// Tells a player why a battle was lost: how strong both sides were, who did the damage, what is left of the
// enemies of each class, and one thing to do about it.
#pragma once

#include <functional>

#include "engine/ui/UIText.h"
#include "framework/Names.h"

// The figures that decide which tip fits.
struct FailedTipFuncData {
    double EnemyApToPlayerApPercentage = 0;  // by how much the enemies were stronger
    int PlayerGeneralOccupationQuantity = 0, PlayerGeneralOccupationMaxQuantity = 0;
    // What the player could do about the team.
    bool SomebodyMayJoin = false;
    bool CanWearMore = false;     // fitting pieces lie in the bag
    bool LacksEquipment = false;  // most places for it are empty, and there is more to be had
    bool CanLevelUR = false;      // some of the rarest have levels to gain
    // What the enemies of each class kept of their life, in percent.
    int SwordHpLastPercentage = 0, RougeHpLastPercentage = 0, MageHpLastPercentage = 0,
        ArcherHpLastPercentage = 0, SpearHpLastPercentage = 0;
    // Of how many classes much is left.
    int OccupationHpLastCount() const;
};

// The text of the tip. Several may fit equally well; `pick` chooses among so many.
int FailedTip(const FailedTipFuncData& data, const std::function<int(int count)>& pick);
// A share in whole percent; nothing of nothing is 0.
int GetPercentage(int64_t numerator, int64_t denominator);

// What happened to the enemies of a class.
class Slot_FailedClass : public Component {
    PANEL(Slot_FailedClass, Component, field(_damage), field(_damageAdd), field(_hpLast), field(_quantity))

public:
    // How much the player's side did to them, what share of it came from its advantage, what they kept of
    // their life, and how many still stand.
    void Set(int damage, int damageAdd, int hpLastPercentage, int quantity);

private:
    Ref<UIText> _damage, _damageAdd, _hpLast, _quantity;
};

class FailureReport : public Component {
    PANEL(FailureReport, Component, field(m_Text_PlayerAP), field(m_Text_EnemyAP),
          field(m_Text_OccupationQuantity), field(m_Text_URDamage), field(m_Text_SpecialDamage),
          field(m_Text_NormalDamage), field(_classes), field(_FailedTipBackGround), field(_textTip))

public:
    // About the battle that has just ended.
    void Show();
    void HideTip() { _FailedTipBackGround->SetActive(false); }

private:
    void ShowPowers(FailedTipFuncData& data);
    static void LookAtTeam(FailedTipFuncData& data);
    void ShowDamage();
    void ShowClasses(FailedTipFuncData& data);

    Ref<UIText> m_Text_PlayerAP, m_Text_EnemyAP, m_Text_OccupationQuantity, m_Text_URDamage,
        m_Text_SpecialDamage, m_Text_NormalDamage, _textTip;
    std::vector<Ref<Slot_FailedClass>> _classes;  // sword, rogue, mage, archer, spear
    Ref<SceneObject> _FailedTipBackGround;
};
