// One errand in the list of all: its state decides what its two buttons do.
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "economy/items/ItemWidgets.h"
#include "modes/dispatch/SendSystem.h"
#include "monsters/MonsterCells.h"
#include "shell/MessagePops.h"

class MonsterSendUIPop;

class Slot_MonsterSend : public Component {
    PANEL(Slot_MonsterSend, Component, field(_imageSendIslands), field(_textTitle), field(_textSendStatus),
          field(_imageSendEvent), field(_textSendEvent), field(_textSendCancel), field(_buttonSendEvent),
          field(_buttonSendCancel), field(_groupLock), field(_textLockText), field(RewardGroup),
          field(DoubleIcon), field(Double_Text), field(sMonsterList), field(monsterarm1), field(monsterarm2),
          field(hardstageicon), field(friendAvatarSlot), field(VFX), action(OnClickEvent),
          action(OnClickSide), action(OnClickLockedPlace), action(ShowReward))

public:
    enum class State { Locked, Unassigned, Dispatching, Finished, Assigned };

    void Initialize(const SendProbabilityDataModel& row, MonsterSendUIPop& owner);
    // The time left, which passes.
    void ShowStatus();
    State Now() const;

private:
    void ShowRewards();
    void ShowCompany();
    void OnClickEvent();
    void OnClickSide();
    void OnClickSet();
    void OnClickStart();
    void OnClickQuick();
    void OnClickCancel();
    Task<> OnClickGet();
    void OnClickLockedPlace();
    void ShowReward();
    Action0 Refresh() const;

    Ref<UIImage> _imageSendIslands, monsterarm1, monsterarm2;
    Ref<UIText> _textTitle, _textSendStatus, _textSendEvent, _textSendCancel, _textLockText, Double_Text;
    Ref<SceneObject> _imageSendEvent, _groupLock, DoubleIcon, hardstageicon, VFX;
    Ref<UIButton> _buttonSendEvent, _buttonSendCancel;
    std::vector<Ref<Slot_Item>> RewardGroup;
    std::vector<Ref<ScrollCell_SimpleMonster>> sMonsterList;
    Ref<Slot_HeadIcon> friendAvatarSlot;

    SendProbabilityDataModel SendprobabilityData;
    Ref<MonsterSendUIPop> _sendUiPop;
};

// In words, by how many kinds of things there are.
std::string HowMuchWasFound(size_t kinds);
// Asks whether to pay what the errands cost, and lets them set out.
void AskAndStart(std::vector<int> sendIds, Action0 then);
