// The gift that comes free every hour. Whoever opens it to claim at once calls SendGetReward; what it was is
// shown in its place.
//
//     OpenPopAsync<ADGetItemPop>([](ADGetItemPop& pop) { pop.SendGetReward(); });
#pragma once

#include "net/packets/ClientADPacket.h"
#include "shell/MessagePops.h"
#include "story/help/HelperAsset.h"

class ADGetItemPop : public MessagePopBase {
    PANEL(ADGetItemPop, MessagePopBase, field(_window), field(ItemIcon), field(ItemCount), field(ADIcon),
          field(ADSprite), field(NonADSprite), optional(ThisHelperPage), action(SendGetReward),
          action(LinkHelper), action(Close))

public:
    void SendGetReward();
    // Told the error code: when the player has seen the gift, or at once that there is none.
    void SetGetRewardCallback(std::function<void(int errorCode)> callback) {
        _adRewardResponseAction = std::move(callback);
    }

protected:
    void OnStart() override { SetPop(); }

private:
    void SetPop();
    void LinkHelper();

    Ref<SceneObject> _window;
    Ref<UIImage> ItemIcon, ADIcon;
    Ref<UIText> ItemCount;
    std::shared_ptr<Sprite> ADSprite, NonADSprite;
    std::shared_ptr<HelperAsset> ThisHelperPage;
    std::function<void(int)> _adRewardResponseAction;
    ClientADPacket m_clientADPacket;
};
