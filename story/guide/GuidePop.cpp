/*
 * Plays a guidebook as a chain of routines: TurnPage picks a page, waits for what must end first,
 * looks for the target and shows the page, and OnNext starts it again for the page after.
 * _nextPage is already one past the page on show, so going back one page means taking off 2.
 * OnNext and TurnBackToRefine stop the running routines first, or two turns would move _nextPage
 * at once. Alongside, OnLateUpdate keeps the hole on its target and gives up when a hidden page
 * has waited too long.
 */
#include "story/guide/GuidePop.h"

#include "economy/ItemSystem.h"
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/ui/UIScreen.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/UIManager.h"
#include "net/KivoClientSocketController.h"
#include "shell/Services.h"
#include "story/guide/GuideSystem.h"

// ---------------------------------------------------------------- turning

void GuidePop::OpenGuidebook(std::shared_ptr<const GuidebookAsset> guidebook) {
    _guidebook = std::move(guidebook);
    _nextPage = 0;
    // Without a duration both veils are clear at once, so the first page fades in from nothing.
    for (auto& veil : {_background, _maskImage}) veil->CrossFadeAlpha(0, 0, true);
    StartRoutine(TurnPage(false));
}

// Whatever the book still waited for ends with it.
void GuidePop::OnDisable() {
    EndGrowth();
    // The same overlay serves the next book: a _declined left over would make TurnPage's loop run
    // once more and skip a page.
    _waitUILoad = _declined = false;
    PointNowhere();
    Super::OnDisable();
}

void GuidePop::OnNext() {
    // While a level-up is awaited, a tap still reaches the control but doesn't turn the page.
    // OnMonsterLevelUp lifts this before it calls here.
    if (_waitMonsterLevelUp) return;
    StopAllRoutines();
    StartRoutine(TurnPage(std::exchange(_waitUILoad, false)));
}

void GuidePop::TurnBackToRefine() {
    // Acts only while the page on show is one that waits for the upgrade. With page 4 on show
    // _nextPage is 5 and becomes 3, so page 3 comes again. Below 2 there is no page before, and
    // the unsigned index would wrap.
    if (_nextPage < 2 || !_guidebook->GuidePages[_nextPage - 1].WaitEquipUpgradeAnimations) return;
    StopAllRoutines();
    _nextPage -= 2;
    StartRoutine(TurnPage(false));
}

// What an event tells the next time.
template <class... Args>
static RoutineWait Told(Event<Args...>& event) {
    // The flag is shared because the listener can outlive a routine that is stopped while it
    // waits. Only what fires after this call counts.
    auto told = std::make_shared<bool>(false);
    event.Add([told](const Args&...) { *told = true; });
    return WaitUntil([told] { return *told; });
}

Routine GuidePop::TurnPage(bool afterUILoad) {
    // Panels that are open now don't count as interruptions. It is taken again after a load, so
    // that the new screen belongs to them too.
    _known = UIManager::Instance()->Stack();
    if (afterUILoad) {
        HidePage();
        co_await Told(UIManager::Instance()->AfterUILoadCompleted);
        _known = UIManager::Instance()->Stack();
    }
    while (IsAlreadyThere()) ++_nextPage;
    // Running out of pages is the regular end: the soft close does the bookkeeping and opens the
    // book that follows, if there is one.
    if (_nextPage == _guidebook->GuidePages.size()) co_return System<GuideSystem>()->CloseGuidebook(false);
    // Keeps the pages alive across the waits below, since the references to them must hold even if
    // _guidebook is replaced.
    auto guidebook = _guidebook;
    // Runs again only after a refusal, when WaitForDeed has set _nextPage back to the page before.
    do {
        const Page& next = guidebook->GuidePages[_nextPage++];
        co_await WaitForAnimations(next);
    } while (std::exchange(_declined, false));
    const Page& page = guidebook->GuidePages[_nextPage - 1];
    _waitUILoad = page.WaitTargetOnClick && page.WaitUILoad;
    if (page.WaitTargetOnClick) {
        // Lists are filled by late answers, and popups find their place in the frame after the first.
        if (!FindTarget(page)) HidePage();
        while (!FindTarget(page)) co_await NextFrame();
        PointAt(*FindTarget(page));
    } else {
        PointNowhere();
    }
    ShowPage(page);
    // Has to follow PointAt, since WaitForGrowth asks the control found there whether it can be
    // used.
    if (page.WaitMonsterLevelUp) WaitForGrowth();
}

