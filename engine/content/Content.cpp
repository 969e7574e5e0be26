/*
 * Loads assets by key and kind and keeps them in one cache. Locate asks the catalogs for a
 * location, whose loader reads the file and returns a function that finishes the asset. LoadAny
 * does this as a task that callers share, GetAny within the call itself; both store the outcome
 * under kind and key. Instantiate waits for a template and clones it, and UnloadUnused drops what
 * only the cache still holds. Loaders register themselves during static initialization, so their
 * tables live inside functions.
 */
#include "engine/content/Content.h"

#include <fstream>

#include "engine/content/ReadFile.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace {

struct State {
    std::vector<std::unique_ptr<Catalog>> catalogs;
    // The kind is part of the key, since one name may stand for a picture and a sound alike.
    std::map<std::pair<std::type_index, std::string>, Task<AnyAsset>> assets;
};
State& Now() {
    static State state;
    return state;
}

// Made on first use, because registrations in other files may run before the globals of this one
// are set up.
std::unordered_map<std::string, std::vector<const AssetLoader*>>& Loaders() {
    static std::unordered_map<std::string, std::vector<const AssetLoader*>> loaders;
    return loaders;
}

// Takes the location by value, as the coroutine outlives the call. A failure ends as a completed
// task with null, which Usable turns down, so the next request tries again.
Task<AnyAsset> Read(AssetLocation at) {
    try {
        // With a clock of its own a test wants the same frames every time, so nothing runs beside them.
        auto finish =
            Clock::TakenOver() ? at.loader->read(at) : co_await Run([at] { return at.loader->read(at); });
        co_return finish();
    } catch (...) {
        LogError("content \"" + at.key + "\": " + MessageOf(std::current_exception()));
    }
    co_return nullptr;
}

// A load still on its way counts as usable, so that later callers join it. A finished one doesn't
// if it failed, or if it is a template whose object has been destroyed meanwhile.
bool Usable(const Task<AnyAsset>& load, std::type_index kind) {
    if (!load.Completed()) return true;
    AnyAsset asset = load.Result();
    return asset &&
           (kind != typeid(ObjectTemplate) || !std::static_pointer_cast<ObjectTemplate>(asset)->Lost());
}

const bool g_textDeclared = RegisterAsset<TextAsset>({"txt", "json", "ass"}, [](const AssetLocation& at) {
    auto text = std::make_shared<TextAsset>(ReadText(at));
    return std::function<std::shared_ptr<TextAsset>()>([text] { return text; });
});

}  // namespace

std::string ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw IOException("can't read " + path);
    std::string content;
    // The last read usually falls short and sets the fail state, yet has delivered bytes; hence
    // the count decides, not the stream.
    for (char part[64 * 1024]; file.read(part, sizeof part), file.gcount() > 0;)
        content.append(part, size_t(file.gcount()));
    return content;
}

std::string ReadText(const AssetLocation& location) {
    std::string text = ReadFile(location.file);
    for (const auto& [name, value] : location.parameters) {
        std::string brace = "{" + name + "}";
        // Goes on behind the inserted value, so a value that contains its own name in braces can't
        // loop forever.
        for (size_t at = 0; (at = text.find(brace, at)) != text.npos; at += value.size())
            text.replace(at, brace.size(), value);
    }
    return text;
}

bool RegisterAssetLoader(std::initializer_list<const char*> extensions, AssetLoader loader) {
    // A deque doesn't move its elements when it grows at the end, so the pointers handed out stay
    // valid.
    static std::deque<AssetLoader> all;
    all.push_back(std::move(loader));
    for (const char* extension : extensions) Loaders()[extension].push_back(&all.back());
    return true;
}

const std::vector<const AssetLoader*>& FindAssetLoaders(const std::string& extension) {
    // An unknown extension gets an empty list of its own, so there is always something to refer
    // to.
    return Loaders()[extension];
}

ObjectTemplate::~ObjectTemplate() {
    // The object may have been destroyed before its template.
    if (_object) Destroy(*_object);
}

SceneObject& ObjectTemplate::Home() {
    static Ref<SceneObject> home;
    // Made anew if the old one is gone. Being inactive, it keeps the hooks of templates below it
    // from running.
    if (!home) {
        home = SceneObject::Create("Templates");
        home->SetActive(false);
        home->KeepAcrossScenes();
    }
    return *home;
}

void Content::AddCatalog(std::unique_ptr<Catalog> catalog) { Now().catalogs.push_back(std::move(catalog)); }

void Content::Clear() {
    Now().assets.clear();
    Now().catalogs.clear();
}

Task<> Content::Initialize() { co_await NextFrameTask(); }

std::vector<AssetLocation> Content::Locate(std::string_view key, std::type_index kind) {
    // Answers are not merged: a later catalog is asked only if the earlier ones found nothing.
    for (const auto& catalog : Now().catalogs)
        if (auto found = catalog->Locate(key, kind); !found.empty()) return found;
    return {};
}

