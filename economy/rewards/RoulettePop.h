// The wheel of luck: a ticket turns it once. The server has chosen already; the wheel turns until that place
// is at the top, and until then the popup stays.
#pragma once

#include "economy/items/ItemWidgets.h"
#include "engine/audio/AudioClip.h"
#include "net/records/Rewards.h"
#include "shell/MessagePops.h"

class Slot_RouletteItem : public Component {
    PANEL(Slot_RouletteItem, Component, field(ItemIcon), field(ItemCount))

public:
    void SetRouletteItem(int ItemID, int Count);

private:
    Ref<UIImage> ItemIcon;
    Ref<UIText> ItemCount;
};

class RoulettePop : public MessagePopBase {
    PANEL(RoulettePop, MessagePopBase, field(MainBoard), field(PreRoulette), field(SpinValue),
          field(SpinGrayMask), field(SpinBtn), field(_tick), field(WheelTime), action(SpinEvent),
          action(Close))

protected:
    void OnStart() override;
    void Close() override;

private:
    void SetRouletteData();
    void SpinEvent();
    void SpinTheWheel(int itemNumber, const std::vector<ZVItemList>& itemArray);
    void Turn(float angle);
    Task<> PopReward(std::vector<ZVItemList> itemArray);
    float AnglePerItem() const { return float(360 / int(PreRoulette.size())); }

    Ref<SceneObject> MainBoard, SpinGrayMask;
    std::vector<Ref<Slot_RouletteItem>> PreRoulette;  // clockwise from the top
    Ref<UIText> SpinValue;
    Ref<UIButton> SpinBtn;
    std::shared_ptr<AudioClip> _tick;  // a place passes the pointer
    float WheelTime = 5;               // seconds, and as many full turns
    float _angle = 0;                  // degrees
    bool spinning = false;             // until the reward is shown
};