// The next page points the way to a screen that is open, because the lesson before ended there.
bool GuidePop::IsAlreadyThere() const {
    const auto& pages = _guidebook->GuidePages;
    // The last page is never skipped: there is no page after it to judge by.
    if (_nextPage + 1 >= pages.size() || !pages[_nextPage].WaitUILoad) return false;
    const Page& there = pages[_nextPage + 1];
    // If both pages point into the same panel, its being open doesn't show that the step is done.
    if (!there.WaitTargetOnClick || there.TargetUI == pages[_nextPage].TargetUI) return false;
    auto screen = UIManager::Instance()->GetSceneUI(there.TargetUI);
    // The panel must lie in the stack; that it exists isn't enough. If page 2 leads to a screen
    // and page 3 points into it while it is open, page 2 is skipped.
    return screen && std::ranges::count(UIManager::Instance()->Stack(), screen) > 0;
}

Routine GuidePop::WaitForAnimations(const Page& page) {
    constexpr int kRefining = 5104;  // what the first refinement costs
    if (page.WaitUnlockAnimations) co_await WaitForHome();
    auto guide = System<GuideSystem>();
    Event<>* event = nullptr;
    if (page.WaitUnlockAnimations && page.WaitUnlockPage == Page::UnlockPage::Page_BattleList)
        event = &guide->AfterBattleListPageUnlockAnimations;
    else if (page.WaitUnlockAnimations)
        event = guide->MainPageUnlocks() ? &guide->AfterMainPageUnlockAnimations : nullptr;
    else if (page.WaitMonsterTransferAnimations)
        event = &guide->AfterMonsterTrasferAnimations;
    else if (page.WaitCachaponAnimations)
        event = &guide->AfterCachaponAnimations;
    else if (page.WaitEquipUpgradeAnimations && System<ItemSystem>()->GetOwnItemCount(kRefining) > 0)
        event = &guide->AfterEquipUpgradeAnimations;
    // Without an event the page comes at once, as when the main page has no unlocks to play or the
    // player has nothing to refine with. Waiting would then hold up the book.
    if (!event) co_return;
    // Must be read before HidePage, which clears _control.
    Ref<UISelectable> deed = _control;
    HidePage();
    // Only these two deeds can be refused. For the other waits HidePage has set _locked to 0, so
    // the patience in OnLateUpdate runs.
    if (!page.WaitCachaponAnimations && !page.WaitMonsterTransferAnimations) co_return co_await Told(*event);
    _locked = -1;  // they take as long as they take
    co_await WaitForDeed(deed, *event);
}

// The player may be asked first, and say no. What has led to the question then lies open again, and the page
// that points there comes once more.
Routine GuidePop::WaitForDeed(Ref<UISelectable> deed, Event<>& done) {
    constexpr float kDeclined = 1;  // seconds; a question, or what was agreed to, opens sooner
    auto told = std::make_shared<bool>(false);
    done.Add([told] { *told = true; });
    for (float open = 0; !*told && open < kDeclined; co_await NextFrame()) {
        // Lowered before the test, so that this overlay's own blocker isn't taken for something
        // that covers the control.
        _backgroundButtonImage->raycastTarget = false;
        bool offered = deed && deed->Usable() && !UIPointer::IsCovered(deed->Holder());
        _backgroundButtonImage->raycastTarget = offered;  // or the player would leave, and never be led back
        // Counts unbroken time: after 0.6 seconds in the open, one covered frame sets it back to
        // 0, and a full second is needed again.
        open = offered ? open + Clock::RealFrameTime() : 0;
    }
    _declined = !*told;
    // If page 4 was waiting, _nextPage was 5 and is now 3, so TurnPage's loop takes page 3, which
    // points at the control.
    if (_declined) _nextPage -= 2;
}

// Those who come from a battle wait for a whole scene.
Routine GuidePop::WaitForHome() {
    auto isHome = [] { return bool(UIManager::Instance()->GetSceneUI("MainPage_Main")); };
    if (isHome()) co_return;
    HidePage();
    co_await WaitUntil(isHome);
}

// ---------------------------------------------------------------- a page

void GuidePop::HidePage() {
    _background->CrossFadeAlpha(0, _alphaSpeed, true);
    PointNowhere();
    _guidePageGroup->SetActive(false);
    // Starts the count of patience; ShowPage ends it with -1. The blocker isn't touched here, so
    // hiding a page doesn't by itself open the screen below to taps.
    _locked = 0;
}

