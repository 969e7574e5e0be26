// Lets the player choose one of some monsters.
//
//     MonsterSelectPop::Open({Text(kTitle), "", hungry, [](int sequenceId) { ... }});
#pragma once

#include "framework/ui/RecycleScrollRect.h"
#include "monsters/MonsterCells.h"
#include "monsters/MonsterLists.h"
#include "shell/MessagePops.h"

class MonsterSelectPop : public MessagePopBase {
    PANEL(MonsterSelectPop, MessagePopBase, field(Title), field(Content), field(MonsterList), action(Close))

public:
    enum class Enum_MonsterSelectType {
        Any,
        Favor  // those that can't like their keeper any more aren't to be chosen
    };
    struct Choice {
        std::string title, content;
        ::MonsterList monsters;
        std::function<void(int sequenceId)> chosen;  // once the popup is closed
        Enum_MonsterSelectType type = Enum_MonsterSelectType::Any;
    };
    static Task<> Open(Choice choice);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void FillCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OnClicked(ScrollCellBase& cell, MyButtonEventArgs e);

    Ref<UIText> Title, Content;
    Ref<KivoRecycleVerticalScrollRect> MonsterList;
    Choice _choice;
};
