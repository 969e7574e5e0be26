// Opens, stacks, focuses and closes every screen. A panel is found by its class in a registry that the shell
// fills at start-up; it stands on a canvas whose drawing order is its layer.
//
//     UIManager::Instance()->OpenPopAsync<BlockListPop>([](BlockListPop& pop) { pop.ReceiveMessage({"Open"});
//     });
//
// Opens go one at a time, in the order they were asked for. When the panel is live already and no other open
// is under way, the callback has run before the call returns. Messages (UIMessage) also wait for each other.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <unordered_map>

#include "engine/core/Gate.h"
#include "engine/ui/UICanvas.h"
#include "framework/ui/UIBase.h"

namespace Zavel::UI {

class UIManager : public ZVSingleBehaviour<UIManager> {
    PANEL(UIManager, ZVSingleBehaviour, field(_screenResolution), field(_uiCamera), field(_uiVFXCamera),
          field(_canvasClone))

public:
    // Which side of the design size the screen is fitted to.
    enum class MatchMode { Width = 0, Height = 1 };
    struct MainPagePath {
        const ComponentType* type;
        std::string path;
    };
    struct UIObjectPath {
        const ComponentType* type;
        std::string path;
        int layer;
    };
    template <class T>
    using Opened = std::function<void(T&)>;

    void AddMainPagePaths(const std::vector<MainPagePath>& paths);
    void AddUIObjectPaths(const std::vector<UIObjectPath>& paths);
    template <std::derived_from<UIPageBase> TMainPage>
    void AddMainPagePath(const std::string& path) {
        AddMainPagePaths({{&TMainPage::StaticType(), path}});
    }
    template <std::derived_from<UIBase> TPanel>
    void AddUIObjectPath(const std::string& path, int layer) {
        AddUIObjectPaths({{&TPanel::StaticType(), path, layer}});
    }

    // A new main page in place of every live panel.
    template <std::derived_from<UIPageBase> TMainPage>
    Task<Ref<TMainPage>> CreateMainPageAsync(Opened<TMainPage> callback = {}) {
        return Start<TMainPage>(
            {Kind::NewMainPage, &TMainPage::StaticType(), MainPageKey(TMainPage::StaticType()), 0}, callback);
    }
    // Back to the main page: hides what is stacked above it.
    template <std::derived_from<UIPageBase> TMainPage>
    Task<Ref<TMainPage>> OpenMainPageAsync(Opened<TMainPage> callback = {}) {
        return Start<TMainPage>(
            {Kind::MainPage, &TMainPage::StaticType(), MainPageKey(TMainPage::StaticType()), 0}, callback);
    }
    template <std::derived_from<UIPageBase> TPage>
    Task<Ref<TPage>> OpenPageAsync(Opened<TPage> callback = {}) {
        return OpenPanel<TPage>(callback, {}, {});
    }
    template <std::derived_from<UIPageBase> TPage>
    Task<Ref<TPage>> OpenPageAsync(Opened<TPage> callback, int layer, const std::string& path = {}) {
        return OpenPanel<TPage>(callback, layer, path);
    }
    template <std::derived_from<UIPopBase> TPopUp>
    Task<Ref<TPopUp>> OpenPopAsync(Opened<TPopUp> callback = {}) {
        return OpenPanel<TPopUp>(callback, {}, {});
    }
    template <std::derived_from<UIPopBase> TPopUp>
    Task<Ref<TPopUp>> OpenPopAsync(Opened<TPopUp> callback, int layer, const std::string& path = {}) {
        return OpenPanel<TPopUp>(callback, layer, path);
    }

    // Closes the live panel of a class; kept hidden for its next open unless it is destroyed. What was opened
    // from it goes with it, for good. None is live: fails.
    template <std::derived_from<UIBase> TPanel>
    void CloseUI(bool isDestroy) {
        CloseUI(TPanel::StaticType(), LayerOf(TPanel::StaticType()), isDestroy);
    }
    template <std::derived_from<UIBase> TPanel>
    void CloseUI(int layer, bool isDestroy) {
        CloseUI(TPanel::StaticType(), layer, isDestroy);
    }
    void CloseUI(const ComponentType& type, std::optional<int> layer, bool isDestroy);
    void CloseUI(UIBase& panel, bool isDestroy) { CloseUI(panel.Type(), LayerOf(panel), isDestroy); }
    // Calls an operation on every live panel that has it among its actions.
    void SendPanels(std::string_view action);
    // Destroys the top panel and shows the one below.
    void Previous();
    void ClearUI();

    // The live panel of a class, shown or hidden, or none.
    template <std::derived_from<UIBase> TPanel>
    Ref<TPanel> GetSceneUI() const {
        auto layer = LayerOf(TPanel::StaticType());
        return layer ? GetSceneUI<TPanel>(*layer) : Ref<TPanel>();
    }
    template <std::derived_from<UIBase> TPanel>
    Ref<TPanel> GetSceneUI(int layer) const {
        return Live(TPanel::StaticType(), layer).template As<TPanel>();
    }