void GuidePop::ShowPage(const Page& page) {
    _locked = -1;
    UIPointer::Renew(Holder());  // a quick second tap was meant for the page before
    // WaitForDeed may have left the blocker lowered.
    _backgroundButtonImage->raycastTarget = true;
    _background->CrossFadeAlpha(page.ShowBackground ? 1 : 0, _alphaSpeed, true);
    _skipButton->SetActive(page.CanSkip);
    _fromTop = page.FromTop;
    ShowParts(page);
    ShowNextButton(page);
    _thumbnail->SetActive(page.ShowTumbnail);
    _guidePageGroup->SetActive(true);
}

// On the half of the screen that the target leaves free; from there the pointer points.
void GuidePop::PlacePage() {
    // A page without words is nothing but the button to skip it, which hangs below the page's place.
    constexpr float kFromEdge = 250, kInCorner = 94;
    // side is an anchor height: 1 is the top, 0.5 the middle, 0 the bottom.
    float side = _fromTop > 0 ? 1 : 0.5f, fromEdge = _fromTop > 0 ? _fromTop : kFromEdge;
    if (_targetTransform) {
        Vec2 target = _targetTransform->LocalToScreen(_targetTransform->LocalRect().Center());
        // The page goes to the half opposite the target. On a screen 2000 high, a target at 1400
        // gives side 0 and an offset of +250 from the bottom; one at 600 gives side 1 and -250
        // from the top.
        side = target.y > UIScreen::Size().y / 2 ? 0 : 1;
        fromEdge = kFromEdge;
    }
    UIRect &place = UIRect::Ensure(*_guidePageGroup), &pointer = UIRect::Ensure(*_pointer);
    place.SetAnchors({0.5f, side}, {0.5f, side});
    place.SetPivot({0.5f, side});
    place.SetAnchoredPosition({0, _guideImage->IsActive() ? (1 - 2 * side) * fromEdge : kInCorner});
    pointer.SetAnchors({0.5f, side}, {0.5f, side});
    // Moves the pointer half its height outwards: up with a half turn at side 1, down without a
    // turn at side 0.
    pointer.SetAnchoredPosition({0, (2 * side - 1) * pointer.RectSize().y / 2});
    _pointer->rotation = Quat::Euler({0, 0, 180 * side});
}

void GuidePop::ShowParts(const Page& page) {
    bool any = false;
    // Goes through the places, not the parts, so that those a shorter page doesn't fill are
    // cleared of the page before. Parts beyond the last place aren't shown.
    for (size_t i = 0; i < _contents.size(); ++i) {
        auto text = i < page.Part.size() ? page.Part[i].Text() : "";
        auto picture = i < page.Part.size() ? page.Part[i].Picture() : nullptr;
        // at() throws if there are fewer texts than places, which makes the plain index on the
        // next line valid; the images are handled alike.
        _contentTexts.at(i)->SetText(text);
        // A picture takes the place of the text when a part has both.
        _contentTexts[i]->SetActive(!picture);
        _contentImages.at(i)->SetSprite(picture);
        _contentImages[i]->SetActive(picture != nullptr);
        _contents[i]->SetActive(picture || !text.empty());
        any |= picture || !text.empty();
    }
    // PlacePage reads this state to tell a page with content from one without.
    _guideImage->SetActive(any);
}

void GuidePop::ShowNextButton(const Page& page) {
    using enum Page::NextButton;
    bool close = page.NextButtonAudioClipType == Close, none = page.NextButtonAudioClipType == None;
    _nextButtonImage->SetSprite(close ? _closeSprite : _nextSprite);
    // With None the button is unseen and silent, but still turns the page.
    _nextButtonImage->SetAlpha(none ? 0 : 1);
    _nextButton->SetClip(KivoZVButton::ButtonEvent::OnClick, none    ? nullptr
                                                             : close ? _closeAudioClip
                                                                     : _nextAudioClip);
    // With a target, tapping it is the way on, so there is no next button beside it.
    _nextButton->SetActive(!page.WaitTargetOnClick);
    _nextButtonImage->SetActive(!page.WaitTargetOnClick);
}

void GuidePop::OnBlock() { ZVDebugMsg::CustomDebugLog("目前正在導引模式，請點擊導引指定目標", "white"); }

