// The page of the first scene that downloads with a progress bar, shows tips meanwhile, offers to try again,
// and then lets start-up go on: ["DownloadDependencies", continuation].
#pragma once

#include "shell/MessagePops.h"

// A tip: texts by their numbers.
class Slot_Loading : public Component {
    PANEL(Slot_Loading, Component)
};

class LoadingUIPage : public UIPageBase {
    PANEL(LoadingUIPage, UIPageBase, field(_bar), field(_progressText), field(_slots), field(_slotArea))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void ZVEnable() override { StartRoutine(ShowTips()); }
    void OnStart() override { StartRoutine(ShowTips()); }
    void OnUpdate() override;

private:
    Task<> Download(Action0 continuation);
    Routine ShowTips();

    Ref<UIImage> _bar;
    Ref<UIText> _progressText;
    std::vector<Ref<Slot_Loading>> _slots;
    Ref<SceneObject> _slotArea;
};
