/*
 * Shows a storybook one page at a time and lets a caller await its end. Read opens the page and
 * hands it the book; from there a tap goes through TryNextStoryPage, which starts the next
 * transition, completes the running one or fades the book out. TransitionPage and SkipTransition
 * must leave the same picture behind, so a change to one belongs in the other. _next runs one
 * ahead of the page that is visible or appearing.
 */
#include "story/pages/ProloguePage.h"

#include "framework/ui/UIManager.h"
#include "shell/GameApplication.h"
#include "shell/InLanguage.h"

static constexpr float backgroundFadeTime = 1, characterFadeTime = 0.5f, contentFadeTime = 0.5f;

Task<> ProloguePage::Read(std::string key) {
    TaskCompletionSource<> closed;
    auto book = Content::Get<StorybookSO>(key);
    // The listener is added before the book is handed over, because an empty book closes the page
    // inside ReceiveMessage already.
    co_await UIManager::Instance()->OpenPageAsync<ProloguePage>([=](ProloguePage& page) {
        page.OnStoryBookClosed.Add([closed] { closed.SetResult(); });
        page.ReceiveMessage({book});
    });
    co_await closed.GetTask();
}

void ProloguePage::ReceiveMessage(const ValueList& parameters) {
    if (auto* book = parameters.at(0).Try<std::shared_ptr<StorybookSO>>()) OpenStoryBook(*book);
}

std::vector<Ref<UIGraphic>> ProloguePage::Caption() const { return {contentImage, contentText, nextImage}; }

std::vector<Ref<UIGraphic>> ProloguePage::Graphics() const {
    std::vector<Ref<UIGraphic>> all = Caption();
    all.insert(all.end(), {tempBackgroundImage, backgroundImage, characterImage});
    return all;
}

// Nothing shows before the book has come.
void ProloguePage::Initialize() {
    for (auto& graphic : Graphics()) graphic->CrossFadeAlpha(0, 0, false);
}

void ProloguePage::OpenStoryBook(std::shared_ptr<StorybookSO> book) {
    // The running transition holds a reference into the old book, so it has to stop before
    // storybook is replaced.
    StopAllRoutines();
    _isTurning = false;
    for (auto& graphic : Graphics()) graphic->CrossFadeAlpha(0, 0, false);
    storybook = std::move(book);
    _next = 0;
    if (storybook->pages.empty())
        Close();
    else
        TryNextStoryPage();
}

void ProloguePage::TryNextStoryPage() {
    // While the closing fade runs there is no book any more, so a further tap closes at once.
    if (!storybook) return Close();
    if (_isTurning) return SkipTransition();
    if (_next < storybook->pages.size())
        StartRoutine(TransitionPage(storybook->pages[_next++]));
    else
        StartRoutine(CloseStoryBook());
}

void ProloguePage::ShowCharacter(const Page& page) {
    characterImage->SetActive(page.character != nullptr);
    characterImage->SetSprite(page.character);
    if (page.character) characterImage->SetNativeSize();
    characterImage->Rectangle().SetAnchoredPosition(page.position);
    characterImage->Holder().scale = {page.scale, page.scale, 1};
}

Routine ProloguePage::TransitionPage(const Page& page) {
    _isTurning = true;
    co_await NextFrame();
    tempBackgroundImage->SetSprite(page.background);
    tempBackgroundImage->CrossFadeAlpha(1, backgroundFadeTime, false);
    co_await WaitSeconds(backgroundFadeTime);
    // The same picture goes beneath the finished fade, and a frame later the upper image can
    // vanish unseen, free for the next page.
    backgroundImage->SetSprite(page.background);
    backgroundImage->CrossFadeAlpha(1, 0, false);
    characterImage->CrossFadeAlpha(0, 0, false);
    for (auto& old : Caption()) old->CrossFadeAlpha(0, 0, false);
    co_await NextFrame();
    tempBackgroundImage->CrossFadeAlpha(0, 0, false);

    ShowCharacter(page);
    characterImage->CrossFadeAlpha(1, characterFadeTime, false);
    co_await WaitSeconds(characterFadeTime);
    contentText->SetText(GetLanguageText(page));
    for (auto& part : Caption()) part->CrossFadeAlpha(1, contentFadeTime, false);
    co_await WaitSeconds(contentFadeTime);
    _isTurning = false;
}

void ProloguePage::SkipTransition() {
    StopAllRoutines();
    _isTurning = false;
    // _next was raised when the transition began: while the second page appears it is 2, and the
    // page to complete is at 1.
    const Page& page = storybook->pages.at(_next - 1);
    backgroundImage->SetSprite(page.background);
    ShowCharacter(page);
    contentText->SetText(GetLanguageText(page));
    for (auto& graphic : Graphics())
        graphic->CrossFadeAlpha(graphic == tempBackgroundImage ? 0 : 1, 0, false);
}

// ---------------------------------------------------------------- closing

Routine ProloguePage::CloseStoryBook() {
    storybook = nullptr;
    backgroundImage->CrossFadeAlpha(0, backgroundFadeTime, false);
    characterImage->CrossFadeAlpha(0, characterFadeTime, false);
    for (auto& part : Caption()) part->CrossFadeAlpha(0, contentFadeTime, false);
    // The background takes longest, 1 second against 0.5 for the rest, so waiting for it covers
    // all the fades.
    co_await WaitSeconds(backgroundFadeTime);
    Close();
}

void ProloguePage::Close() {
    TellClosed();
    GameApplication::Instance()->TriggerLoadSafeMask();
    UIManager::Instance()->CloseUI(*this, true);
}

// Whoever waits for the end of the book goes on, also when its page went with its scene.
void ProloguePage::OnDestroy() {
    TellClosed();
    Super::OnDestroy();
}

void ProloguePage::TellClosed() {
    // The flag is set before the event goes out, so closing and then destroying the page tells the
    // listeners once.
    if (!std::exchange(_isTold, true)) OnStoryBookClosed();
}

std::string ProloguePage::GetLanguageText(const Page& page) {
    return InLanguage(page.traditionalChinese, page.english, page.japanese);
}

COMPONENTS(ProloguePage)