    // Where effects over the screens stand to appear at a point of the screen, at depth 100.
    Vec3 ScreenPointToWorldPoint(Vec2 screen) const;
    Component& UICamera() const;
    void SetUICamera(Ref<Component> camera) { _uiCamera = std::move(camera); }
    Ref<Component> UIVFXCamera() const { return _uiVFXCamera; }
    SceneObject& CanvasClone() const;
    MatchMode ScreenMatchMode() const { return _screenMatchMode; }
    Rect SafeArea() const { return _safeArea; }  // in canvas units
    Ref<UIPageBase> MainPage() const { return _mainPage; }
    // The panels that lie over it, the one with the focus last.
    const std::vector<Ref<UIBase>>& Stack() const { return _uiObjectStack; }

    // ---- by content key
    // A key that is not registered raises ArgumentException.
    Task<Ref<UIBase>> OpenPanelAsync(std::string_view path, Opened<UIBase> callback = {});
    Task<Ref<UIBase>> CreateMainPageAsync(std::string_view path);
    Ref<UIBase> GetSceneUI(std::string_view path) const;

    // Told once, at the end of the next open, with its panel (none if the open failed).
    Event<Ref<UIBase>> AfterUILoadCompleted;

protected:
    void OnCreate() override;

private:
    enum class Kind { NewMainPage, MainPage, Panel };
    struct Request {
        Kind kind;
        const ComponentType* type;
        std::string path;
        int layer;
        bool message = false;  // takes turns with others
    };
    using PanelId = std::pair<const ComponentType*, int>;

    template <class T>
    Task<Ref<T>> Start(Request request, Opened<T> callback) {
        return Typed<T>(Open(std::move(request), [callback](UIBase& panel) {
            if (callback) callback(static_cast<T&>(panel));
        }));
    }
    template <class T>
    static Task<Ref<T>> Typed(Task<Ref<UIBase>> panel) {
        co_return (co_await panel).template As<T>();
    }
    template <class T>
    Task<Ref<T>> OpenPanel(Opened<T> callback, std::optional<int> layer, const std::string& path) {
        const auto& type = T::StaticType();
        constexpr bool kMessage = std::derived_from<T, UIMessage>;
        if (layer && !path.empty()) return Start<T>({Kind::Panel, &type, path, *layer, kMessage}, callback);
        const auto& known = PanelPath(type);
        return Start<T>({Kind::Panel, &type, known.path, layer.value_or(known.layer), kMessage}, callback);
    }

    void MeasureScreen();
    void FitPanels();
    const std::string& MainPageKey(const ComponentType& type) const;
    const UIObjectPath& PanelPath(const ComponentType& type) const;
    const UIObjectPath* PanelPath(std::string_view path) const;  // or none
    std::optional<int> LayerOf(const ComponentType& type) const;
    Ref<UIBase> Live(const ComponentType& type, int layer) const;

    Task<Ref<UIBase>> Open(Request request, Opened<UIBase> callback);
    Task<> Open(Request request, Opened<UIBase> callback, TaskCompletionSource<Ref<UIBase>> result);
    Task<> OpenInTurn(Request request, Opened<UIBase> callback, TaskCompletionSource<Ref<UIBase>> result);
    Task<Ref<UIBase>> Find(Request request);
    Task<Ref<UIBase>> Instantiate(Request request);
    SceneObject& LayerCanvas(int layer);
    void Place(const Request& request, UIBase& panel);
    void Push(UIBase& panel);
    void PopAll();
    Ref<UIBase> TakeMessage(int layer);
    void ShowPeek();
    static int LayerOf(const UIBase& panel);
    void Forget(UIBase& panel);

    Vec2 _screenResolution;
    Ref<Component> _uiCamera, _uiVFXCamera;
    Ref<UICanvas> _canvasClone;

    MatchMode _screenMatchMode = MatchMode::Width;
    Rect _safeArea;
    std::unordered_map<const ComponentType*, std::string> _mainPagePrefebPath;
    std::unordered_map<const ComponentType*, UIObjectPath> _uiObjectPrefebPath;
    std::map<PanelId, Ref<UIBase>> _uiObject;
    std::map<int, Ref<SceneObject>> _canvasObject;
    std::vector<Ref<UIBase>> _uiObjectStack;  // the top is the last
    Ref<UIPageBase> _mainPage;
    int _mainPages = 0;  // how many have been asked for
    Gate _semaphore, _messages;
    Gate::Pass _turn;  // that of the message that is open
};

// Opens a page or popup and hands it its message. A panel that others open has a static Open(...) with real
// parameters, which ends in this.
template <std::derived_from<UIBase> TPanel>
Task<Ref<TPanel>> OpenWith(ValueList message) {
    auto give = [message = std::move(message)](TPanel& panel) { panel.ReceiveMessage(message); };
    if constexpr (std::derived_from<TPanel, UIPageBase>)
        return UIManager::Instance()->OpenPageAsync<TPanel>(give);
    else
        return UIManager::Instance()->OpenPopAsync<TPanel>(give);
}

}  // namespace Zavel::UI
