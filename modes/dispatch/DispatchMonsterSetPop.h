// Who goes on an errand: two of the player's monsters of the classes that it asks for, and a friend who
// makes it shorter.
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "modes/dispatch/SendSystem.h"
#include "monsters/MonsterCells.h"
#include "shell/MessagePops.h"

// The message is [errand, what runs when the popup has closed].
class DispatchMonsterSetPop : public MessagePopBase {
    PANEL(DispatchMonsterSetPop, MessagePopBase, field(content), field(toggleMonster), field(toggleFriend),
          field(monsterSlots), field(monsterSlotButtons), field(monsterArms), field(monsterScrollRect),
          field(friendScrollRect), field(friendSlot), field(friendSlotButton), field(noMonsterBackground),
          field(noMonsterText), field(confirmButton), action(SetSend), action(Close))

public:
    static Task<> Open(SendSystem::Errand errand, Action0 closed);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    void Close() override { CloseThen(closeCallback); }

private:
    enum class ToggleType { Monster, Friend };
    using Monster = std::shared_ptr<UserMonsterDataModel>;

    bool IsChosen(const UserMonsterDataModel& monster) const;
    std::optional<size_t> FreePlaceFor(const UserMonsterDataModel& monster) const;
    int MostToGo() const;
    std::string WhyNobodyMayGo() const;
    void ShowQuestion();
    void ShowChoice();
    void CheckDispatchSetup();
    void Select(ToggleType tab);
    void ShowTab();
    Task<> LoadFriends();

    void FillMonster(ScrollCellBase& cell, DataSetEventArgs e);
    void ClickMonster(ScrollCellBase& cell, MyButtonEventArgs e);
    void MonsterSlotClicked(size_t place);
    void FillFriend(ScrollCellBase& cell, DataSetEventArgs e);
    void ClickFriend(ScrollCellBase& cell, MyButtonEventArgs e);
    void ChooseFriend(int64_t friendId);
    Task<> SetSend();

    Ref<UIText> content, noMonsterText;
    Ref<ZVToggle> toggleMonster, toggleFriend;
    std::vector<Ref<ScrollCell_SimpleMonster>> monsterSlots;
    std::vector<Ref<UIButton>> monsterSlotButtons;
    std::vector<Ref<UIImage>> monsterArms;
    Ref<RecycleVerticalScrollRect> monsterScrollRect, friendScrollRect;
    Ref<Slot_HeadIcon> friendSlot;
    Ref<UIButton> friendSlotButton, confirmButton;
    Ref<UIImage> noMonsterBackground;

    SendSystem::Errand dispatchData;
    std::vector<Monster> optionalMonsters;
    std::array<int, 2> _chosen{};  // by place; 0: nobody
    FriendList optionalFriends;
    int64_t selectedFriendId = 0;
    ToggleType currentToggle = ToggleType::Monster;
    Action0 closeCallback;
};

// Which hard stage has to be won before an errand takes a second monster.
Task<> TellWhatOpensSecondPlace(int sendId);
// Shows who goes on an errand: the player's monsters by place, and the friend who helps them. 0: nobody.
void ShowCompany(const std::vector<Ref<ScrollCell_SimpleMonster>>& slots, Slot_HeadIcon& helper,
                 const std::array<int, 2>& sequenceIds, int64_t friendId);

// Some of the player's monsters, to be marked: [title, content, monsters, what runs after closing].
class DispatchMonsterDownSetPop : public MessagePopBase {
    PANEL(DispatchMonsterDownSetPop, MessagePopBase, field(Title), field(Content), field(MonsterList),
          action(Clear), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    void Close() override { CloseThen(_closed); }

private:
    void Clear();

    Ref<UIText> Title, Content;
    Ref<RecycleVerticalScrollRect> MonsterList;
    std::vector<std::shared_ptr<UserMonsterDataModel>> _monsters, _marked;
    Action0 _closed;
};
