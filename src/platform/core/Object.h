#pragma once
// Object is the base of everything that can be destroyed while others still point at it: nodes, components, windows,
// records. Ref<T> is a weak pointer to an Object that reads as null once the target is gone. Dereferencing a null Ref
// throws, which is logged and ends only the current callback. Main thread only.
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

namespace Platform {

class Object;

namespace Detail {
struct Life {
    Object* object;
    uint32_t uses;
    uint32_t copyIndex;  // scratch space for Node::Copy
};
[[noreturn]] void ThrowNothing();
}

class Object {
public:
    Object() = default;
    Object(const Object&) noexcept {}  // a copy is a new object with no references to it
    Object& operator=(const Object&) noexcept { return *this; }
    virtual ~Object();

    // Returns the control block shared with all Refs, creating it on first use.
    Detail::Life* GetLife() const { return life ? life : BeginLife(); }
    Detail::Life* KnownLife() const { return life; }  // null if no Ref was ever taken

protected:
    // Nulls every Ref to this object. The destructor always calls it.
    void EndLife();

private:
    Detail::Life* BeginLife() const;

    mutable Detail::Life* life = nullptr;
};

// An untyped weak reference, for holders that only need to know whether the target is alive.
class LifeRef {
public:
    LifeRef() = default;
    LifeRef(const Object* object) : life(object ? object->GetLife() : nullptr) { Use(); }
    LifeRef(const LifeRef& other) : life(other.life) { Use(); }
    LifeRef(LifeRef&& other) noexcept : life(std::exchange(other.life, nullptr)) {}
    LifeRef& operator=(LifeRef other) noexcept {
        std::swap(life, other.life);
        return *this;
    }
    ~LifeRef() {
        if (life && --life->uses == 0) delete life;
    }

    bool operator==(const LifeRef& other) const { return life == other.life; }
    bool IsAlive() const { return life && life->object; }
    size_t Hash() const { return reinterpret_cast<uintptr_t>(life) / alignof(Detail::Life); }
    bool WasSet() const { return life != nullptr; }
    Object* Target() const { return life ? life->object : nullptr; }

private:
    void Use() {
        if (life) ++life->uses;
    }
    Detail::Life* life = nullptr;
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : life(target), target(target) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return life.IsAlive() ? target : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!life.IsAlive()) [[unlikely]]
            Detail::ThrowNothing();
        return *target;
    }
    explicit operator bool() const { return life.IsAlive(); }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    LifeRef life;
    T* target = nullptr;
};

}
