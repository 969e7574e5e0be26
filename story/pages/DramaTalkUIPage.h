// What is said between two big islands: a scene, who speaks, and a text that writes itself. The map opens it
// after a victory and goes on when the talk ends.
#pragma once

#include "data/tables/Stages.h"
#include "engine/ui/UISelectable.h"
#include "framework/Names.h"
#include "framework/ui/UIBase.h"
#include "story/pages/WrittenText.h"

class DramaTalkUIPage : public UIPageBase {
    PANEL(DramaTalkUIPage, UIPageBase, field(_maskSpeed), field(_graphics), field(_buttonScreen),
          field(_imageStoryBG), field(_imageIllustration), field(_rectText), field(_textContent),
          field(_textClick), action(OnClose))

public:
    // ["StageDialogueData", the rows]; the first by their order is shown.
    void ReceiveMessage(const ValueList& parameters) override;

    Event<> OnDramaTalkEnd;  // also when there was nothing to show

private:
    using Row = StageDialogueDataModel;
    Task<> InitializeDramaTalk(std::vector<Row> rows);
    Routine PlayAnimDialogueBigIsland(Row row);
    Task<> OnClose();

    float _maskSpeed = 0.005f;              // how much of the text's range is written in each frame
    std::vector<Ref<UIGraphic>> _graphics;  // fade when the talk ends
    Ref<UIButton> _buttonScreen;
    Ref<UIImage> _imageStoryBG, _imageIllustration;
    Ref<UIRect> _rectText;
    Ref<WrittenText> _textContent;
    Ref<UIText> _textClick;
    bool _isClosing = false;
};
