#pragma once
// A JSON document without a fixed shape. It preserves member order and the spelling of numbers, so it can be read,
// edited and written back otherwise unchanged. Missing members read as null.
//
//   JsonValue answer;
//   if (ReadJson(text, answer) && answer["force"]["google"].As<bool>()) ...
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/core/Number.h"
#include "platform/data/FieldType.h"

namespace Platform {

class JsonValue {
public:
    enum class Kind : uint8_t { Null, Bool, Number, Text, List, Object };
    struct Member;

    JsonValue();
    explicit JsonValue(Kind kind, std::string text = {});
    template <class T>
    requires std::is_integral_v<T> JsonValue(T value) : JsonValue(Kind::Number, std::to_string(value)) {}
    JsonValue(bool value);
    JsonValue(double value);
    JsonValue(std::string value);
    JsonValue(const char* value);
    JsonValue(const JsonValue&);
    JsonValue(JsonValue&&) noexcept;
    JsonValue& operator=(const JsonValue&);
    JsonValue& operator=(JsonValue&&) noexcept;
    ~JsonValue();

    Kind GetKind() const { return kind; }
    bool IsNull() const { return kind == Kind::Null; }
    bool IsObject() const { return kind == Kind::Object; }
    bool IsList() const { return kind == Kind::List; }

    // Returns the number (quoted or not), bool or string, or the fallback for any other type.
    template <class T>
    T As(T fallback = {}) const {
        if constexpr (std::is_same_v<T, bool>)
            return text == "true" || (text != "false" && fallback);
        else if constexpr (std::is_arithmetic_v<T>)
            return ParseNumber<T>(text).value_or(fallback);
        else
            return kind == Kind::Null || kind >= Kind::List ? std::move(fallback) : T(text);
    }

    // Members of an object, entries of a list.
    size_t Count() const;
    const Member* begin() const;
    const Member* end() const;
    bool Has(std::string_view key) const;
    const JsonValue& operator[](std::string_view key) const;
    const JsonValue& operator[](size_t index) const;
    // Appends a new member or replaces one in place. A value that is not an object is turned into one first.
    JsonValue& Set(std::string_view key, JsonValue value);
    JsonValue& Add(JsonValue value);

    bool operator==(const JsonValue&) const;

private:
    Kind kind = Kind::Null;
    std::string text;  // of a number as it was written
    std::vector<Member> members;
};

struct JsonValue::Member {
    std::string key;  // empty in lists
    JsonValue value;
    bool operator==(const Member&) const = default;
};

template <>
struct FieldTypeOf<JsonValue> {
    static constexpr FieldType Make() { return {.kind = FieldKind::Json, .size = sizeof(JsonValue)}; }
};

}
