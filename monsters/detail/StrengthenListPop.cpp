/*
 * Lists a monster's strengthening steps in tabs of kATab steps each. ReceiveMessage collects the
 * steps, clones as many tabs as they need and opens the one where progress stands. ShowTab sets
 * the tab and the number of cells, and the cell handler turns a place in the tab into a place in
 * the whole list.
 */
#include "monsters/detail/StrengthenListPop.h"

#include "economy/items/ItemWidgets.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "monsters/detail/SkillWidgets.h"

// The text of these two types names a skill; that of the others takes a number.
enum QualityType { kUnlocksSkill = 107, kRaisesSkill = 108 };

// Rates and factors are percentages.
static float ShownValue(const StrengthenDataModel& step) {
    constexpr int kAmount = 1;
    int type = step.QualityType;
    bool isRate = type == 104 || type == 105 || (type >= 109 && type <= 113) || (type >= 115 && type <= 124);
    // An amount of 50 is shown as 50, a rate of 0.05 as 5. The listed types are multiplied even
    // when their DataType says amount.
    return step.DataType == kAmount && !isRate ? step.QualityNumber : step.QualityNumber * 100;
}

std::string DescribeStep(const StrengthenDataModel& step) {
    std::string info = DataText(Format("STRENGTHEN_INFO_{0}-{1}", step.StrengthenId, step.OccupationId));
    if (step.QualityType == kUnlocksSkill || step.QualityType == kRaisesSkill)
        return Format(info, DataText(Format("SKILL_NAME_{0}-{1}", step.SkillId, step.SkillLevel)));
    return Format(info, ShownValue(step));
}

void ScrollCell_Strengthen::SetScrollCell(const StrengthenStep& step, int star, int index) {
    constexpr int kNeedsStars = 2417;
    // Kept for the magnifier, which opens the popup for this step's skill and level.
    _step = step.Data;
    // Exactly the needed stars are enough: a step for 4 is locked at 3 and open at 4.
    bool locked = star < _step.Star;
    ShowPicture(slot_image, Format("{0}_LimitBreakIcon", _step.QualityType));
    ShowItemIcon(_imageItemIcon, _step.ItemId);
    slot_name->SetText(DescribeStep(_step));
    _textIndex->SetText(std::to_string(index + 1));
    _textQuantity->SetText(std::to_string(_step.Quantity));
    _textMesk->SetText(Format(Text(kNeedsStars), _step.Star));
    _isStrengthen->SetActive(step.IsStrengthen);
    _imageMesk->SetActive(locked);
    // A price stands only on steps that are open and not yet done.
    _groupPrice->SetActive(!step.IsStrengthen && !locked);
    _buttonMagnifier->SetActive(_step.QualityType == kRaisesSkill);
}

void ScrollCell_Strengthen::OpenMagnifierPop() { SkillLevelInfoUIPop::Open(_step.SkillId, _step.SkillLevel); }

Task<> StrengthenListPop::Open(MonsterSystem::Monster monster) {
    co_await OpenWith<StrengthenListPop>({std::move(monster)});
}

void StrengthenListPop::Initialize() {
    _loopScroll->DataSetEvent.Add([this](ScrollCellBase& cell, DataSetEventArgs e) {
        // With 20 steps a tab, the fourth cell of the second tab is 20 + 3 = 23, shown as number
        // 24.
        int index = _index * kATab + e.index;
        dynamic_cast<ScrollCell_Strengthen&>(cell).SetScrollCell(_steps.at(size_t(index)), _monsterData->Star,
                                                                 index);
    });
}

void StrengthenListPop::ReceiveMessage(const ValueList& parameters) {
    _monsterData = parameters.at(0).As<MonsterSystem::Monster>();
    for (const auto& [id, step] : _monsterData->Steps()) _steps.push_back(step);
    std::vector<Ref<ZVToggle>> tabs{_toggleStrengthen};
    int count = int(_steps.size());
    // The first toggle is both the first tab and the pattern for the rest. With 20 a tab, 40 steps
    // need two tabs and 45 need three; no steps leave one.
    while (int(tabs.size()) * kATab < count)
        tabs.push_back(&SceneObject::Clone(_toggleStrengthen, _toggleStrengthen->Holder().Parent()));
    for (int i = 0; i < int(tabs.size()); ++i) {
        auto& tab = *tabs[size_t(i)];
        // The last label ends at the count: 45 steps give "1-20", "21-40" and "41-45". An empty
        // list reads "1-1".
        tab.Holder().GetInChildren<UIText>()->SetText(
            Format("{0}-{1}", i * kATab + 1, std::max(1, std::min(count, (i + 1) * kATab))));
        tab.onValueChanged.Add([=, this](bool isOn) {
            if (isOn) ShowTab(i);
        });
        // The last tab whose preceding step is done wins. With the first 20 of 45 done, the second
        // tab opens.
        if (i > 0 && _steps[size_t(i * kATab - 1)].IsStrengthen) _index = i;
    }
    // Set silently, since ShowTab is called directly below and would otherwise run twice.
    tabs[size_t(_index)]->SetIsOnWithoutNotify(true);
    ShowTab(_index);
}

void StrengthenListPop::ShowTab(int tab) {
    // Has to be set before the refill, because the cell handler counts from it.
    _index = tab;
    // The third tab of 45 steps gets 45 - 40 = 5 cells, a full one 20.
    _loopScroll->totalCount = std::clamp(int(_steps.size()) - tab * kATab, 0, kATab);
    _loopScroll->RefillCells();
}

COMPONENTS(ScrollCell_Strengthen, StrengthenListPop)
