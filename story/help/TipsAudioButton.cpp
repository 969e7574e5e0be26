/*
 * Passes left clicks on at once, or holds the action back until the instruction has been read.
 */
#include "story/help/TipsAudioButton.h"

#include "story/help/SystemInstructionPop.h"

void TipsAudioButton::OnPointerClick(PointerEvent& event) {
    if (event.button != PointerButton::Left) return;
    if (!_onClickDelay) Super::OnPointerClick(event);
    if (_sysInstruction.empty()) return;
    Action0 read;
    if (_onClickDelay)
        read = [self = Ref<TipsAudioButton>(this)] {
            // The button may have been destroyed or switched off while the instruction was open.
            if (self && self->Usable()) self->onClick();
        };
    SystemInstructionPop::ShowBefore(_sysInstruction, read);
}

COMPONENTS(TipsAudioButton)
