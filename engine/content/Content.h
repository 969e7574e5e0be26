// Finds what a key names (a picture, a sound, a text, a template of scene objects) and loads it. Catalogs are
// asked in the order they were added; the first that knows the key as the wanted kind answers. An unknown key
// is told at once and starts nothing; a known one that fails to load is logged and yields none.
//
//     static const bool declared = RegisterAsset<TextAsset>({"txt", "json"}, ReadText);
//     std::shared_ptr<TextAsset> story = Content::Get<TextAsset>("Story_1");
//
// Assets stay loaded until UnloadUnused finds that nobody else holds them.
#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/core/Task.h"
#include "engine/scene/SceneObject.h"

struct AssetLoader;

// One place from which one asset can be loaded.
struct AssetLocation {
    std::string key;
    std::string file;
    // What a family of keys gives the one file that stands for all of them.
    std::vector<std::pair<std::string, std::string>> parameters;
    const AssetLoader* loader = nullptr;
};

using AnyAsset = std::shared_ptr<void>;
struct AssetLoader {
    std::type_index kind;
    // Reads and decodes on a worker thread; the returned function makes the asset on the main thread.
    std::function<std::function<AnyAsset()>(const AssetLocation&)> read;
};

// Says once how files of these extensions become a T.
bool RegisterAssetLoader(std::initializer_list<const char*> extensions, AssetLoader loader);
template <class T>
bool RegisterAsset(std::initializer_list<const char*> extensions,
                   std::function<std::shared_ptr<T>()> (*read)(const AssetLocation&)) {
    return RegisterAssetLoader(extensions, {typeid(T), read});
}
// One for each kind that such files can be.
const std::vector<const AssetLoader*>& FindAssetLoaders(const std::string& extension);

// ---------------------------------------------------------------- kinds of the content system itself

struct TextAsset {
    std::string text;
};

// Scene objects to copy. They wait in a hidden place, so that none of their hooks has run.
class ObjectTemplate {
public:
    // Takes the object over; it should have been made below Home().
    explicit ObjectTemplate(SceneObject& object) : _object(object) {}
    ~ObjectTemplate();
    SceneObject& Object() const { return *_object; }
    bool Lost() const { return !_object; }
    static SceneObject& Home();

private:
    Ref<SceneObject> _object;
};

// ---------------------------------------------------------------- catalogs

// What a label still has to fetch before its assets can be loaded, and how far that is.
struct Download {
    int64_t total = 0, received = 0;  // bytes
    bool done = false;
    std::exception_ptr failure;
};

class Catalog {
public:
    virtual ~Catalog() = default;
    // Every place of a key, or of a label, as a kind; none when it is unknown.
    virtual std::vector<AssetLocation> Locate(std::string_view key, std::type_index kind) const = 0;
    virtual Task<int64_t> DownloadSize(std::string /*label*/) const { co_return 0; }
    virtual std::shared_ptr<const Download> StartDownload(const std::string& /*label*/) {
        return std::make_shared<Download>(Download{.done = true});
    }
};

// ---------------------------------------------------------------- loading

// A started load or instantiation. Copies stand for the same one.
template <class T>
class ContentHandle {
public:
    ContentHandle() = default;  // none
    ContentHandle(Task<T> task, std::function<void()> release)
        : _task(std::move(task)), _release(std::make_shared<std::function<void()>>(std::move(release))) {}
    explicit operator bool() const { return bool(_task); }
    const Task<T>& GetTask() const { return _task; }
    TaskWait<T> operator co_await() const { return {_task, {}}; }
    // Gives the content back; an instance is destroyed wherever it is, also one that is still on its way.
    void Release() const {
        if (_release && *_release) std::exchange(*_release, nullptr)();
    }

private:
    Task<T> _task;
    std::shared_ptr<std::function<void()>> _release;
};

class Content {
public:
    static void AddCatalog(std::unique_ptr<Catalog> catalog);
    // Forgets all catalogs and assets; for the end of the program and of tests.
    static void Clear();
    // Ends no sooner than the next frame.
    static Task<> Initialize();

    // What the first catalog that knows the key answers; empty when none does.
    static std::vector<AssetLocation> Locate(std::string_view key, std::type_index kind);

    // Yields none when the asset fails to load.
    template <class T>
    static ContentHandle<std::shared_ptr<T>> Load(const AssetLocation& location) {
        return {Typed<T>(LoadAny(location)), {}};
    }
    // All in the order given; one that fails to load is none.
    template <class T>
    static ContentHandle<std::vector<std::shared_ptr<T>>> Load(const std::vector<AssetLocation>& locations) {
        std::vector<Task<AnyAsset>> tasks;
        for (const auto& location : locations) tasks.push_back(LoadAny(location));
        return {TypedList<T>(std::move(tasks)), {}};
    }
    // At once, in this call. Raises when the key is unknown or its asset is broken.
    template <class T>
    static std::shared_ptr<T> Get(std::string_view key) {
        return std::static_pointer_cast<T>(GetAny(key, typeid(T)));
    }

    // Whether something is still on its way.
    static bool IsLoading();

    // A copy of a template, named after its key; below `parent`, or at the top of the scene. With a position
    // the copy stands there in the world.
    static ContentHandle<Ref<SceneObject>> Instantiate(const AssetLocation& location,
                                                       Ref<SceneObject> parent = {},
                                                       bool keepWorldPlacement = false);
    static ContentHandle<Ref<SceneObject>> Instantiate(const AssetLocation& location, Vec3 position,
                                                       Quat rotation, Ref<SceneObject> parent = {});

    static Task<int64_t> DownloadSize(std::string label);
    // One for each catalog.
    static std::vector<std::shared_ptr<const Download>> StartDownload(const std::string& label);

    static void UnloadUnused();

private:
    friend AnyAsset FieldAsset(std::string_view key, const std::type_info& kind);
    static Task<AnyAsset> LoadAny(AssetLocation location);
    static AnyAsset GetAny(std::string_view key, const std::type_info& kind);
    template <class T>
    static Task<std::shared_ptr<T>> Typed(Task<AnyAsset> asset) {
        co_return std::static_pointer_cast<T>(co_await asset);
    }
    template <class T>
    static Task<std::vector<std::shared_ptr<T>>> TypedList(std::vector<Task<AnyAsset>> tasks) {
        std::vector<std::shared_ptr<T>> assets;
        for (auto& task : tasks) assets.push_back(std::static_pointer_cast<T>(co_await task));
        co_return assets;
    }
};
