// Whom to give another star, and who of its kind would help. The star itself is EvolvePop's business.
#pragma once

#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "monsters/EvolveCostAssets.h"
#include "monsters/MonsterCells.h"
#include "monsters/MonsterLists.h"
#include "monsters/detail/MonsterWidgets.h"
#include "story/help/HelperPops.h"

class EvolveUIPage : public UIPageBase {
    PANEL(EvolveUIPage, UIPageBase, field(MiddleTitle), field(SelMonsters), field(_preview), field(StarSet),
          field(ValueView), field(CostSet), field(MoneyCost), field(btnUpStar), field(Unlock),
          field(MonsterList), field(_noMonsters), field(CostList), field(ThisHelperPage),
          action(EvolveMonsterEvent), action(ToggleToUnlockMode), action(LinkHelper), action(ClosePage))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;

private:
    using Monster = ::MonsterList::value_type;
    void ResetDataInPage();
    void UpdatePage();
    std::optional<int> EvolveCost() const;  // none until both are chosen
    void ShowPrice(bool isOpen);
    bool MayHelp(const UserMonsterDataModel& other) const;
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OnClicked(ScrollCellBase& cell, MyButtonEventArgs e);
    void UnlockMonster(const Monster& monster);
    void EvolveMonsterEvent();
    void ToggleToUnlockMode(bool isOn) { Unlock->SetIsOn(isOn); }
    void LinkHelper() { HelperPop::Open(ThisHelperPage); }
    void ClosePage();

    Ref<UIText> MiddleTitle;
    std::vector<Ref<ScrollCell_Monster>> SelMonsters;  // the one that is raised, and its helper
    Ref<SceneObject> _preview;                         // what a star would bring
    Ref<Group_EvolveStar> StarSet;
    Ref<MonsterDataDiffSet> ValueView;
    Ref<SceneObject> CostSet;  // what it would cost, once both are chosen
    Ref<UIText> MoneyCost;
    Ref<UIButton> btnUpStar;
    Ref<ZVToggle> Unlock;  // on: a tap unlocks monsters
    Ref<KivoRecycleVerticalScrollRect> MonsterList;
    Ref<SceneObject> _noMonsters;
    std::shared_ptr<EvolveCostAssets> CostList;  // none: the table's prices, which are what EvolvePop takes
    std::shared_ptr<HelperAsset> ThisHelperPage;
    ::MonsterList monsterData, SelectDatas;  // those listed, and up to two that are chosen
};
