// What the main thread shares and can destroy: scene objects, components and whatever else derives from
// Object. Only the main thread uses them; others may hold and drop a Ref. A Ref never keeps anything alive.
// Once its object is destroyed it reads as none, everywhere at once, and using it raises
// NullReferenceException; so references in cycles neither leak nor dangle.
//
// The memory of a destroyed object goes at the end of the frame, or when the last Keep of it goes: a task
// that runs on an object holds a Keep, and so may still use the object's own fields for some minutes.
#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/core/Errors.h"

class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    bool Alive() const { return _life->alive; }

protected:
    Object();
    virtual ~Object();
    // Runs once, inside Destroy, while the object still reads as alive.
    virtual void Dispose() {}

private:
    template <class T>
    friend class Ref;
    template <class T>
    friend class Keep;
    friend void Destroy(Object& object);
    friend void FreeDestroyed();

    // Atomic, because a worker may drop the last copy of a callback that holds references.
    struct Life {
        std::atomic<int> refs = 1;  // the object's own and one a Ref
        std::atomic<int> keeps = 0;
        std::atomic<bool> alive = true;
        bool dying = false;
    };
    static void Release(Life* life) {
        if (life->refs.fetch_sub(1, std::memory_order_acq_rel) == 1) delete life;
    }
    Life* const _life;
};

// Runs the object's last hooks and makes every reference to it none. Destroying again does nothing.
void Destroy(Object& object);
// Gives back the memory of destroyed objects that nothing keeps; the frame ends with it.
void FreeDestroyed();
// Whatever they wait for: their next steps never come. Not while an answer is awaited (AwaitedAnswer.h).
void EndTasksOf(const Object& object);

// A reference that may be none. T may be incomplete where a Ref is only declared.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : _object(object), _life(object ? static_cast<const Object*>(object)->_life : nullptr) {
        Hold();
    }
    Ref(T& object) : Ref(&object) {}
    Ref(const Ref& o) : _object(o._object), _life(o._life) { Hold(); }
    Ref(Ref&& o) noexcept
        : _object(std::exchange(o._object, nullptr)), _life(std::exchange(o._life, nullptr)) {}
    template <class U>
    requires(std::convertible_to<U*, T*> && !std::same_as<U, T>) Ref(const Ref<U>& o)
        : _object(o._object), _life(o._life) {
        Hold();
    }
    Ref& operator=(Ref o) noexcept {
        std::swap(_object, o._object);
        std::swap(_life, o._life);
        return *this;
    }
    ~Ref() {
        if (_life) Object::Release(_life);
    }

    // The object, or nullptr when there is none or it has been destroyed.
    T* Get() const { return _life && _life->alive ? _object : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* object = Get()) return *object;
        throw NullReferenceException(typeid(T));
    }
    template <class U>
    Ref<U> As() const {
        return dynamic_cast<U*>(Get());
    }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    template <class U>
    friend class Ref;
    void Hold() {
        if (_life) _life->refs.fetch_add(1, std::memory_order_relaxed);
    }
    T* _object = nullptr;
    Object::Life* _life = nullptr;
};

// Keeps the memory of an object usable, also after it has been destroyed.
template <class T>
class Keep {
public:
    Keep() = default;
    Keep(T& object) : _object(&object) { ++Life()->keeps; }
    Keep(const Keep& o) : _object(o._object) {
        if (_object) ++Life()->keeps;
    }
    Keep(Keep&& o) noexcept : _object(std::exchange(o._object, nullptr)) {}
    Keep& operator=(Keep o) noexcept {
        std::swap(_object, o._object);
        return *this;
    }
    ~Keep() {
        if (_object) --Life()->keeps;
    }
    T* operator->() const { return _object; }
    T& operator*() const { return *_object; }
    explicit operator bool() const { return _object != nullptr; }

private:
    Object::Life* Life() const { return static_cast<const Object*>(_object)->_life; }
    T* _object = nullptr;
};

namespace std {
template <class T>
struct hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return hash<T*>()(ref.Get()); }
};
}  // namespace std
