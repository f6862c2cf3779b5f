#pragma once
// A variant says how an object differs from its template, property by property. Authors record and write it; the game
// reads it and applies it.
#include <optional>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "platform/data/JsonValue.h"

namespace Game {

enum class VariantKind { Bool, Int, UInt, Float, Enum, Vector2, Vector3, Curve, Gradient };

// Overrides the target's property of the same name while `use` is set.
struct VariantMember {
    std::string_view name;
    VariantKind kind;
    bool use = false;
    JsonValue value = {};  // in the form that VariantUtils::Convert returns
};

// The order of the members is the order of writing and applying.
using Variant = std::vector<VariantMember>;

// An object whose properties are reached by name.
class VariantTarget {
public:
    virtual JsonValue Get(const VariantMember& member) const = 0;
    virtual bool Set(const VariantMember& member) = 0;  // returns false if it does not take that property or value

protected:
    ~VariantTarget() = default;
};

class VariantUtils {
public:
    static void Variants(Variant& variant, const VariantTarget& source, const VariantTarget& changed);
    static bool HasChange(const Variant& variant);
    static void Serialize(JsonValue& object, const Variant& variant);
    // Stops and returns false at a key that names no member or holds no object. A value of the wrong kind is logged.
    [[nodiscard]] static bool Deserialize(Variant& variant, const JsonValue& object);
    static void Cover(const Variant& variant, VariantTarget& destination);  // logs and stops at the first failure

    // Returns the one form in which a value of that kind is kept and compared, or none if it is of another kind.
    static std::optional<JsonValue> Convert(VariantKind kind, const JsonValue& token);
    static JsonValue Zero(VariantKind kind);
};

}
