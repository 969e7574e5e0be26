// A festival's lottery: twelve prizes in a ring, and a light that runs round to the one that was drawn. The
// server has drawn already; until the prizes are shown the popup stays.
#pragma once

#include "economy/rewards/RoulettePop.h"
#include "modes/events/NewActivitySystem.h"

class Slot_LotteryItem : public Slot_RouletteItem {
    PANEL(Slot_LotteryItem, Slot_RouletteItem, field(LightFrame), field(GetMask))

public:
    Ref<SceneObject> LightFrame, GetMask;  // the light is here; this was won last
};

class LimitedTimeActionLotteryPop : public MessagePopBase {
    PANEL(LimitedTimeActionLotteryPop, MessagePopBase, field(Title), field(UseCost), field(LotteryCoupon),
          field(BigImg), field(OneCount), field(MultiCount), field(RewardItems), field(OneMask),
          field(MultiMask), field(OneBtn), field(MultiBtn), field(_tick), field(_stop), action(OneDraw),
          action(MultiDraw), action(Close))

public:
    static Task<> Open(const MainActivityDataModel& event);
    // [the event's row]
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Close() override;

private:
    using DrawType = NewActivitySystem::DrawType;
    static int PriceOf(DrawType type) { return type == DrawType::OneDraw ? 10 : 100; }

    void SetPop();
    void OneDraw() { Ask(DrawType::OneDraw); }
    void MultiDraw() { Ask(DrawType::MultiDraw); }
    void Ask(DrawType type);
    Task<> Draw(DrawType type);
    // The light's way to that cell, and what was won.
    Routine LotteryPlay(int end, std::vector<ZVItemList> won);

    Ref<UIText> Title, OneCount, MultiCount;
    Ref<Slot_Currency> UseCost;
    std::vector<Ref<UIImage>> LotteryCoupon;
    Ref<UIImage> BigImg;
    std::vector<Ref<Slot_LotteryItem>> RewardItems;  // clockwise
    Ref<SceneObject> OneMask, MultiMask;
    Ref<UIButton> OneBtn, MultiBtn;
    std::shared_ptr<AudioClip> _tick, _stop;
    std::shared_ptr<MainActivityDataModel> m_ActivityData;
    int curStartIndex = 1;  // the cell on which the light rests, from 1
    bool bPlay = false;     // from the draw until its prizes are shown
};
