// A picture book, page by page. A tap completes a page that is still appearing, or turns it; behind the last
// one the book closes.
//
//     co_await ProloguePage::Read("Prologue");
#pragma once

#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "framework/ui/UIBase.h"
#include "story/pages/StorybookSO.h"

class ProloguePage : public UIPageBase {
    PANEL(ProloguePage, UIPageBase, field(tempBackgroundImage), field(backgroundImage), field(characterImage),
          field(contentImage), field(contentText), field(nextImage), field(nextButton),
          action(TryNextStoryPage))

public:
    // Done when the book has been closed, whichever way.
    static Task<> Read(std::string key);

    // [the book, a std::shared_ptr<StorybookSO>]
    void ReceiveMessage(const ValueList& parameters) override;

    Event<> OnStoryBookClosed;  // told once

protected:
    void Initialize() override;
    void OnDestroy() override;

private:
    using Page = StorybookPageSO;
    void OpenStoryBook(std::shared_ptr<StorybookSO> book);
    void TryNextStoryPage();
    void SkipTransition();
    Routine TransitionPage(const Page& page);
    Routine CloseStoryBook();
    void Close();
    void TellClosed();
    void ShowCharacter(const Page& page);
    static std::string GetLanguageText(const Page& page);
    std::vector<Ref<UIGraphic>> Caption() const;
    std::vector<Ref<UIGraphic>> Graphics() const;

    Ref<UIImage> tempBackgroundImage;  // what comes, over what goes
    Ref<UIImage> backgroundImage, characterImage, contentImage;
    Ref<UIText> contentText;
    Ref<UIImage> nextImage;  // tells that a tap turns the page
    Ref<UIButton> nextButton;

    std::shared_ptr<StorybookSO> storybook;  // none once it closes
    size_t _next = 0;                        // page
    bool _isTurning = false, _isTold = false;
};