void GuidePop::OnClose() {
    constexpr int kQuestion = 9500, kTitle = 9501, kConfirm = 9903;
    auto guide = System<GuideSystem>();
    if (!_guidebook->IsBeginnerTrain) return guide->CloseGuidebook(false);
    GameApplication::Instance()->OpenMessageText1Pop(Text(kQuestion), Text(kTitle), Text(kConfirm), true,
                                                     [guide] {
                                                         // The answer may come after the service is gone.
                                                         if (!guide) return;
                                                         // Set before closing, because the close may open the
                                                         // next book, and OpenGuidebook then turns a training
                                                         // book away.
                                                         guide->SetSkipBeginnerTrain(true);
                                                         guide->CloseGuidebook(false);
                                                     });
}

// ---------------------------------------------------------------- the target

Ref<SceneObject> GuidePop::FindTarget(const Page& page) const {
    auto panel = UIManager::Instance()->GetSceneUI(page.TargetUI);
    Ref<SceneObject> at = panel ? &panel->Holder() : nullptr;
    // Goes down one step at a time, and each step may name alternatives: "List|Grid/Item" first
    // takes an active object named or tagged List or Grid, then an Item from there. A missing
    // panel or step leaves null, which the remaining steps pass on.
    for (const std::string& step : Split(page.TargetPath, "/")) {
        auto names = Split(step, "|");
        auto isNamed = [&](const std::string& name) { return std::ranges::find(names, name) != names.end(); };
        Ref<SceneObject> found;
        if (at)
            at->Visit([&](SceneObject& object) {
                if (!found && object.IsActive() && (isNamed(object.Name()) || isNamed(object.tag)))
                    found = object;
            });
        at = found;
    }
    return at;
}

void GuidePop::PointAt(SceneObject& target) {
    // One button stands in for every target, so the handlers of the last must go first, or its
    // action would run again.
    auto& clicked = *_targetButton;
    for (auto* event : {&clicked.onClick, &clicked.onDoubleClick, &clicked.onLongPress,
                        &clicked.onLongPressUp, &clicked.onExit})
        event->Clear();
    // Added ahead of the control's own action: with handlers run in that order, the turn begins
    // before the tap can open a screen.
    clicked.onClick.Add(this, &GuidePop::OnNext);
    clicked.onLongPressUp.Add(this, &GuidePop::OnNext);

    _control = target.Get<UISelectable>();
    _targetTransform = &UIRect::Ensure(target);
    using enum ZVButton::ButtonEvent;
    std::map<ZVButton::ButtonEvent, std::shared_ptr<AudioClip>> clips;
    if (auto button = _control.As<UIButton>()) {
        // A plain button knows no long press, so letting go after one counts as a click.
        for (auto* event : {&clicked.onClick, &clicked.onLongPressUp})
            event->Add([button] { button->onClick(); });
        if (auto audible = button.As<AudioButton>()) clips[OnClick] = audible->Clip();
    } else if (auto toggle = _control.As<UIToggle>()) {
        for (auto* event : {&clicked.onClick, &clicked.onLongPressUp})
            event->Add([toggle] { toggle->SetIsOn(true); });
        if (auto audible = toggle.As<AudioToggle>()) clips[OnClick] = audible->Clip();
    } else if (auto held = _control.As<ZVButton>()) {
        clicked.onClick.Add([held] { held->onClick(); });
        clicked.onDoubleClick.Add([held] { held->onDoubleClick(); });
        clicked.onLongPress.Add([held] { held->onLongPress(); });
        clicked.onLongPressUp.Add([held] { held->onLongPressUp(); });
        // A finger that slides off has still held it.
        if (auto left = held.As<KivoZVButton>()) clicked.onExit.Add([left] { left->onExit(); });
        if (auto audible = held.As<ZVAudioButton>())
            for (auto event : {OnClick, OnDoubleClick, OnLongPress, OnLongPressUp})
                clips[event] = audible->Clip(event);
    }
    // A missing entry reads as null, which also silences the clip of the target before.
    for (auto event : {OnClick, OnDoubleClick, OnLongPress, OnLongPressUp})
        clicked.SetClip(event, clips[event]);

    Ref<UIImage> image = _control ? _control->targetGraphic.As<UIImage>() : nullptr;
    if (!image) image = target.Get<UIImage>();
    // The hole takes the shape of the visible image, which may differ in size from the control.
    _targetImageTransform = image ? &image->Rectangle() : _targetTransform.Get();
    _unmaskImage->SetSprite(image ? image->GetSprite() : nullptr);
    _unmaskImage->preserveAspect = image && image->preserveAspect;
    // Many controls only have an invisible box.
    constexpr float kSoft = 24;
    _unmaskImage->radius = std::max(image ? image->radius : 0, kSoft);
    // Placed before it is shown, or the hole would appear for a moment at the target before.
    FollowTarget();
    _unmaskImage->SetActive(true);
    clicked.SetActive(true);
    _maskImage->CrossFadeAlpha(1, _alphaSpeed, true);
    // From here on only the target's own panel may lie on top; another popup counts as an
    // interruption.
    _known.clear();
    if (auto panel = target.GetInParents<UIBase>()) _known.push_back(panel);
}

