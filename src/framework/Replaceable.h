#pragma once

namespace Framework {

// Something that a later feature brings, and that others ask for before it is there. The class itself answers as if
// there were no such feature; the feature derives from it and calls Use, and with its end the class answers again.
//
//   class FlashSale : public Replaceable<FlashSale> { virtual bool IsOpen() const { return false; } };
//   if (FlashSale::Get().IsOpen()) ...
template <class T>
class Replaceable {
public:
    static T& Get() {
        static T usual;
        return used ? static_cast<T&>(*used) : usual;
    }
    void Use() { used = this; }
    Replaceable() = default;
    Replaceable(const Replaceable&) = delete;
    virtual ~Replaceable() {
        if (used == this) used = nullptr;
    }

private:
    static inline Replaceable* used = nullptr;
};

}
