// The overlay that shows a guidebook's pages: it darkens the screen, tells what there is to know, and passes
// the player's taps through a hole on to one control of the screen below. Everything else is out of reach,
// but for popups that come in between: those are answered first.
//
// It lies in the guide canvas, which the application has from its start. The guide service shows and hides
// it.
#pragma once

#include "engine/ui/UIText.h"
#include "framework/ui/UIBase.h"
#include "framework/ui/ZVButton.h"
#include "monsters/MonsterSystem.h"
#include "story/guide/GuidebookAsset.h"

class GuidePop : public UIPopBase {
    PANEL(GuidePop, UIPopBase, field(_whole), field(_background), field(_backgroundButtonImage),
          field(_alphaSpeed), field(_unmaskImage), field(_maskImage), field(_targetButton), field(_pointer),
          field(_skipButton), field(_guidePageGroup), field(_nextButton), field(_nextButtonImage),
          field(_nextAudioClip), field(_closeAudioClip), field(_nextSprite), field(_closeSprite),
          field(_guideImage), field(_contents), field(_contentTexts), field(_contentImages),
          field(_thumbnail), action(OnNext), action(OnClose), action(OnBlock))

public:
    void OpenGuidebook(std::shared_ptr<const GuidebookAsset> guidebook);

protected:
    void Close() override {}
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    using Page = GuidePageAsset;
    void OnNext();
    void OnClose();
    void OnBlock();

    Routine TurnPage(bool afterUILoad);
    bool IsAlreadyThere() const;
    Routine WaitForAnimations(const Page& page);
    Routine WaitForDeed(Ref<UISelectable> deed, Event<>& done);
    Routine WaitForHome();
    void HidePage();
    void ShowPage(const Page& page);
    void ShowParts(const Page& page);
    void ShowNextButton(const Page& page);
    void PlacePage();

    Ref<SceneObject> FindTarget(const Page& page) const;
    void PointAt(SceneObject& target);
    void PointNowhere();
    void FollowTarget();

    void WaitForGrowth();
    void OnMonsterLevelUp(const MonsterSystem::Monster& monster);
    void EndGrowth();

    bool IsInterrupted() const;

    Ref<UICanvasGroup> _whole;
    Ref<UIGraphic> _background, _backgroundButtonImage, _maskImage;
    float _alphaSpeed = 0.5f;   // seconds of a fade
    Ref<UIImage> _unmaskImage;  // the hole
    Ref<KivoZVButton> _targetButton, _nextButton;
    Ref<SceneObject> _pointer, _skipButton, _guidePageGroup, _guideImage, _thumbnail;
    Ref<UIImage> _nextButtonImage;
    std::shared_ptr<AudioClip> _nextAudioClip, _closeAudioClip;
    std::shared_ptr<Sprite> _nextSprite, _closeSprite;
    std::vector<Ref<SceneObject>> _contents;  // places for a page's parts, each with a text and an image
    std::vector<Ref<UIText>> _contentTexts;
    std::vector<Ref<UIImage>> _contentImages;

    std::shared_ptr<const GuidebookAsset> _guidebook;
    size_t _nextPage = 0;
    bool _waitUILoad = false;          // the next tap opens a screen, and the page after it belongs there
    bool _waitMonsterLevelUp = false;  // nobody goes on
    bool _declined = false;            // what the page waited for won't come
    float _fromTop = 0;                // where the page stands without a target; 0: in the middle
    // Real seconds for which the player has waited behind the blocker; below 0: doesn't wait.
    float _locked = 0;
    Ref<UISelectable> _control;
    Ref<UIRect> _targetTransform, _targetImageTransform;
    std::vector<Ref<UIBase>> _known;  // panels that may lie on top while the page is there
};