// The hole itself stays where it was, without a target to follow, while the mask around it fades
// out.
void GuidePop::PointNowhere() {
    _control = {};
    _targetTransform = _targetImageTransform = {};
    _targetButton->SetActive(false);
    _maskImage->CrossFadeAlpha(0, _alphaSpeed, true);
}

void GuidePop::FollowTarget() {
    if (!_targetImageTransform) return;
    UIRect* shape = _targetImageTransform.Get();
    // An image with no width or height would leave nothing to tap, so the control's box is used
    // instead.
    if ((shape->RectSize().x <= 0 || shape->RectSize().y <= 0) && _targetTransform)
        shape = _targetTransform.Get();
    for (UIRect* own : {&_unmaskImage->Rectangle(), &UIRect::Ensure(_targetButton->Holder())}) {
        // The pivot comes first, because size and position are both reckoned from it.
        own->SetPivot(shape->Pivot());
        own->SetRectSize(shape->RectSize());
        own->Holder().SetWorldPosition(shape->WorldPosition());
    }
}

// ---------------------------------------------------------------- growth

static bool CanPayNextLevel(const UserMonsterDataModel& monster) {
    auto items = System<ItemSystem>();
    return items->GetOwnItemCount(kSoulGold) >= monster.MonsterData.LevelMoney &&
           items->GetOwnItemCount(kMonsterExperience) >= monster.MonsterData.LevelEXP;
}

// Who can't pay at all isn't kept.
void GuidePop::WaitForGrowth() {
    if (_control && !_control->Interactable()) return;
    _waitMonsterLevelUp = true;
    System<MonsterSystem>()->MonsterLeveledUp.Add(this, &GuidePop::OnMonsterLevelUp);
}

void GuidePop::OnMonsterLevelUp(const MonsterSystem::Monster& monster) {
    constexpr int kEnough = 3;
    // At level 2 with gold and experience for another level, the page stays; at level 3, or when
    // either falls short, it goes on.
    if (!monster || (monster->Level < kEnough && CanPayNextLevel(*monster))) return;
    // Has to come first, since OnNext returns at once while the wait is on.
    EndGrowth();
    OnNext();
}

void GuidePop::EndGrowth() {
    // The exchange makes a second call harmless, as OnDisable calls this whether or not a wait is
    // on.
    if (std::exchange(_waitMonsterLevelUp, false))
        System<MonsterSystem>()->MonsterLeveledUp.Remove(this, &GuidePop::OnMonsterLevelUp);
}

// ---------------------------------------------------------------- each frame

// A question, an error or a notice has come between the page and its target: it wants an answer first.
bool GuidePop::IsInterrupted() const {
    const auto& stack = UIManager::Instance()->Stack();
    // Only a popup on top interrupts, and only if it wasn't known when the page came; full screens
    // don't.
    return !stack.empty() && stack.back().As<UIPopBase>() &&
           std::ranges::find(_known, stack.back()) == _known.end();
}

void GuidePop::OnLateUpdate() {
    constexpr float kPatience = 15;  // seconds
    bool interrupted = IsInterrupted();
    // Made invisible rather than inactive, because OnDisable would drop the target and the waits.
    _whole->alpha = interrupted ? 0 : 1;
    _whole->blocksRaycasts = !interrupted;
    FollowTarget();
    PlacePage();  // targets may still be on their way, in pages that slide and lists that fill
    // Answers take their time, and so does the player who is asked what to do when none comes.
    auto connection = KivoClientSocketController::Current();
    // The count pauses here and isn't reset: after 10 seconds of waiting and a request of any
    // length, 5 more seconds end the guide.
    if (interrupted || _locked < 0 || (connection && !connection->IsIdle())) return;
    _locked += Clock::RealFrameTime();
    if (_locked < kPatience) return;
    ZVDebugMsg::CustomLogError("找不到導引的目標: " + _guidebook->Name);
    System<GuideSystem>()->BreakOff();
}

COMPONENTS(GuidePop)
