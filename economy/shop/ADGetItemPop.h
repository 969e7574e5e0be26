// The gift that comes free every hour. Whoever opens it to claim at once calls SendGetReward; what it was is
// shown in its place.
//
//     OpenPopAsync<ADGetItemPop>([](ADGetItemPop& pop) { pop.SendGetReward(); });
#pragma once

#include "net/packets/ClientADPacket.h"
#include "shell/MessagePops.h"

class ADGetItemPop : public MessagePopBase {
    PANEL(ADGetItemPop, MessagePopBase, field(_window), field(ItemIcon), field(ItemCount), field(ADIcon),
          field(ADSprite), field(NonADSprite), action(SendGetReward), action(Close))

public:
    void SendGetReward();

protected:
    void OnStart() override { SetPop(); }

private:
    void SetPop();

    Ref<SceneObject> _window;
    Ref<UIImage> ItemIcon, ADIcon;
    Ref<UIText> ItemCount;
    std::shared_ptr<Sprite> ADSprite, NonADSprite;
    ClientADPacket m_clientADPacket;
};
