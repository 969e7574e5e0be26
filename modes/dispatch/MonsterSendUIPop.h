// All errands, four to a page: who goes where, what it costs, what they bring, and buttons that see to all at
// once.
#pragma once

#include "modes/dispatch/Slot_MonsterSend.h"
#include "shell/MessagePops.h"
#include "story/help/HelperPops.h"

class MonsterSendUIPop : public MessagePopBase {
    PANEL(MonsterSendUIPop, MessagePopBase, field(_slotMonsterSends), field(Dots), field(dotColor),
          field(nowColor), field(_textNumber), field(_buttonLeft), field(_buttonRight),
          field(_buttonOneClickItemGet), field(_buttonOneClickStart), field(_buttonAddSend),
          field(ThisHelperPage), action(OnPageLeft), action(OnPageRight), action(OnOneClickSet),
          action(OnOneClickItemGet), action(OnOneClickStart), action(OpenAddSendPop), action(LinkHelper),
          action(CrossDayUpdate), action(Close))

public:
    // From the server, on the page that is shown.
    Task<> UpdatePage();

protected:
    void OnStart() override;

private:
    static constexpr int kOnAPage = 4;
    int Pages() const { return (int(mSendProbabilityDataList.size()) + kOnAPage - 1) / kOnAPage; }
    void SetDataSlot();
    void CheckFriends();
    void FollowTime();
    void OnPageLeft() { Turn(-1); }
    void OnPageRight() { Turn(1); }
    void Turn(int pages);
    Task<> OnOneClickSet();
    Task<> OnOneClickItemGet();
    void OnOneClickStart();
    void OpenAddSendPop();
    void LinkHelper() { HelperPop::Open(ThisHelperPage); }
    void CrossDayUpdate() { UpdatePage(); }
    std::vector<int> ErrandsIn(DispatchDataModel::State state) const;

    std::vector<Ref<Slot_MonsterSend>> _slotMonsterSends;
    std::vector<Ref<UIImage>> Dots;
    Color dotColor, nowColor;
    Ref<UIText> _textNumber;
    Ref<UIButton> _buttonLeft, _buttonRight, _buttonOneClickItemGet, _buttonOneClickStart, _buttonAddSend;
    std::vector<SendProbabilityDataModel> mSendProbabilityDataList;
    int pageindex = 0;
    std::shared_ptr<HelperAsset> ThisHelperPage;
};

// The strongest monsters that are free, and friends, for every errand that isn't under way.
std::vector<ZVSendSetList> ChooseForAll(const std::vector<SendProbabilityDataModel>& errands,
                                        FriendList helpers);
