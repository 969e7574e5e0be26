#include "engine/core/Object.h"

#include <vector>

static std::vector<Object*>& Destroyed() {
    static std::vector<Object*>& objects = *new std::vector<Object*>;  // some are destroyed after all statics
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
    life.dying = true;
    object.Dispose();
    life.alive = false;
    Destroyed().push_back(&object);
}

void FreeDestroyed() {
    std::vector<Object*> objects;
    objects.swap(Destroyed());
    for (Object* object : objects) {
        if (object->_life->keeps)
            Destroyed().push_back(object);
        else
            delete object;
    }
}