Task<AnyAsset> Content::LoadAny(AssetLocation location) {
    auto& assets = Now().assets;
    // Taken before the location is moved into Read.
    std::pair id(location.loader->kind, location.key);
    auto known = assets.find(id);
    if (known != assets.end() && Usable(known->second, id.first)) return known->second;
    Task<AnyAsset> load = Read(std::move(location));
    // Stored while it may still be running, so a second request finds it; a failed entry is
    // replaced.
    assets.insert_or_assign(std::move(id), load);
    return load;
}

AnyAsset Content::GetAny(std::string_view key, const std::type_info& kind) {
    auto locations = Locate(key, kind);
    if (locations.empty())
        throw KeyNotFoundException("there is no " + TypeName(kind) + " \"" + std::string(key) + "\"");
    const AssetLocation& at = locations.front();
    auto& assets = Now().assets;
    // Uses the key of the location, not the one asked for: a label leads to the key of its first
    // file.
    auto known = assets.find({kind, at.key});
    // A load still on its way can't be waited for here, so the asset is read again and takes its
    // place in the cache.
    if (known != assets.end() && known->second.Completed() && Usable(known->second, kind))
        return known->second.Result();
    // Errors go straight to the caller, and nothing is stored then.
    AnyAsset asset = at.loader->read(at)();
    assets.insert_or_assign({kind, at.key}, Start([asset]() -> Task<AnyAsset> { co_return asset; }));
    return asset;
}

bool Content::IsLoading() {
    return std::ranges::any_of(Now().assets, [](const auto& entry) { return !entry.second.Completed(); });
}

AnyAsset FieldAsset(std::string_view key, const std::type_info& kind) { return Content::GetAny(key, kind); }

static ContentHandle<Ref<SceneObject>> MakeInstance(
    Task<std::shared_ptr<ObjectTemplate>> load, Ref<SceneObject> parent,
    std::function<void(SceneObject& original, SceneObject& copy)> place) {
    // Shared by the coroutine and the release function, whichever comes first: released before the
    // copy exists, none is made; released later, the copy is destroyed.
    struct Instance {
        Ref<SceneObject> object;
        bool released = false;
    };
    auto instance = std::make_shared<Instance>();
    // Remembers whether a parent was given at all. One destroyed during the load looks empty too,
    // and the copy must then not turn up at the top of the scene.
    auto make = [=, atTop = !parent]() -> Task<Ref<SceneObject>> {
        auto original = co_await load;
        bool wanted = !instance->released && (atTop || parent);
        if (!original || !wanted) co_return nullptr;
        instance->object = SceneObject::Clone(original->Object(), parent);
        // Placed before anyone who waits gets to see the copy.
        place(original->Object(), *instance->object);
        co_return instance->object;
    };
    return {Start(make), [instance] {
                instance->released = true;
                if (instance->object) Destroy(*instance->object);
            }};
}

ContentHandle<Ref<SceneObject>> Content::Instantiate(const AssetLocation& location, Ref<SceneObject> parent,
                                                     bool keepWorldPlacement) {
    return MakeInstance(Load<ObjectTemplate>(location).GetTask(), parent,
                        [keepWorldPlacement](SceneObject& original, SceneObject& copy) {
                            if (!keepWorldPlacement) return;
                            // The template's own local placement becomes the copy's placement in
                            // the world, whatever the parent's is.
                            copy.SetWorldPosition(original.position);
                            copy.SetWorldRotation(original.rotation);
                        });
}

ContentHandle<Ref<SceneObject>> Content::Instantiate(const AssetLocation& location, Vec3 position,
                                                     Quat rotation, Ref<SceneObject> parent) {
    return MakeInstance(Load<ObjectTemplate>(location).GetTask(), parent,
                        [=](SceneObject&, SceneObject& copy) {
                            copy.SetWorldPosition(position);
                            copy.SetWorldRotation(rotation);
                        });
}

Task<int64_t> Content::DownloadSize(std::string label) {
    int64_t size = 0;
    for (const auto& catalog : Now().catalogs) size += co_await catalog->DownloadSize(label);
    co_return size;
}

std::vector<std::shared_ptr<const Download>> Content::StartDownload(const std::string& label) {
    std::vector<std::shared_ptr<const Download>> downloads;
    for (const auto& catalog : Now().catalogs) downloads.push_back(catalog->StartDownload(label));
    return downloads;
}

// Once a screen's objects are gone, at the end of the frame, nobody needs the models that it showed, and then
// those that they are made of.
static Task<> UnloadLayers() {
    // Failed entries go as well, since a null pointer has a use count of 0.
    auto unused = [](const auto& entry) {  // the cache holds one of each, and looking at it another
        return entry.second.Completed() && entry.second.Result().use_count() <= 2;
    };
    while (std::erase_if(Now().assets, unused)) co_await NextFrameTask();
}

// Returns without waiting for the later rounds.
void Content::UnloadUnused() { UnloadLayers(); }
