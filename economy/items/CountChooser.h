// How many of something, from 1 to what there is.
//
//     Slot_CountChooser _packs          # in a screen file
//     _packs->Begin(stack->Quantity);
#pragma once

#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"

// The four buttons and Begin all go through Choose, so the count, its text and the state of the
// buttons can't disagree.
class CountChooser : public Component {
    PANEL(CountChooser, Component, field(_textCount), field(_fewer), field(_more), action(Min),
          action(Reduce), action(Add), action(Max))

public:
    // From 1 again.
    void Begin(int most) { _most = most, Choose(1); }
    int Count() const { return _count; }

    void Min() { Choose(1); }
    void Reduce() { Choose(_count - 1); }
    void Add() { Choose(_count + 1); }
    void Max() { Choose(_most); }

private:
    void Choose(int count) {
        // The lower bound is applied last and wins: with _most 0 the count is still 1. With _most
        // 5, Add at 5 asks for 6 and gets 5.
        _count = std::max(1, std::min(count, _most));
        _textCount->SetText(std::to_string(_count));
        // With _most 1 both groups are disabled.
        for (auto& button : _fewer) button->SetInteractable(_count > 1);
        for (auto& button : _more) button->SetInteractable(_count < _most);
    }

    Ref<UIText> _textCount;
    std::vector<Ref<UIButton>> _fewer, _more;
    int _count = 1, _most = 1;
};
