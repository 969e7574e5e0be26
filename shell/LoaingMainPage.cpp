/*
 * Takes the player from one scene to the next: the page shows a tip, lets go of the old scene,
 * loads the new one and has its launcher open the main page. A launcher makes itself the current
 * instance when created and sets its loaded flag once SetUp is done. The page polls this through
 * Ready() and hands over once, from its routine or from a touch. It remembers the launcher it
 * started from, so the old scene can't be taken for the new one.
 */
#include "shell/LoaingMainPage.h"

#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "framework/ZVDebugMsg.h"
#include "framework/content/ZVAddressable.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"

static constexpr int kTouchText = 9806;

// ---------------------------------------------------------------- launchers

void SceneLauncher::OnCreate() {
    ZVBehaviour::OnCreate();
    _instance = this;
    GameApplication::Instance()->ReStart();
}

void SceneLauncher::Launch() { GameApplication::Instance()->SeeThrough(GetReady()); }

// The session number is taken before the wait. If the session has changed or the launcher is gone
// after SetUp, the scene is not reported as ready.
Task<> SceneLauncher::GetReady() {
    auto& app = *GameApplication::Instance();
    int session = app.Session();
    co_await SetUp();
    if (!Alive() || session != app.Session()) co_return;
    loaded = true;
    app.SceneReady();
}

Task<> SceneLauncher::CreateMainPage() {
    auto& app = *GameApplication::Instance();
    // Set before the main page starts to open and triggered only after that has been awaited. Kept
    // errors are told last, when the page has had its chance to open.
    app.SetLoadSafeMask(true);
    co_await app.SeeThrough(OpenMainPage());
    app.TriggerLoadSafeMask();
    app.TellKeptErrors();
}

// ---------------------------------------------------------------- the page

void Slot_LoadingPage::OnCreate() {
    // The upper bound is exclusive, hence the plus one: with a HelperCount of 3 the lot falls on
    // 1, 2 or 3.
    std::string key = Format("{0}_Pic_Loading", Random::Shared().Range(1, HelperCount + 1));
    Helper->SetEnabled(false);  // it would be a white square until then
    // Image and key are parameters and not captures, since a coroutine keeps its parameters in its
    // own frame, while captures would vanish with this temporary lambda at the first wait.
    [](Ref<UIImage> image, std::string key) -> Task<> {
        auto picture = co_await ZVAddressable::LoadAssetAsync<Sprite>(key);
        if (!picture) LogError(Format("缺少圖片資源{0}", key));
        if (!picture || !image) co_return;
        image->SetSprite(picture);
        image->SetEnabled(true);
    }(Helper, key);
}

void LoaingMainPage::Initialize() {
    GameSetting::LoadingProgress = 0;
    // Has to be read before the next scene loads, because its launcher replaces the instance.
    _left = SceneLauncher::Instance();
    _touchText->SetText(Text(kTouchText));
    _touchText->SetActive(false);
}

void LoaingMainPage::ReceiveMessage(const ValueList& parameters) {
    const std::string& what = parameters.at(0).As<std::string>();
    // Other messages are ignored. For SwitchToReStart the page never becomes Ready(), so it
    // neither hands over nor asks for a touch.
    if (!what.starts_with("SwitchTo")) return;
    _waits = what != "SwitchToReStart";  // the start page comes by itself
    ShowTip();
    GameApplication::Instance()->SeeThrough(SwitchScene());
    if (_waits) StartRoutine(HandOver());
}

Task<> LoaingMainPage::SwitchScene() {
    co_await NextFrameTask();  // the page before has then let go of its pictures
    GameApplication::Instance()->ForgetScene();
    co_await LoadScene(GameApplication::Instance()->NextSceneName());
}

void LoaingMainPage::ShowTip() {
    if (_loadingImages.empty()) return ZVDebugMsg::CustomLogWarn("無 SlotLoadings 資料");
    int stage = User().GameStage();
    // Both ends of a range belong to it, and the first group that fits wins. A stage outside all
    // ranges gets the first group.
    auto group = std::find_if(_loadingImages.begin(), _loadingImages.end(), [&](const LoadingImage& group) {
        return group.MinStage <= stage && stage <= group.MaxStage;
    });
    if (group == _loadingImages.end()) {
        ZVDebugMsg::CustomLogWarn("玩家關卡對應不到 SlotLoadings 資料");
        group = _loadingImages.begin();
    }
    if (group->SlotLoadings.empty()) return;
    auto& tip = group->SlotLoadings[size_t(Random::Shared().Range(0, int(group->SlotLoadings.size())))];
    SceneObject::Clone(*tip, _slotArea).SetActive(true);
}

bool LoaingMainPage::Ready() const {
    auto launcher = SceneLauncher::Instance();
    return _waits && !_opened && launcher && launcher != _left && launcher->IsEnd();
}

Routine LoaingMainPage::HandOver() {
    // The shortest stay before the page hands over by itself. Continue() can come earlier through
    // a touch, as soon as Ready() holds.
    co_await WaitSeconds(_Delay);
    co_await WaitUntil([this] { return Ready(); });
    Continue();
}

void LoaingMainPage::Continue() {
    if (!Ready()) return;
    // From here Ready() is false, so a second call returns early and ShowState() shows the loading
    // text.
    _opened = true;
    ShowState();  // a touch would be asked for in a flash, where nobody had to wait
    SceneLauncher::Instance()->CreateMainPage();
}

void LoaingMainPage::ShowState() {
    _loadingText->SetActive(!Ready());
    _touchText->SetActive(Ready());
}

void LoaingMainPage::OnUpdate() {
    Vec2 area = _background->Rectangle().RectSize(), pattern = _background->texture.Size();
    Rect& window = _background->window;
    // An area of 1600 by 800 with a square pattern gives a width of 2.
    window.width = area.x / area.y * pattern.y / pattern.x;  // wide screens show more of it, not a wider one
    window.x += _offsetX;
    window.y += _offsetY;
    float target = GameSetting::LoadingProgress,
          fill = Lerp(_bar->FillAmount(), target, Clock::FrameTime() * loadingSpeed);
    // Lerp closes only part of the gap: at speed 6 and a sixtieth of a second it is a tenth, so
    // 0.5 moves to 0.54 for a target of 0.9. It would never quite arrive, so the bar jumps the
    // last hundredth, and goes straight to a full target.
    _bar->SetFillAmount(target >= 1 || std::abs(target - fill) < 0.01f ? target : fill);
    ShowState();
}

COMPONENTS(SceneLauncher, Slot_LoadingPage, LoaingMainPage)
