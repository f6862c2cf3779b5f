#pragma once
// Run-time type information for record fields. JSON, clearing, comparing and inspecting are ordinary code over these
// descriptions, so they are compiled only once.
//
// To add a type, specialise FieldTypeOf; OrderedMap.h has an example. Any other class is treated as a record.
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "platform/core/Wrapper.h"
#include "platform/data/EnumNames.h"

namespace Platform {

class FieldList;
template <class Record>
const FieldList& FieldsOf();

enum class FieldKind : uint8_t {
    Bool,
    Int8,
    Int16,
    Int32,
    Int64,
    UInt8,
    UInt16,
    UInt32,
    UInt64,
    Single,
    Double,
    Text,
    Json,
    Record,
    List,
    Map,
    Maybe
};

struct FieldType {
    FieldKind kind;
    uint32_t size = 0;
    const FieldType* element = nullptr;  // of lists, maps and Maybe
    const FieldType* key = nullptr;      // of maps: a text or a whole number

    const FieldList& (*fields)() = nullptr;             // of records
    const std::type_info* info = nullptr;               // of records
    const std::vector<EnumName>& (*names)() = nullptr;  // of enums, whose kind is that of their numbers

    // Lists and maps. Pointers from `at`, `append` and `place` are valid until the container changes.
    size_t (*count)(const void* container) = nullptr;
    void* (*at)(void* container, size_t index) = nullptr;  // the element, or the value of the map's entry
    const void* (*keyAt)(const void* map, size_t index) = nullptr;
    void* (*append)(void* list) = nullptr;
    void (*dropLast)(void* list) = nullptr;
    void* (*place)(void* map, const void* key) = nullptr;  // inserts or resets the value of that key
    void (*clear)(void* container) = nullptr;              // also resets a Maybe

    // Maybe: optional values and pointers that own their target.
    void* (*target)(void* maybe) = nullptr;  // null when there is none
    void* (*make)(void* maybe) = nullptr;    // puts a new value in

    bool IsNumber() const { return kind >= FieldKind::Int8 && kind <= FieldKind::Double; }
};

template <class T>
struct FieldTypeOf {
    static constexpr FieldType Make() {
        static_assert(std::is_class_v<T>, "this type cannot be a field");
        return {.kind = FieldKind::Record, .size = sizeof(T), .fields = &FieldsOf<T>, .info = &typeid(T)};
    }
};

template <class T>
inline constexpr FieldType fieldType = FieldTypeOf<T>::Make();

template <class T>
requires std::is_arithmetic_v<T>
struct FieldTypeOf<T> {
    static constexpr FieldKind Kind() {
        if (std::is_same_v<T, bool>) return FieldKind::Bool;
        if (std::is_floating_point_v<T>) return sizeof(T) == 4 ? FieldKind::Single : FieldKind::Double;
        FieldKind first = std::is_signed_v<T> ? FieldKind::Int8 : FieldKind::UInt8;
        int step = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3;
        return static_cast<FieldKind>(static_cast<int>(first) + step);
    }
    static constexpr FieldType Make() { return {.kind = Kind(), .size = sizeof(T)}; }
};

template <class T>
requires std::is_enum_v<T>
struct FieldTypeOf<T> {
    static constexpr FieldType Make() {
        FieldType type = FieldTypeOf<std::underlying_type_t<T>>::Make();
        type.names = &NamesOf<T>;
        return type;
    }
};

// A wrapper has the same layout as the value it wraps.
template <Wrapper T>
struct FieldTypeOf<T> : FieldTypeOf<typename T::Wrapped> {};

template <>
struct FieldTypeOf<std::string> {
    static constexpr FieldType Make() { return {.kind = FieldKind::Text, .size = sizeof(std::string)}; }
};

template <class T>
struct FieldTypeOf<std::vector<T>> {
    using List = std::vector<T>;
    static constexpr FieldType Make() {
        static_assert(!std::is_same_v<T, bool>, "its elements have no address; use std::vector<uint8_t>");
        return {.kind = FieldKind::List,
                .size = sizeof(List),
                .element = &fieldType<T>,
                .count = [](const void* list) { return static_cast<const List*>(list)->size(); },
                .at = [](void* list, size_t i) -> void* { return static_cast<List*>(list)->data() + i; },
                .append = [](void* list) -> void* { return &static_cast<List*>(list)->emplace_back(); },
                .dropLast = [](void* list) { static_cast<List*>(list)->pop_back(); },
                .clear = [](void* list) { static_cast<List*>(list)->clear(); }};
    }
};

namespace Detail {
template <class Maybe, class T, class Maker>
constexpr FieldType MaybeType(Maker make) {
    return {.kind = FieldKind::Maybe,
            .size = sizeof(Maybe),
            .element = &fieldType<T>,
            .clear = [](void* maybe) { static_cast<Maybe*>(maybe)->reset(); },
            .target = [](void* maybe) -> void* {
                return *static_cast<Maybe*>(maybe) ? &**static_cast<Maybe*>(maybe) : nullptr;
            },
            .make = make};
}
}

template <class T>
struct FieldTypeOf<std::optional<T>> {
    static constexpr FieldType Make() {
        return Detail::MaybeType<std::optional<T>, T>(
            [](void* maybe) -> void* { return &static_cast<std::optional<T>*>(maybe)->emplace(); });
    }
};
template <class T>
struct FieldTypeOf<std::shared_ptr<T>> {
    static constexpr FieldType Make() {
        return Detail::MaybeType<std::shared_ptr<T>, T>([](void* maybe) -> void* {
            return (*static_cast<std::shared_ptr<T>*>(maybe) = std::make_shared<T>()).get();
        });
    }
};
template <class T>
struct FieldTypeOf<std::unique_ptr<T>> {
    static constexpr FieldType Make() {
        return Detail::MaybeType<std::unique_ptr<T>, T>([](void* maybe) -> void* {
            return (*static_cast<std::unique_ptr<T>*>(maybe) = std::make_unique<T>()).get();
        });
    }
};

}
