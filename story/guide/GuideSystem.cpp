/*
 * Decides whether a guidebook may be shown, hands it to GuidePop and keeps the progress in the
 * stored settings. A soft close marks an ordinary lesson as read and opens the next book of the
 * chain; a hard close and BreakOff do neither. The guide canvas must be set before a book is
 * opened, or the request is dropped.
 */
#include "story/guide/GuideSystem.h"

#include "engine/core/Text.h"
#include "framework/content/ZVAddressable.h"
#include "story/guide/GuidePop.h"

void GuideSystem::Initialize() {
    if (auto canvas = GameApplication::Instance()->GuideCanvas()) SetGuideCanvas(canvas);
    GameApplication::Instance()->OnSessionEnd.Add(this, &GuideSystem::EndSession);
}

void GuideSystem::SetGuideCanvas(Ref<UICanvas> canvas) {
    _guideCanvas = std::move(canvas);
    _guidePop = _guideCanvas->Holder().GetInChildren<GuidePop>();
    _guidePop->SetActive(false);
}

// ---------------------------------------------------------------- opening

// Read once, a lesson isn't asked for again; the first ones follow from how far the player is.
std::string GuideSystem::ReadKey(const GuidebookAsset& guidebook) {
    return Format("{0}_{1}", User().Id, guidebook.Name);
}

Task<> GuideSystem::OpenGuidebook(std::string key) {
    auto guidebook = co_await ZVAddressable::LoadAssetAsync<GuidebookAsset>(key);
    if (!guidebook) throw KeyNotFoundException("找不到導引: " + key);
    // Checked after the load, because the service may have ended meanwhile; for the same reason
    // the next line looks for a book opened in between.
    if (!Alive() || StoredSettings::Has(ReadKey(*guidebook))) co_return;
    if (HasGuidebook()) co_return ZVDebugMsg::CustomLogWarn("目前正在進行其他導引");
    OpenGuidebook(guidebook);
}

void GuideSystem::OpenGuidebook(const Guidebook& guidebook) {
    // During the training only training books are let in, so the flag must be cleared before an
    // ordinary one can follow.
    if (IsBeginnerTrain && !guidebook->IsBeginnerTrain)
        return ZVDebugMsg::CustomLogError("於新手教學中開啟非新手教學導引");
    if (SkipBeginnerTrain() && guidebook->IsBeginnerTrain) return ZVDebugMsg::CustomDebugLog("略過新手教學");
    if (!_guidePop) return;
    ZVDebugMsg::CustomDebugLog("開啟導引: " + guidebook->Name);
    _currentGuidebook = guidebook;
    IsBeginnerTrain = guidebook->IsBeginnerTrain;
    SetGuidebookPrefs(guidebook->SaveKey);
    _guidePop->SetActive(true);
    _guidePop->OpenGuidebook(guidebook);
}

void GuidebookAsset::OpenGuidebook() const {
    auto guide = System<GuideSystem>();
    // Opens the book even if it was read before. The hard close keeps the current one from being
    // marked as read or opening its successor.
    if (guide->HasGuidebook()) guide->CloseGuidebook(true);
    // A stored wish to skip the training would make the service turn this book away.
    if (IsBeginnerTrain) guide->SetSkipBeginnerTrain(false);
    guide->IsBeginnerTrain = false;  // the first lessons would bar all others
    guide->OpenGuidebook(std::make_shared<GuidebookAsset>(*this));
}

// ---------------------------------------------------------------- closing

void GuideSystem::CloseGuidebook(bool hardClose) {
    if (!HasGuidebook()) return ZVDebugMsg::CustomLogWarn("目前沒有正在進行的導引");
    // Cleared before anything else runs, so that listeners and the next book find no guide in
    // progress; the local handle keeps the book for the lines below.
    auto guidebook = std::exchange(_currentGuidebook, nullptr);
    if (_guidePop) _guidePop->SetActive(false);
    SetGuidebookPrefs({});
    if (hardClose) return;
    if (!guidebook->IsBeginnerTrain) StoredSettings::Set(ReadKey(*guidebook), 1);
    // Comes before the next book is opened, because it ends the training mode that would bar an
    // ordinary one.
    if (guidebook->EndBeginnerTrain) ReportEndOfTraining();
    Tell(AfterGuidebook, guidebook->Name);
    if (!guidebook->NextGuidebook.empty())
        OpenGuidebook(Content::Get<GuidebookAsset>(guidebook->NextGuidebook));
}

void GuideSystem::BreakOff() {
    // The lesson isn't marked as read, so it can come again.
    _currentGuidebook = nullptr;
    IsBeginnerTrain = false;
    _guidePop->SetActive(false);
}

void GuideSystem::ReportEndOfTraining() {
    constexpr int kNewTrainProgress = 90543, kFinalStep = 14;
    // Cleared at once, without waiting for the answer; the lasting marks below are set only when
    // the server reports no error.
    IsBeginnerTrain = false;
    _taskPacket.SendTaskResponse(
        kNewTrainProgress, kFinalStep, 1, [self = Ref<GuideSystem>(this)](int errorCode, const auto&) {
            if (errorCode != 0) return ZVDebugMsg::CustomLogError(Format("任務回傳錯誤: {0}", errorCode));
            // The answer may arrive after the service is gone.
            if (!self) return;
            self->SetSkipBeginnerTrain(true);
            self->BeginnerTrainCompleted = true;
        });
}

// ---------------------------------------------------------------- what is stored

void GuideSystem::SetGuidebookPrefs(const std::string& key) {
    // A key of nothing but blanks counts as none and removes the entry.
    if (Trim(key).empty())
        StoredSettings::Delete(Key("Guidebook_"));
    else
        StoredSettings::Set(Key("Guidebook_"), key);
}

void GuideSystem::SetSkipBeginnerTrain(bool skip) {
    // Off is stored as a missing entry, and OnSkipBeginnerTrain isn't called for it.
    if (!skip) return StoredSettings::Delete(Key("SkipBeginnerTrain_"));
    StoredSettings::Set(Key("SkipBeginnerTrain_"), 1);
    IsBeginnerTrain = false;
    OnSkipBeginnerTrain();
}
