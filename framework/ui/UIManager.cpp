/*
 * Opens, stacks and closes panels, which are kept by class and layer in one map of live objects.
 * An open waits for the gate, then Find takes the live panel or loads one, Place arranges stack
 * and focus, and the callback runs before the gate is let go. _uiObject holds shown and hidden
 * panels, _uiObjectStack the ones lying over the main page. Hooks such as Show, Hide and OnUIFocus
 * may close panels in mid-step, so a Ref or Alive() is tested again after them.
 */
#include "framework/ui/UIManager.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/render/Atlas.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIScreen.h"
#include "framework/content/ZVAddressable.h"

namespace Zavel::UI {

// The content of a panel is missing or is no panel: the one failure that the opener itself learns of.
class TemplateException : public ArgumentException {
    using ArgumentException::ArgumentException;
};

// Lies over all that a panel will cover, from the tap that opens it until it is there: a second tap could
// open another one beside it, and each would write back its own idea of what the player has.
class Sheet {
public:
    explicit Sheet(SceneObject& canvas) : _object(SceneObject::Create("Sheet", canvas)) {
        _object->Add<UIRect>().Stretch();
        _object->Add<UIImage>().SetAlpha(0);
    }
    // A copy would destroy the same object a second time.
    Sheet(const Sheet&) = delete;
    Sheet& operator=(const Sheet&) = delete;
    ~Sheet() {
        // The canvas may have gone in the meantime and taken the sheet with it.
        if (_object) Destroy(*_object);
    }

private:
    Ref<SceneObject> _object;
};

// The stack must not be empty. The Ref is copied out first, because pop_back destroys the entry.
static Ref<UIBase> Take(std::vector<Ref<UIBase>>& stack) {
    Ref<UIBase> top = stack.back();
    stack.pop_back();
    return top;
}

static void PutBack(std::vector<Ref<UIBase>>& stack, const Ref<UIBase>& message) {
    stack.push_back(message);
    // The last sibling index puts it after the others on its canvas: with three children it
    // becomes 2. The message was never hidden, so it needs no Show.
    message->Holder().SetSiblingIndex(message->Holder().Parent()->ChildCount() - 1);
    message->OnUIFocus(true);
}

void UIManager::OnCreate() {
    ZVSingleBehaviour::OnCreate();
    // The base hook may have ended this object or kept another one as the instance; such a manager
    // must not listen for screen changes.
    if (!Alive() || Instance() != this) return;
    // Panels read SafeArea() in their own creation hook, so it has to be measured before the first
    // of them is made.
    MeasureScreen();
    UIScreen::Changed().Add(this, &UIManager::FitPanels);
}

void UIManager::MeasureScreen() {
    Vec2 screen = UIScreen::Size(), design = _screenResolution;
    Rect safe = UIScreen::SafeArea();
    // A screen that is relatively taller than the design is fitted by width. With a design of 1000
    // x 2000 and a screen of 500 x 1200, 2.4 >= 2 gives Width and a ratio of 1000 / 500 = 2, so a
    // safe area that starts at y = 50 starts at 100 in canvas units.
    bool width = screen.y / screen.x >= design.y / design.x;
    _screenMatchMode = width ? MatchMode::Width : MatchMode::Height;
    float ratio = width ? design.x / screen.x : design.y / screen.y;
    _safeArea = {safe.x * ratio, safe.y * ratio, width ? safe.width * ratio : 1080.0f, safe.height * ratio};
}

// Goes through the live map and not the stack, so hidden panels are fitted too; showing them again
// does not measure anew.
void UIManager::FitPanels() {
    MeasureScreen();
    for (auto& [id, panel] : _uiObject)
        if (panel) panel->FitSafeAreas(_safeArea);
}

// Entries before a failing one stay registered. A class that is there already keeps its first
// path.
void UIManager::AddMainPagePaths(const std::vector<MainPagePath>& paths) {
    for (const auto& [type, path] : paths) {
        if (path.empty()) throw ArgumentNullException("path");
        if (!_mainPagePrefebPath.emplace(type, path).second)
            throw ArgumentException(std::string("registered twice: ") + type->name);
    }
}

void UIManager::AddUIObjectPaths(const std::vector<UIObjectPath>& paths) {
    for (const UIObjectPath& entry : paths) {
        if (entry.path.empty()) throw ArgumentNullException("path");
        if (!_uiObjectPrefebPath.emplace(entry.type, entry).second)
            throw ArgumentException(std::string("registered twice: ") + entry.type->name);
    }
}

static ZVException Unregistered(const ComponentType& type) {
    return ZVException(
        Format("未將 {0} 加入至 UIManager，請確認 AddMainPagePath<TPage>(string "
               "path)、AddUIObjectPath<TPage>(string path, int layer)",
               type.name));
}

const std::string& UIManager::MainPageKey(const ComponentType& type) const {
    auto it = _mainPagePrefebPath.find(&type);
    if (it == _mainPagePrefebPath.end()) throw Unregistered(type);
    return it->second;
}

// The reference points into the registry; an unordered_map keeps it valid when more entries are
// added.
const UIManager::UIObjectPath& UIManager::PanelPath(const ComponentType& type) const {
    auto it = _uiObjectPrefebPath.find(&type);
    if (it == _uiObjectPrefebPath.end()) throw Unregistered(type);
    return it->second;
}

// A linear search, since the registry is keyed by class. Null means that no entry has this path.
const UIManager::UIObjectPath* UIManager::PanelPath(std::string_view path) const {
    for (const auto& [type, entry] : _uiObjectPrefebPath)
        if (entry.path == path) return &entry;
    return nullptr;
}

// The registered layer, which can differ from the one an opener passed. Main pages count as 0, the
// layer that their requests carry as well.
std::optional<int> UIManager::LayerOf(const ComponentType& type) const {
    if (_mainPagePrefebPath.contains(&type)) return 0;
    auto it = _uiObjectPrefebPath.find(&type);
    return it == _uiObjectPrefebPath.end() ? std::nullopt : std::optional(it->second.layer);
}

// Class and layer together are the key, so one class can be live on several layers at once. The
// Ref is also empty when the panel was destroyed but its entry is still there.
Ref<UIBase> UIManager::Live(const ComponentType& type, int layer) const {
    auto it = _uiObject.find({&type, layer});
    return it == _uiObject.end() ? Ref<UIBase>() : it->second;
}

// ---------------------------------------------------------------- opening

Task<Ref<UIBase>> UIManager::OpenPanelAsync(std::string_view path, Opened<UIBase> callback) {
    // This is no coroutine: an unknown path throws at the call itself, not when the task is
    // awaited.
    const UIObjectPath* panel = PanelPath(path);
    if (!panel) throw ArgumentException("no such panel: " + std::string(path));
    return Start<UIBase>({Kind::Panel, panel->type, panel->path, panel->layer}, callback);
}

Task<Ref<UIBase>> UIManager::CreateMainPageAsync(std::string_view path) {
    for (const auto& [type, key] : _mainPagePrefebPath)
        if (key == path) return Start<UIBase>({Kind::NewMainPage, type, key, 0}, {});
    throw ArgumentException("no such main page: " + std::string(path));
}

// Main pages are searched first, then panels at their registered layer; an unknown path gives an
// empty Ref, not an exception.
Ref<UIBase> UIManager::GetSceneUI(std::string_view path) const {
    for (const auto& [type, key] : _mainPagePrefebPath)
        if (key == path) return Live(*type, 0);
    const UIObjectPath* panel = PanelPath(path);
    return panel ? Live(*panel->type, panel->layer) : Ref<UIBase>();
}

// Who gets the keys once a panel has opened: the only text field of a popup, otherwise nobody, least of all
// what lies below.
static Ref<SceneObject> TypedInto(UIBase& panel) {
    auto fields = panel.Holder().GetAll<UIInput>(false);
    bool clear = dynamic_cast<UIPopBase*>(&panel) && fields.size() == 1;
    return clear ? &fields.front()->Holder() : nullptr;
}

Task<Ref<UIBase>> UIManager::Open(Request request, Opened<UIBase> callback) {
    TaskCompletionSource<Ref<UIBase>> result;
    // Counted when asked for, not when loaded, so messages that are waiting already drop out even
    // while the new page still has to load.
    if (request.kind == Kind::NewMainPage) ++_mainPages;
    if (request.message)
        OpenInTurn(std::move(request), std::move(callback), result);
    else
        Open(std::move(request), std::move(callback), result);
    // The coroutines report through the completion source, so the caller gets its panel without
    // waiting for the task that they return themselves.
    return result.GetTask();
}

// What still waits when its page goes, goes with it.
Task<> UIManager::OpenInTurn(Request request, Opened<UIBase> callback,
                             TaskCompletionSource<Ref<UIBase>> result) {
    // Remembered before the wait: if another main page is asked for meanwhile, the numbers differ
    // and the caller gets an empty Ref.
    int mainPage = _mainPages;
    auto turn = co_await _messages.Enter();
    if (mainPage != _mainPages) co_return result.SetResult(Ref<UIBase>());
    // The turn moves to _turn only once the panel is there, and is held until the message closes.
    // After a failed load the callback never runs, so _turn is left as it was. Capturing by
    // reference works because this coroutine's frame lives until the awaited Open has ended.
    auto keepTurn = [&](UIBase& panel) {
        _turn = std::move(turn);
        callback(panel);
    };
    co_await Open(std::move(request), keepTurn, result);
}

Task<> UIManager::Open(Request request, Opened<UIBase> callback, TaskCompletionSource<Ref<UIBase>> result) {
    // Held from here through loading, placing and callback, so that no two opens rearrange the
    // stack at the same time.
    auto pass = co_await _semaphore.Enter();
    Ref<UIBase> panel;
    try {
        panel = co_await Find(request);
        Place(request, *panel);
        if (panel) callback(*panel);  // it may have closed itself on the way
        if (panel) UIPointer::Select(TypedInto(*panel));
    } catch (const TemplateException&) {
        // Passed on to whoever awaits the task. Anything else is only logged, and the task still
        // completes: with the panel if, say, the callback threw, or with an empty Ref if there was
        // none yet.
        result.SetException(std::current_exception());
    } catch (...) {
        LogError(MessageOf(std::current_exception()));
    }
    if (!result.Completed()) result.SetResult(panel);
    pass.Open();
    // The event is emptied before it is raised, so a handler that is added while it runs waits for
    // the next open.
    std::exchange(AfterUILoadCompleted, {}).Raise(panel);
}

Task<Ref<UIBase>> UIManager::Find(Request request) {
    // A new main page is always loaded, even when one of the same class is live.
    if (request.kind != Kind::NewMainPage)
        if (Ref<UIBase> live = Live(*request.type, request.layer)) co_return live;
    Ref<UIBase> panel = co_await Instantiate(request);
    if (request.kind == Kind::NewMainPage) {
        _mainPage = panel.As<UIPageBase>();
        // Only after the load has succeeded: a failed one leaves the old screens in place. The new
        // page is not in _uiObject yet, otherwise ClearUI would destroy it as well.
        ClearUI();
        Atlas::Renew();  // earlier, the page that has just gone would have taken its places again
    }
    _uiObject[{request.type, request.layer}] = panel;
    co_return panel;
}

Task<Ref<UIBase>> UIManager::Instantiate(Request request) {
    bool main = request.kind != Kind::Panel;
    // Lives in the coroutine's frame, so it goes on return and on each exception alike.
    std::optional<Sheet> sheet;
    if (!main) sheet.emplace(LayerCanvas(request.layer));
    ContentHandle<Ref<SceneObject>> loading;
    if (!ZVAddressable::TryInstantiateAsync(request.path, loading,
                                            main ? Holder() : LayerCanvas(request.layer)))
        throw TemplateException("Addressable 未加入該物件");
    Ref<SceneObject> object = co_await loading;
    Ref<UIBase> panel;
    if (object)
        for (const auto& component : object->Components())
            if (&component->Type() == request.type) panel = component.As<UIBase>();
    if (!panel) {
        // Nothing else refers to the loaded object, so it would stay in the scene.
        if (object) Destroy(*object);
        throw TemplateException("檢查該物件，是否有掛上 UI 腳本");
    }
    if (main) {
        for (auto& canvas : object->GetAll<UICanvas>()) canvas->camera = UICamera();
        // Comes before Show and before the opener's callback, so a main page can rely on the
        // camera in both.
        panel->ReceiveMessage({"UICamera", Ref<Component>(UICamera()), _screenMatchMode});
    }
    co_return panel;
}

// Made at the first use of a layer and kept for later ones. The Ref is held by reference, so
// filling it fills the map entry too.
SceneObject& UIManager::LayerCanvas(int layer) {
    Ref<SceneObject>& canvas = _canvasObject[layer];
    if (!canvas) {
        canvas = SceneObject::Clone(CanvasClone(), Holder());
        canvas->SetName(Format("Canvas_Layer_{0}", layer));
        canvas->SetActive(true);
        auto settings = canvas->Get<UICanvas>();
        // LayerOf(panel) reads this order back as the panel's layer.
        settings->SetOrder(layer);
        settings->camera = UICamera();
    }
    return *canvas;
}

void UIManager::Place(const Request& request, UIBase& panel) {
    if (request.kind == Kind::Panel) return Push(panel);
    // A main page that had nothing above it still has the focus and is not told again. This must
    // be read before the stack is emptied.
    bool covered = request.kind == Kind::NewMainPage || !_uiObjectStack.empty();
    // Taken out so that PopAll does not hide it; it returns on top once the page is shown.
    Ref<UIBase> message = TakeMessage(0);
    PopAll();
    panel.Show();
    if (covered && panel.Alive()) panel.OnUIFocus(true);
    if (message) PutBack(_uiObjectStack, message);
}

// A panel may close itself when it is hidden or covered; the one below it has then been given the focus.
static void Leave(const Ref<UIBase>& panel) {
    panel->Hide();
    if (panel) panel->OnUIFocus(false);
}

// Panels at or above the new one's layer leave the stack; they stay live, but do not come back by themselves.
void UIManager::Push(UIBase& panel) {
    // Already on top: no hooks run, just the opener's callback afterwards.
    if (!_uiObjectStack.empty() && _uiObjectStack.back() == &panel) return;
    int layer = LayerOf(panel);
    Ref<UIBase> message = TakeMessage(layer);
    bool focused = !message;  // whether what now lies on top has the focus
    while (!_uiObjectStack.empty() && LayerOf(*_uiObjectStack.back()) >= layer) {
        Ref<UIBase> top = Take(_uiObjectStack);
        focused = false;
        if (top == &panel) break;
        Leave(top);
        // If the panel destroyed itself while leaving, its closing has given the focus to the one
        // below, which must then lose it. With layers 1 and 3 on the stack, opening at 3 makes the
        // old 3 leave; 1 lost its focus earlier and hears nothing. Opening at 5 removes none, and
        // 3 is told in the loop below.
        focused = !top;
    }
    // Repeats as long as the panel that loses the focus closes itself, because the next one below
    // has then received it.
    while (focused) {
        Ref<UIBase> top = _uiObjectStack.empty() ? Ref<UIBase>(_mainPage) : _uiObjectStack.back();
        if (!top) break;
        top->OnUIFocus(false);
        focused = !top;
    }
    // The hooks above may have closed the new panel too.
    if (panel.Alive()) {
        // On the stack before Show, so that a panel closing itself there is taken off again.
        _uiObjectStack.push_back(panel);
        panel.Show();
    }
    if (panel.Alive()) panel.OnUIFocus(true);  // also below a message, to be complete there
    if (message) PutBack(_uiObjectStack, message);
}

// The message that stays in front of what opens at this layer, or none.
Ref<UIBase> UIManager::TakeMessage(int layer) {
    // Searches from the bottom and takes the first match. A message on a lower layer is not held
    // back and gets covered like other panels. No hook is called here.
    auto message = std::find_if(_uiObjectStack.begin(), _uiObjectStack.end(), [&](const Ref<UIBase>& panel) {
        return dynamic_cast<UIMessage*>(panel.Get()) && LayerOf(*panel) >= layer;
    });
    if (message == _uiObjectStack.end()) return {};
    Ref<UIBase> taken = *message;
    _uiObjectStack.erase(message);
    return taken;
}

// ---------------------------------------------------------------- closing

// The popups that were opened from a panel: they lie over it, up to the next page, which has its own.
// Messages have to be read all the same.
static std::vector<Ref<UIBase>> TakeOpenedFrom(const Ref<UIBase>& panel, std::vector<Ref<UIBase>>& stack) {
    auto isPage = [](const Ref<UIBase>& other) { return dynamic_cast<UIPageBase*>(other.Get()); };
    auto isMessage = [](const Ref<UIBase>& other) { return dynamic_cast<UIMessage*>(other.Get()); };
    auto own = std::find(stack.begin(), stack.end(), panel);
    // The main page and hidden panels are not on the stack, so nothing goes with them.
    if (own == stack.end()) return {};
    auto end = std::find_if(own + 1, stack.end(), isPage);
    // Messages move to the front of the range, each group in its own order. For page A, popup P,
    // message M, popup Q, page B, closing A gives A, M, P, Q, B; P and Q are taken, and A, M, B
    // stay.
    auto opened = std::stable_partition(own + 1, end, isMessage);
    std::vector<Ref<UIBase>> taken(opened, end);
    stack.erase(opened, end);
    return taken;
}

void UIManager::CloseUI(const ComponentType& type, std::optional<int> layer, bool isDestroy) {
    // A class without a registered layer ends in the same exception as one that is not live.
    Ref<UIBase> panel = layer ? Live(type, *layer) : Ref<UIBase>();
    if (!panel) throw ArgumentException("未開啟頁面");
    // Out of the stack first: the panel's last hooks may open and close others.
    auto opened = TakeOpenedFrom(panel, _uiObjectStack);
    std::erase(_uiObjectStack, panel);
    for (const auto& popup : opened) {
        if (!popup) continue;
        // Forgotten before it is destroyed, so that hooks looking for a live panel no longer find
        // it.
        Forget(*popup);
        Destroy(popup->Holder());
    }
    // Lets the next waiting message go ahead; the closed one has left the stack by now.
    if (dynamic_cast<UIMessage*>(panel.Get())) _turn.Open();
    if (isDestroy) {
        Forget(*panel);
        Destroy(panel->Holder());
    } else {
        // It stays in _uiObject, where Find picks it up at the next open without loading.
        Leave(panel);
    }
    // Also runs when the closed panel was not the top one; the top then gets Show and the focus
    // once more.
    ShowPeek();
}

void UIManager::SendPanels(std::string_view action) {
    for (auto& [id, panel] : std::map(_uiObject)) {  // a panel may close itself and others
        // A Ref in the copy turns empty when an earlier call destroyed its panel. Hidden panels
        // are called too.
        const Action* found = panel ? panel->Type().FindAction(action) : nullptr;
        if (!found) continue;
        try {
            found->call(*panel, {});
        } catch (...) {
            // One failing panel must not keep the rest from getting the action.
            LogError(std::string(id.first->name) + ": " + MessageOf(std::current_exception()));
        }
    }
}

void UIManager::Previous() {
    // With an empty stack nothing happens, so the main page stays.
    if (!_uiObjectStack.empty()) CloseUI(*_uiObjectStack.back(), true);
}

void UIManager::ClearUI() {
    // The map is emptied before anything is destroyed, so hooks that run meanwhile find no live
    // panel. _turn is let go as well, since its message is among those destroyed.
    auto live = std::exchange(_uiObject, {});
    _uiObjectStack.clear();
    _turn.Open();
    for (auto& [id, panel] : live)
        if (panel) Destroy(panel->Holder());
}

// Each panel is off the stack before its hooks run, and the stack is read anew each round, so
// hooks may close others.
void UIManager::PopAll() {
    while (!_uiObjectStack.empty()) Leave(Take(_uiObjectStack));
}

// Gives the screen back to whatever lies on top now, or to the main page. Unlike an open, it
// leaves the selection alone when there is no single text field.
void UIManager::ShowPeek() {
    Atlas::ExpectLess();
    Ref<UIBase> top = !_uiObjectStack.empty() ? _uiObjectStack.back() : Ref<UIBase>(_mainPage);
    if (!top) return;
    top->Show();
    if (top) top->OnUIFocus(true);
    // Whoever has read what is wrong with their text types on.
    if (auto field = top ? TypedInto(*top) : Ref<SceneObject>()) UIPointer::Select(field);
}

void UIManager::Forget(UIBase& panel) {
    std::erase_if(_uiObject, [&](const auto& entry) { return entry.second == &panel; });
}

// ---------------------------------------------------------------- places

int UIManager::LayerOf(const UIBase& panel) {
    Ref<SceneObject> parent = panel.Holder().Parent();
    auto canvas = parent ? parent->Get<UICanvas>() : Ref<UICanvas>();
    // Only the direct parent is asked. Without a canvas there, -1 places the panel below layer 0.
    return canvas ? canvas->Order() : -1;
}

Component& UIManager::UICamera() const {
    if (!_uiCamera) throw ArgumentNullException("_uiCamera");
    return *_uiCamera;
}

SceneObject& UIManager::CanvasClone() const {
    if (!_canvasClone) throw ArgumentNullException("_canvasClone");
    return _canvasClone->Holder();
}

Vec3 UIManager::ScreenPointToWorldPoint(Vec2 screen) const {
    // The template serves for the conversion, as the layer canvases are clones of it.
    Vec2 point = CanvasClone().Get<UICanvas>()->ScreenToCanvas(screen) * UICanvas::kWorldScale;
    return {point.x, point.y, UICanvas::kWorldDepth};
}

}  // namespace Zavel::UI

COMPONENTS(Zavel::UI::UIManager)
