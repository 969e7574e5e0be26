/*
 * Plays one line of story dialogue over the whole screen and fades out when it is closed. The
 * message brings the rows, InitializeDramaTalk picks one, and a routine uncovers its text frame by
 * frame, then fades in the speaker and lets the player tap. Rows that can't be played lead
 * straight to OnClose.
 */
#include "story/pages/DramaTalkUIPage.h"

#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"
#include "framework/ui/UIManager.h"
#include "shell/GameApplication.h"
#include "shell/Pictures.h"

static constexpr float kFade = 1;  // second

void DramaTalkUIPage::ReceiveMessage(const ValueList& parameters) {
    auto* tag = parameters.at(0).Try<std::string>();
    if (!tag || *tag != "StageDialogueData") return;
    // Hidden until the routine has finished, so that nobody taps on before the text is all there.
    _buttonScreen->SetActive(false);
    _textClick->SetActive(false);
    InitializeDramaTalk(parameters.at(1).As<std::vector<Row>>());
}

Task<> DramaTalkUIPage::InitializeDramaTalk(std::vector<Row> rows) {
    // Only the row with the lowest OrderBy is played. Without rows this is the end iterator, which
    // the next line checks before it reads the row.
    auto first = std::ranges::min_element(rows, {}, &Row::OrderBy);
    bool known = first != rows.end() && first->TriggerType == int(StageDramaTriggerType::BigIsland);
    if (known) {
        StartRoutine(PlayAnimDialogueBigIsland(*first));
        co_return;
    }
    ZVDebugMsg::CustomLogWarn(rows.empty() ? "無劇情關閉頁面" : "填寫錯誤 TriggerType");
    co_await OnClose();
}

// The longer the text may be, the longer it is written.
Routine DramaTalkUIPage::PlayAnimDialogueBigIsland(Row row) {
    constexpr float kStart = -0.45f, kEnd = 0.4f, kTallest = 1000;
    ShowPicture(_imageStoryBG, Format("{0}_StoryBG", row.DialogueBGId));
    bool hasSpeaker = row.DialogueIllustrationId != "0";
    _imageIllustration->SetActive(hasSpeaker);
    if (hasSpeaker) ShowPicture(_imageIllustration, row.DialogueIllustrationId);
    // Takes no time: the speaker starts out invisible, to be faded in after the text.
    _imageIllustration->CrossFadeAlpha(0, 0, true);
    GameApplication::Instance()->SwitchMainMusic(row.SoundEffectId, true);
    _textContent->SetText(DataText("DIALOGUE_", row.DialogueTextId));

    // A text 500 high ends at 0.2, so the value covers 0.65 instead of the full 0.85 and needs
    // fewer frames. From a height of 1000 on, the end stays at 0.4.
    float end = std::min(kEnd, _rectText->RectSize().y / kTallest * kEnd);
    for (float value = kStart; value < end; co_await EndOfFrame()) {
        // _maskSpeed is added once a frame and must be above zero, or the loop never ends.
        value += _maskSpeed;
        _textContent->SetShown((value - kStart) / (end - kStart));
    }
    // The last step seldom lands exactly on the end, so the full text is set here.
    _textContent->SetShown(1);
    _imageIllustration->CrossFadeAlpha(1, kFade, true);
    co_await WaitSeconds(kFade);
    _buttonScreen->SetActive(true);
    _textClick->SetActive(true);
}

Task<> DramaTalkUIPage::OnClose() {
    constexpr int kBefore = 100;  // ms
    // Later calls return here, so the end is told only once however often the player taps.
    if (std::exchange(_isClosing, true)) co_return;
    OnDramaTalkEnd();
    co_await Delay(kBefore);
    // The page may be gone after a wait, so this is asked again before its widgets are touched.
    if (!Alive()) co_return;
    for (auto& graphic : _graphics) graphic->CrossFadeAlpha(0, kFade, true);
    _buttonScreen->SetInteractable(false);
    // As long as the fade, 1000 ms, so that the page closes once it can't be seen.
    co_await Delay(int(kFade * 1000));
    if (Alive()) UIManager::Instance()->CloseUI(*this, true);
}

COMPONENTS(DramaTalkUIPage)
