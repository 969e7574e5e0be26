// The tutorial: guidebooks, whose pages lie over the living screens and point at one control after another.
#pragma once

#include "engine/platform/StoredSettings.h"
#include "engine/ui/UICanvas.h"
#include "shell/FeatureSystem.h"

class GuideSystem : public FeatureSystem {
public:
    // A canvas above all others, shown while a guidebook is open.
    void SetGuideCanvas(Ref<UICanvas> canvas) {
        _guideCanvas = std::move(canvas);
        _guideCanvas->SetActive(false);
    }
    Ref<UICanvas> GuideCanvas() const { return _guideCanvas; }

    bool HasGuidebook() const { return _guideCanvas && _guideCanvas->IsActive(); }
    void CloseGuidebook() {
        if (_guideCanvas) _guideCanvas->SetActive(false);
    }

    // False when the program has no such lessons.
    bool OpenGuidebook(const std::string& key);
    // Where the player left off, or empty.
    std::string GuidebookPrefs() const { return StoredSettings::GetString(Key("Guidebook_")); }
    // The player has had enough of lessons.
    bool SkipBeginnerTrain() const { return StoredSettings::Has(Key("SkipBeginnerTrain_")); }

    // A page that waits until the home page has celebrated what is new. Called once.
    Event<> AfterMainPageUnlockAnimations;
    void OnMainPageUnlockAnimationsFinished() { std::exchange(AfterMainPageUnlockAnimations, {}).Raise(); }

    // The first lessons are under way, and the player is led through them.
    bool IsBeginnerTrain = false;
    Event<> OnSkipBeginnerTrain;

protected:
    void Initialize() override;

private:
    static std::string Key(std::string_view setting) {
        return std::string(setting) + std::to_string(User().Id);
    }

    Ref<UICanvas> _guideCanvas;
};
