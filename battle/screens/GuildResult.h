// The guild's giant, and what a battle against it has done to it.
#pragma once

#include "engine/ui/UIText.h"
#include "engine/world/Animator.h"
#include "framework/Names.h"

// Shows what the giant of the battle that is set up has left, and its class.
void ShowGiantLife(UIText& number, UIText& percentage, UIImage& bar, Ref<UIImage> arms, int64_t remainHp);

class GuildSetting : public Component {
    PANEL(GuildSetting, Component, field(_animKo), field(_textHpNumber), field(_textPercentageNumber),
          field(_textHurtDamage), field(_textBossName), field(_textRank), field(_itemGetTip),
          field(_textActiveValue), field(_imageHpBar), field(_imageArmsIcon))

public:
    void InitializeSetting(bool won, int64_t remainHp, int rank, int hurtDamage, int activeValue);

private:
    Ref<SceneObject> _animKo, _itemGetTip;
    Ref<UIText> _textHpNumber, _textPercentageNumber, _textHurtDamage, _textBossName, _textRank,
        _textActiveValue;
    Ref<UIImage> _imageHpBar, _imageArmsIcon;
};
