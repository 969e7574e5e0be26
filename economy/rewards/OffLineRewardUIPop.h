// The chest that fills while the player is away: what is in it, what it gives at this stage and at the next.
// It can be doubled for an advertisement.
#pragma once

#include "data/tables/Stages.h"
#include "economy/items/ItemCells.h"
#include "shell/MessagePops.h"

class OffLineRewardUIPop : public MessagePopBase {
    PANEL(OffLineRewardUIPop, MessagePopBase, field(_group_1), field(_group_2), field(_rewards),
          field(_time_Text), field(_itemHQText), field(_stage_Text), field(_next), field(_itemHQText_Next),
          field(ADIcon), field(WatchAD), field(NonAD), action(GetOfflineReward), action(AdsDoubleGet),
          action(Close))

public:
    // Without an income the player is asked to wait.
    static void Open(bool hasIncome);
    // ["GetIncome"] or ["Waitforminutes"]
    void ReceiveMessage(const ValueList& parameters) override;

private:
    void SetData_OfflineRewardItem();
    static void ShowRates(const std::vector<Ref<UIText>>& texts, const OfflineRewardDataModel& row);

    void GetOfflineReward() { Claim(0); }
    void AdsDoubleGet();
    void SendDoubleGet() { Claim(1); }
    void Claim(int rewardType);

    Ref<SceneObject> _group_1, _group_2;            // the chest, and the wish to wait
    std::vector<Ref<ScrollCell_GetItem>> _rewards;  // both; so are those below
    std::vector<Ref<UIText>> _itemHQText, _itemHQText_Next;
    Ref<SceneObject> _next;
    Ref<UIText> _time_Text, _stage_Text;
    Ref<UIImage> ADIcon;
    std::shared_ptr<Sprite> WatchAD, NonAD;
};
