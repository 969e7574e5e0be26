// Takes a monster's strengthening steps one after the other, each for an item. Its message is ["Strengthen",
// sequence id, the monster].
#pragma once

#include "monsters/detail/GrowthPopBase.h"

class StrengthenUIPop : public GrowthPopBase {
    PANEL(StrengthenUIPop, GrowthPopBase, field(_imageStrengthenIcon), field(_imageItemIcon),
          field(_textStrengthenContent), field(_textItemName), field(_textItemQuantity), field(_textNowLevel),
          field(_textNextLevel), field(_imageNowLevel), field(_imageNextLevel), field(_spritesStrengthen),
          action(OnConfirm), action(PlayAnimationLevelUp), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    int GrowCaption() const override { return 1063; }
    bool CanGrow() const override { return _isPaid; }

private:
    void ShowNextStep();
    void ShowLevel(UIText& text, UIImage& badge, int count);
    Task<> OnConfirm();
    void PlayAnimationLevelUp();  // clips may too

    Ref<UIImage> _imageStrengthenIcon, _imageItemIcon, _imageNowLevel, _imageNextLevel;
    Ref<UIText> _textStrengthenContent, _textItemName, _textItemQuantity, _textNowLevel, _textNextLevel;
    std::vector<std::shared_ptr<Sprite>> _spritesStrengthen;  // for few, many and most steps

    MonsterSystem::Monster _monsterData;
    StrengthenDataModel _strengthen;  // the step that is shown
    bool _isPaid = false;             // the player has what it costs
    bool _isSending = false;
};

// The parts of a screen on which a step costs two items, for whoever fills it.
class StrengthenUIPopView : public Component {
    PANEL(StrengthenUIPopView, Component, field(ImageStrengthenIcon), field(TextStrengthenContent),
          field(ImageItemIcon1), field(TextItemQuantity1), field(ImageItemIcon2), field(TextItemQuantity2),
          field(ButtonConfirm), field(ButtonClose), field(TextTitle), field(TextConsume), field(TextConfirm))

public:
    Ref<UIImage> ImageStrengthenIcon, ImageItemIcon1, ImageItemIcon2;
    Ref<UIText> TextStrengthenContent, TextItemQuantity1, TextItemQuantity2, TextTitle, TextConsume,
        TextConfirm;
    Ref<UIButton> ButtonConfirm, ButtonClose;
};
