#include "engine/content/Scenes.h"

#include "engine/content/Content.h"
#include "engine/scene/Loop.h"

Task<> LoadScene(std::string key) {
    static int changes = 0;
    auto locations = Content::Locate(key, typeid(ObjectTemplate));
    if (locations.empty()) throw KeyNotFoundException("no such scene: " + key);
    int change = ++changes;
    auto scene = co_await Content::Load<ObjectTemplate>(locations.front());
    if (!scene) throw InvalidOperationException("the scene can't be loaded: " + key);
    // Whoever asked for the change may stand in the old scene; that goes between two frames.
    co_await NextFrameTask();
    if (change != changes) throw TaskCanceledException("another scene was asked for");
    Loop::ClearScene();
    co_await Content::Instantiate(locations.front());
}
