#pragma once

namespace Framework {

// A question that a lower storey asks and one feature of a higher storey answers. The class itself answers as if that
// feature did not exist. The feature derives from it and calls feature.Provide<Derived>(), or Use() on an object of its
// own; when that object is destroyed, the base class answers again.
//
//   class FlashSale : public Replaceable<FlashSale> { virtual bool IsOpen() const { return false; } };
//   if (FlashSale::Get().IsOpen()) ...
template <class T>
class Replaceable {
public:
    static T& Get() {
        static T fallback;
        return provider ? *Find() : fallback;
    }
    // Returns the provider, or null if there is none. Abstract classes have only this accessor.
    static T* Find() { return static_cast<T*>(provider); }

    static bool IsProvided() { return provider; }

    void Use() { provider = this; }

    Replaceable() = default;
    Replaceable(const Replaceable&) = delete;
    virtual ~Replaceable() {
        if (provider == this) provider = nullptr;
    }

private:
    static inline Replaceable* provider = nullptr;
};

}
