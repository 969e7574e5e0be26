// The help of a friend in a crusade: the seconds until their monsters join, then a call that they come.
#pragma once

#include "engine/ui/UIText.h"
#include "framework/Names.h"

class FriendSupport : public Component {
    PANEL(FriendSupport, Component, field(friendIndex), field(_imageFriendTime), field(_textFriendTime),
          field(_imageFriendSupport), field(_textFriendSupport))

public:
    // The friends that help in the battle of BattleSetting.
    struct Friend {
        bool comes = false;
        std::string name;
        int seconds = 0;
    };
    static std::array<Friend, 2> Friends();

    void Begin();

protected:
    void OnUpdate() override;

private:
    Routine FriendMonster();
    void Fade(float alpha, float seconds);

    int friendIndex = 1;  // 1 or 2
    Ref<UIImage> _imageFriendTime, _imageFriendSupport;
    Ref<UIText> _textFriendTime, _textFriendSupport;
    float _left = 0;  // seconds
};
