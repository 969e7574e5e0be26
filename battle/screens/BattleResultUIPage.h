// How a battle ended: what it brought or why it was lost, and the ways on from here. Whoever reports a battle
// opens it:
//     BattleResultUIPage::OpenVictory(answer->_DataList);
#pragma once

#include "battle/screens/FailureReport.h"
#include "battle/screens/GuildResult.h"
#include "battle/screens/WayOn.h"
#include "economy/items/ItemWidgets.h"
#include "engine/world/Animator.h"
#include "framework/Names.h"
#include "framework/ui/UIBase.h"
#include "net/records/Rewards.h"

// How many points an arena battle has won or lost; at most two digits.
class VFX_100067 : public Component {
    PANEL(VFX_100067, Component, field(_number), field(_won), field(_lost))

public:
    void SetNumber(int points);

private:
    Ref<UIText> _number;
    Color _won, _lost;
};

class BattleResultUIPage : public UIPageBase {
    PANEL(BattleResultUIPage, UIPageBase, field(_animVictory), field(_textVictory), field(_perfect),
          field(_guildSetting), field(_animFailed), field(_animResultText), field(_textMessage),
          field(_rewards), field(_slotItems), field(_vfx100067), field(m_FailedReportUIRoot),
          field(_templateButton_1), field(_templateButton_2), field(_templateButton_3),
          field(_groupButtonMid), field(_groupButtonBotttom), action(ShowReward))

public:
    // Done when the page is open and has its message: a word that says how the rest is to be read.
    static Task<> Open(ValueList message);
    static Task<> OpenVictory(const std::vector<ZVItemList>& items);
    static Task<> OpenFailed() { return Open({"Failed"}); }

    // ---- for BattleKind::waysOn
    void Add(const std::vector<WayOn>& ways);
    void AddShortcuts();  // whoever lost may want to get stronger first
    void SetDataNotice(const std::vector<int>& textIds);

    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    using Ints = std::vector<int>;

    // ---- what it shows
    void SetDataVictory(const std::string& how);  // a state of the title
    void SetDataFailed();
    void SetDataItem(const Ints& ids, const Ints& quantities, bool bonus = false);
    void SetArena(int points);
    void CheckBurstReward();
    void ShowReward();

    void SetDataButton(bool won);

    Ref<Animator> _animVictory, _animFailed, _animResultText;
    Ref<UIText> _textVictory;
    std::vector<Ref<UIText>> _textMessage;
    Ref<GuildSetting> _guildSetting;
    Ref<SceneObject> _perfect, _rewards, _groupButtonMid, _groupButtonBotttom;
    std::vector<Ref<Slot_Item>> _slotItems;
    Ref<VFX_100067> _vfx100067;
    Ref<FailureReport> m_FailedReportUIRoot;
    Ref<SceneObject> _templateButton_1, _templateButton_2, _templateButton_3;

    Ints showitems, showitemQuantitys;  // also those that have no place
};
