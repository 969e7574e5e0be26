// Gives a monster another star, for which monsters of its kind and of its rarity leave, and for gold. Its
// message is [the monster, one who would leave for it (optional)].
#pragma once

#include "framework/ui/RecycleScrollRect.h"
#include "monsters/MonsterCells.h"
#include "monsters/MonsterLists.h"
#include "monsters/detail/GrowthPopBase.h"
#include "story/help/HelperPops.h"

class EvolvePop : public GrowthPopBase {
    PANEL(EvolvePop, GrowthPopBase, field(_MonsterInfo), field(_nextStars), field(_monsterDataDiffSet),
          field(_leftToggle), field(_rightToggle), field(_leftCount), field(_rightCount), field(_leftIcon),
          field(_rightIcon), field(_materials), field(_textChoose), field(_noMaterials),
          field(_scrollMonster), field(_textCost), field(_textMaxLevel), field(_helperAsset),
          action(OnEvolveAsync), action(OnHelperAsync), action(Close))

public:
    static constexpr int OpenEvolveLimit = 40;  // the stage behind which monsters can gain stars
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    int GrowCaption() const override { return 2000; }
    bool CanGrow() const override;

private:
    using Monster = MonsterSystem::Monster;
    // The monsters that leave: of its own kind, or any of its rarity.
    struct Choice {
        int wanted = 0;
        MonsterList monsters;
        bool IsFull() const { return int(monsters.size()) >= wanted; }
    };
    void SetMainMonster(int sequenceId);
    void SetMaterialMonsters();
    void UpdatePop();
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OnMonsterClicked(ScrollCellBase& cell, MyButtonEventArgs e);
    void SelectMonster(const Monster& monster);
    bool IsChosen(const Monster& monster) const;
    void OnEvolveAsync();
    Task<> EvolveAsync();
    void OnHelperAsync() { HelperPop::Open(_helperAsset); }

    Ref<ScrollCell_Monster> _MonsterInfo;
    Ref<Group_EvolveStar> _nextStars;
    Ref<MonsterDataDiffSet> _monsterDataDiffSet;
    Ref<ZVToggle> _leftToggle, _rightToggle;
    Ref<UIText> _leftCount, _rightCount, _textChoose, _textCost, _textMaxLevel;
    Ref<UIImage> _leftIcon, _rightIcon;
    std::vector<Ref<SceneObject>> _materials;  // what is there only while another star is to be had
    Ref<SceneObject> _noMaterials;
    Ref<KivoRecycleVerticalScrollRect> _scrollMonster;

    Monster _mainMonster;
    Choice _left, _right;
    MonsterList _materialMonsters;  // those to choose from
    int _evolveCost = 0;
    bool _isSending = false;
    std::shared_ptr<HelperAsset> _helperAsset;
};

// Whether those monsters may leave: [title, content, button, gold, cost, monsters of its kind, of its rarity,
// action].
class EvolveConfirmPop : public MessagePopBase {
    PANEL(EvolveConfirmPop, MessagePopBase, field(_textTitle), field(_textContent), field(_textButton),
          field(_textOwn), field(_textCost), field(_scrollRectItem), action(OnButtonClick), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void OnButtonClick() { CloseThen(_confirmed); }

    Ref<UIText> _textTitle, _textContent, _textButton, _textOwn, _textCost;
    Ref<KivoRecycleVerticalScrollRect> _scrollRectItem;
    MonsterList _monsters;
    Action0 _confirmed;
};
