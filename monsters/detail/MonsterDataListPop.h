// A monster's stats: its own, what its steps of strengthening add, and what its equipment does. A tap on one
// tells what it means.
#pragma once

#include "framework/ui/AudioControls.h"
#include "monsters/MonsterSystem.h"
#include "shell/MessagePops.h"

class MonsterDataListPop : public MessagePopBase {
    PANEL(MonsterDataListPop, MessagePopBase, field(_toggles), field(_rows), field(_titles), field(_numbers),
          field(_descriptionText), action(ShowDescription), action(Close))

public:
    static Task<> Open(const UserMonsterDataModel& monster, bool isOwned);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    using Lines = std::vector<OccupationQualityDataModel::Number>;
    void ShowTab(size_t tab);
    void ShowDescription(int row);

    std::vector<Ref<ZVToggle>> _toggles;  // the monster's own, by strengthening, by equipment
    std::vector<Ref<SceneObject>> _rows;
    std::vector<Ref<UIText>> _titles, _numbers;
    Ref<UIText> _descriptionText;
    std::array<Lines, 3> _lines;  // by tab
    size_t _tab = 0;
};
