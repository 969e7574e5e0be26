/*
 * Destroy ends an object's life at once but only queues its memory, which FreeDestroyed deletes
 * when no Keep is left. The Life record outlasts the object while a Ref still points to it.
 */
#include "engine/core/Object.h"

#include <vector>

#include "engine/core/Clock.h"

struct DestroyedObject {
    Object* object;
    int64_t since;  // milliseconds
};
static std::vector<DestroyedObject>& Destroyed() {
    static auto& objects = *new std::vector<DestroyedObject>;  // some are destroyed after all statics
    return objects;
}

Object::Object() : _life(new Life) {}

Object::~Object() {
    _life->alive = false;
    Release(_life);
}

void Destroy(Object& object) {
    Object::Life& life = *object._life;
    if (life.dying || !life.alive) return;
    // Set before Dispose, so that a Destroy from within it returns at once.
    life.dying = true;
    object.Dispose();
    life.alive = false;
    Destroyed().push_back({&object, Clock::Milliseconds()});
}

void FreeDestroyed() {
    constexpr int64_t kLongest = 300'000;  // by then only those wait whom nobody will answer
    std::vector<DestroyedObject> objects;
    // Destructors and ended tasks may destroy more objects; those join the new list, not the one
    // being walked.
    objects.swap(Destroyed());
    for (const auto& [object, since] : objects) {
        if (object->_life->keeps && Clock::Milliseconds() - since > kLongest) EndTasksOf(*object);
        if (object->_life->keeps)
            Destroyed().push_back({object, since});
        else
            delete object;
    }
}
