#pragma once
// What the inspector shows of running components, managers and models. A class does not know its members at run time,
// so it names those that are worth a look: by a member, or by a getter and, if the value may be changed, a setter.
//
//   feature.Add(InspectedClass::Of<Slider>({
//       {"value", &Slider::Value, &Slider::SetValue},
//       {"max", &Slider::Max},
//   }));
//
// The row counts for derived classes, too. A member, and what a getter points to, is changed in place. A class that has
// a single instance is listed among the managers.
#include <concepts>
#include <functional>
#include <initializer_list>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "debug/inspector/Inspector.h"
#include "framework/Game.h"
#include "platform/core/Object.h"
#include "platform/data/JsonValue.h"

namespace Game {

struct InspectedField {
    // Passes a new value to the setter, which may do anything, so it is called once the panel has been drawn. It is
    // empty while nothing has changed.
    using Write = std::function<void()>;

    const char* name;
    std::function<Write(Inspector& inspector, void* object)> inspect;
};

template <class T>
struct InspectedFieldOf : InspectedField {
    template <class Get>
    InspectedFieldOf(const char* name, Get get)
        : InspectedField{name, [name, get](Inspector& inspector, void* object) -> Write {
                             using Result = std::invoke_result_t<const Get&, T&>;
                             std::conditional_t<std::is_reference_v<Result>, Result, const Result> value =
                                 std::invoke(get, *static_cast<T*>(object));
                             if (!Show(inspector, name, value)) return {};
                             return [] {};
                         }} {}

    template <class Get, class Set>
    InspectedFieldOf(const char* name, Get get, Set set)
        : InspectedField{name, [name, get, set](Inspector& inspector, void* object) -> Write {
                             T& self = *static_cast<T*>(object);
                             auto value = std::invoke(get, self);
                             if (!inspector.Inspect(name, value)) return {};
                             return [&self, set, value] { std::invoke(set, self, value); };
                         }} {}

private:
    template <class Value>
    static bool Show(Inspector& inspector, const char* name, Value& value) {
        if constexpr (std::is_pointer_v<Value>) {
            if (value) return Show(inspector, name, *value);
            inspector.ShowJson(name, {});
        } else if constexpr (std::is_const_v<Value>) {
            inspector.Show(name, value);
        } else {
            return inspector.Inspect(name, value);
        }
        return false;
    }
};

struct InspectedClass {
    std::string name;
    void* (*cast)(Object& object);  // null for an object of another class
    Object* (*instance)();          // null unless there is a single one
    std::vector<InspectedField> fields;

    template <class T>
    static InspectedClass Of(std::initializer_list<InspectedFieldOf<T>> fields) {
        InspectedClass row{Inspector::TypeName(typeid(T)),
                           [](Object& object) -> void* { return dynamic_cast<T*>(&object); },
                           nullptr,
                           {fields.begin(), fields.end()}};
        if constexpr (requires {
                          { T::Instance() } -> std::same_as<T&>;
                      })
            row.instance = []() -> Object* { return &T::Instance(); };
        return row;
    }
};

void AddInspectedClasses(Feature& feature);

}
