#pragma once
// A dynamically typed value, used for event data. Reading it as the wrong type returns a default; an enum also reads as
// an integer and any number as a double. An empty Value is different from an empty list.
#include <any>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "platform/core/Object.h"
#include "platform/core/Wrapper.h"

namespace Platform {

class Value {
public:
    using List = std::vector<Value>;

    Value() = default;
    Value(std::nullptr_t) {}
    Value(bool value) : data(value) {}
    template <class T>
    requires(std::is_integral_v<T> && !std::is_same_v<T, bool>) || std::is_enum_v<T> Value(T value)
        : data(static_cast<int64_t>(value)) {}
    Value(double value) : data(value) {}
    Value(float value) : data(static_cast<double>(value)) {}
    Value(const char* value) : data(std::string(value)) {}
    Value(std::string value) : data(std::move(value)) {}
    Value(std::string_view value) : data(std::string(value)) {}
    Value(List list) : data(std::make_shared<List>(std::move(list))) {}
    // Holds any copyable type. A raw pointer to an Object is stored as a Ref; see AsObject.
    template <class T>
    requires std::is_base_of_v<Object, T> Value(T* object) : data(std::any(Ref<Object>(object))) {}
    template <class T>
    Value(const Ref<T>& object) : data(std::any(Ref<Object>(object))) {}
    template <class T>
    requires(!std::is_base_of_v<Object, T>) Value(T*)
    = delete;  // would read as a bool, and nobody would know when it dies
    template <Wrapper T>
    Value(const T& wrapper) : Value(static_cast<const typename T::Wrapped&>(wrapper)) {}
    template <class T>
    requires(std::is_class_v<T> && !Wrapper<T> && !std::is_same_v<T, Value> && !std::is_same_v<T, std::string> &&
             !std::is_same_v<T, List>) Value(T object)
        : data(std::any(std::move(object))) {}

    bool IsNone() const { return data.index() == 0; }
    bool IsNumber() const { return std::holds_alternative<int64_t>(data) || std::holds_alternative<double>(data); }
    bool IsText() const { return std::holds_alternative<std::string>(data); }

    // Returns the value as T, or the fallback if it holds another type.
    template <class T>
    T As(T fallback = {}) const {
        if constexpr (std::is_same_v<T, bool>) {
            if (auto* b = std::get_if<bool>(&data)) return *b;
        } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            if (auto* i = std::get_if<int64_t>(&data)) return static_cast<T>(*i);
        } else if constexpr (std::is_floating_point_v<T>) {
            if (auto* d = std::get_if<double>(&data)) return static_cast<T>(*d);
            if (auto* i = std::get_if<int64_t>(&data)) return static_cast<T>(*i);
        } else if constexpr (std::is_same_v<T, std::string>) {
            if (auto* s = std::get_if<std::string>(&data)) return *s;
        } else {
            if (auto* a = std::get_if<std::any>(&data))
                if (auto* object = std::any_cast<T>(a)) return *object;
        }
        return fallback;
    }
    // Returns the Object that was stored by pointer or Ref. Returns null if it was destroyed or is not a T.
    template <class T>
    T* AsObject() const {
        auto* a = std::get_if<std::any>(&data);
        auto* ref = a ? std::any_cast<Ref<Object>>(a) : nullptr;
        return ref ? dynamic_cast<T*>(ref->Get()) : nullptr;
    }
    const List* AsList() const {
        auto* list = std::get_if<std::shared_ptr<List>>(&data);
        return list ? list->get() : nullptr;
    }

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, std::shared_ptr<List>, std::any> data;
};

}
