// The page between two scenes: it loads the next one, shows a tip that suits the player's progress, and hands
// over when that scene's launcher is ready, by itself or at a touch.
#pragma once

#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "framework/ui/UIBase.h"

// The first object of a scene, which the loading page waits for. Whatever fails here leaves the player a way
// on.
class SceneLauncher : public ZVBehaviour {
    PANEL(SceneLauncher, ZVBehaviour)

public:
    // The launcher of the scene that is being entered; none before it exists.
    static Ref<SceneLauncher> Instance() { return _instance; }
    bool IsEnd() const { return loaded; }
    Task<> CreateMainPage();

protected:
    void OnCreate() override;
    // Sets the scene up and lets the loading page know.
    void Launch();
    virtual Task<> SetUp() = 0;
    virtual Task<> OpenMainPage() = 0;

private:
    Task<> GetReady();
    bool loaded = false;
    inline static Ref<SceneLauncher> _instance;
};

// Tips for a range of the player's stages.
struct LoadingImage {
    int MinStage = 0, MaxStage = 0;
    std::vector<Ref<SceneObject>> SlotLoadings;
    RECORD(LoadingImage, field(MinStage), field(MaxStage), field(SlotLoadings))
};

// A picture that says something about the game, drawn by lot from "1_Pic_Loading" on.
class Slot_LoadingPage : public Component {
    PANEL(Slot_LoadingPage, Component, field(Helper), field(HelperCount))

protected:
    void OnCreate() override;

private:
    Ref<UIImage> Helper;
    int HelperCount = 0;
};

class LoaingMainPage : public UIPageBase {
    PANEL(LoaingMainPage, UIPageBase, field(_loadingText), field(_touchText), field(_background), field(_bar),
          field(_loadingImages), field(_slotArea), field(loadingSpeed), field(_offsetX), field(_offsetY),
          field(_Delay), action(Continue))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    void OnUpdate() override;

private:
    Task<> SwitchScene();
    void ShowTip();
    Routine HandOver();
    void Continue();
    void ShowState();
    bool Ready() const;

    Ref<UIText> _loadingText, _touchText;
    Ref<UIRawImage> _background;
    Ref<UIImage> _bar;
    std::vector<LoadingImage> _loadingImages;
    Ref<SceneObject> _slotArea;
    float loadingSpeed = 6, _offsetX = 0.0005f, _offsetY = 0.0005f, _Delay = 1;
    Ref<SceneLauncher> _left;  // that of the scene before
    bool _opened = false, _waits = false;
};
