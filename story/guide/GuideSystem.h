// The tutorial: guidebooks (GuidebookAsset.h), whose pages the overlay (GuidePop.h) lays over the living
// screens. At most one is open. The first lessons lead a new player from one to the next, until they end or
// the player has had enough of them.
#pragma once

#include "engine/platform/StoredSettings.h"
#include "engine/ui/UICanvas.h"
#include "net/packets/TaskPacket.h"
#include "shell/FeatureSystem.h"
#include "story/guide/GuidebookAsset.h"

class GuidePop;

class GuideSystem : public FeatureSystem {
public:
    // A canvas above all panels, with the overlay in it.
    void SetGuideCanvas(Ref<UICanvas> canvas);
    Ref<UICanvas> GuideCanvas() const { return _guideCanvas; }

    // By its key. Nothing happens while another one is open, when the player has read it or skips such ones,
    // or when it is none of the first lessons and those go on. Fails when there is no such guidebook.
    Task<> OpenGuidebook(std::string key);
    bool HasGuidebook() const { return _currentGuidebook != nullptr; }
    // The lesson has been read, and its successor opens; or, `hardClose`, it just goes, and is not resumed.
    void CloseGuidebook(bool hardClose);
    // What it needs isn't there: it goes, and may be resumed the next time.
    void BreakOff();

    // The first lessons are under way, and the player is led through them.
    bool IsBeginnerTrain = false;
    // The first lessons have been read to their end since the player logged in.
    bool BeginnerTrainCompleted = false;
    // With which guidebook to go on after the last one was left half read, or empty.
    std::string GuidebookPrefs() const { return StoredSettings::GetString(Key("Guidebook_")); }
    void SetGuidebookPrefs(const std::string& key);
    // The first lessons are over, because the player has read or skipped them.
    bool SkipBeginnerTrain() const { return StoredSettings::Has(Key("SkipBeginnerTrain_")); }
    void SetSkipBeginnerTrain(bool skip);
    Event<> OnSkipBeginnerTrain;

    // ---- What pages wait for. Each callback is called once, by the screen that tells the end of its
    // animation.
    Event<> AfterMainPageUnlockAnimations, AfterBattleListPageUnlockAnimations, AfterMonsterCanTransfer,
        AfterMonsterTrasferAnimations, AfterCachaponAnimations, AfterEquipUpgradeAnimations;
    Event<std::string> AfterGuidebook;  // with the name of the one that has been read
    void OnMainPageUnlockAnimationsStarted() { _mainPageUnlocks = true; }
    void OnMainPageUnlockAnimationsFinished() {
        _mainPageUnlocks = false;
        Tell(AfterMainPageUnlockAnimations);
    }
    // They may be over before the page that waits for them is there.
    bool MainPageUnlocks() const { return _mainPageUnlocks; }
    void OnBattleListPageUnlockAnimationsFinished() { Tell(AfterBattleListPageUnlockAnimations); }
    void OnMonsterCanTransfer() { Tell(AfterMonsterCanTransfer); }
    void OnMonsterTrasferAnimationsFinished() { Tell(AfterMonsterTrasferAnimations); }
    void OnCachaponAnimationsFinished() { Tell(AfterCachaponAnimations); }
    void OnAfterEquipUpgradeAnimationsFinished() { Tell(AfterEquipUpgradeAnimations); }

protected:
    void Initialize() override;

private:
    friend struct GuidebookAsset;
    using Guidebook = std::shared_ptr<const GuidebookAsset>;
    static std::string Key(std::string_view setting) {
        return std::string(setting) + std::to_string(User().Id);
    }
    static std::string ReadKey(const GuidebookAsset& guidebook);
    template <class... Args>
    static void Tell(Event<Args...>& callbacks, const Args&... args) {
        std::exchange(callbacks, {}).Raise(args...);
    }
    void OpenGuidebook(const Guidebook& guidebook);
    void ReportEndOfTraining();
    void EndSession() {
        if (HasGuidebook()) BreakOff();  // so that home opens it again
    }

    Ref<UICanvas> _guideCanvas;
    Ref<GuidePop> _guidePop;
    Guidebook _currentGuidebook;
    bool _mainPageUnlocks = false;
    TaskPacket _taskPacket;
};
