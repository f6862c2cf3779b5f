#pragma once
// A dynamically typed value, used for event data. Reading it as the wrong type returns a default; an enum also reads as
// an integer and any number as a double. An empty Value is different from an empty list.
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "platform/core/Counted.h"
#include "platform/core/Object.h"
#include "platform/core/Wrapper.h"

namespace Platform {

class Value {
public:
    using List = std::vector<Value>;

    Value() = default;
    Value(std::nullptr_t) {}
    Value(bool value) : kind(Kind::Bool), whole(value) {}
    template <class T>
    requires(std::is_integral_v<T> && !std::is_same_v<T, bool>) || std::is_enum_v<T> Value(T value)
        : kind(Kind::Whole),
    whole(static_cast<int64_t>(value)) {}
    Value(double value) : kind(Kind::Real), real(value) {}
    Value(float value) : kind(Kind::Real), real(value) {}
    Value(const char* value);
    Value(std::string value);
    Value(std::string_view value);
    Value(List list);
    // Holds any copyable type. A raw pointer to an Object is stored as a Ref; see AsObject.
    template <class T>
    requires std::is_base_of_v<Object, T> Value(T* object) : Value(Ref<Object>(object)) {}
    template <class T>
    Value(const Ref<T>& object) : Value(Ref<Object>(object)) {}
    Value(const Ref<Object>& object);
    template <class T>
    requires(!std::is_base_of_v<Object, T>) Value(T*)
    = delete;  // would read as a bool, and nobody would know when it dies
    template <Wrapper T>
    Value(const T& wrapper) : Value(static_cast<const typename T::Wrapped&>(wrapper)) {}
    template <class T>
    requires(std::is_class_v<T> && !Wrapper<T> && !std::is_same_v<T, Value> && !std::is_same_v<T, std::string> &&
             !std::is_same_v<T, List>) Value(T object)
        : kind(Kind::Boxed), box(new Box<T>(std::move(object))) {}

    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;
    ~Value();

    bool IsNone() const { return kind == Kind::None; }
    bool IsNumber() const { return kind == Kind::Whole || kind == Kind::Real; }

    // Returns the value as T, or the fallback if it holds another type.
    template <class T>
    T As(T fallback = {}) const {
        if constexpr (std::is_same_v<T, bool>) {
            if (kind == Kind::Bool) return whole != 0;
        } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            if (kind == Kind::Whole) return static_cast<T>(whole);
        } else if constexpr (std::is_floating_point_v<T>) {
            if (kind == Kind::Real) return static_cast<T>(real);
            if (kind == Kind::Whole) return static_cast<T>(whole);
        } else if constexpr (std::is_same_v<T, std::string>) {
            if (kind == Kind::Text) return text;
        } else {
            if (const T* object = Unbox<T>()) return *object;
        }
        return fallback;
    }
    // Returns the Object that was stored by pointer or Ref. Returns null if it was destroyed or is not a T.
    template <class T>
    T* AsObject() const {
        return dynamic_cast<T*>(Target());
    }
    const List* AsList() const;

private:
    // Most sources include this header, and a std::variant with a std::any would slow down the compiling of each.
    enum class Kind : uint8_t { None, Bool, Whole, Real, Text, Boxed };

    // Copies of a value share their box, whose content never changes.
    template <class T>
    struct Box final : Detail::Counted {
        explicit Box(T&& content) : content(std::move(content)) {}
        T content;
    };
    template <class T>
    const T* Unbox() const {
        const Detail::Counted* held = box.Get();
        return held && typeid(*held) == typeid(Box<T>) ? &static_cast<const Box<T>*>(held)->content : nullptr;
    }
    Object* Target() const;

    Kind kind = Kind::None;
    union {
        int64_t whole = 0;
        double real;
    };
    std::string text;
    Detail::CountedPointer box;
};

}
