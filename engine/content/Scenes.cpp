#include "engine/content/Scenes.h"

#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include "engine/scene/Loop.h"

Task<> LoadScene(std::string key) {
    auto locations = Content::Locate(key, typeid(ObjectTemplate));
    if (locations.empty()) throw KeyNotFoundException("no such scene: " + key);
    auto scene = co_await Content::Load<ObjectTemplate>(locations.front());
    if (!scene) throw InvalidOperationException("the scene can't be loaded: " + key);
    // Whoever asked for the change may stand in the old scene; that goes between two frames.
    co_await NextFrameTask();
    Loop::ClearScene();
    Atlas::Renew();
    co_await Content::Instantiate(locations.front());
}
