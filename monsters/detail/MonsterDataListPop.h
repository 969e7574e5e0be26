// A monster's stats: its own, what its steps of strengthening add, and what its equipment does. A tap on one
// tells below them what it means, a finger that stays on it hears it there.
#pragma once

#include "framework/ui/AlignmentRectTransform.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/ZVButton.h"
#include "monsters/MonsterSystem.h"
#include "shell/MessagePops.h"

class MonsterDataListPop : public MessagePopBase {
    PANEL(MonsterDataListPop, MessagePopBase, field(_toggles), field(_rows), field(_titles), field(_numbers),
          field(_descriptionText), field(_descriptionHover), action(Close))

public:
    static Task<> Open(const UserMonsterDataModel& monster, bool isOwned);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    using Lines = std::vector<OccupationQualityDataModel::Number>;
    void ShowTab(size_t tab);
    std::string DescriptionOf(size_t row) const;
    void ShowDescription(size_t row);
    void HoverOver(size_t row);
    Routine HideHover();

    std::vector<Ref<ZVToggle>> _toggles;  // the monster's own, by strengthening, by equipment
    std::vector<Ref<KivoZVButton>> _rows;
    std::vector<Ref<UIText>> _titles, _numbers;
    Ref<UIText> _descriptionText;
    Ref<AlignmentRectTransform> _descriptionHover;
    std::array<Lines, 3> _lines;  // by tab
    size_t _tab = 0;
};
