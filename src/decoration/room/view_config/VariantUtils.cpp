/*
 * Compares, stores and applies sets of typed members without knowing what they belong to; a
 * VariantTarget does the reading and setting. Variants marks the members that differ, Serialize
 * writes the marked ones, Deserialize reads them back and Cover sets them on a target. Convert
 * brings loosely written values into one normal form per kind, so that equal values also compare
 * as equal.
 */
#include "decoration/room/view_config/VariantUtils.h"

#include <algorithm>
#include <string>

#include "decoration/room/view_config/ParticleValues.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"

namespace Game {

namespace {

// Indexed by the value of VariantKind, so the order has to match that enum.
constexpr const char* KindNames[] = {"bool", "int", "uint", "float", "enum", "Vector2", "Vector3", "Curve", "Gradient"};

struct Vector2Cfg {
    Field<float> x{"x"}, y{"y"};
};

template <class T>
std::optional<JsonValue> ConvertNumber(const JsonValue& token) {
    std::string text = token.As<std::string>();
    // Booleans are accepted as numbers, true as 1 and false as 0.
    if (token.GetKind() == JsonValue::Kind::Bool) text = token.As<bool>() ? "1" : "0";
    std::optional<T> number = ParseNumber<T>(text);
    return number ? std::optional(ToJsonValue(*number)) : std::nullopt;
}

template <class Record>
std::optional<JsonValue> ConvertRecord(const JsonValue& token) {
    std::string text = JsonTextOf(token);
    Record record;
    // Without a brace the text is no record, so a bare 5 is refused as a curve.
    if (text.find('{') == text.npos || !ReadJson(text, record)) return std::nullopt;
    // Writing the record out again gives the same form whether the token was an object or a string
    // holding its text.
    return ToJsonValue(record);
}

}

std::optional<JsonValue> VariantUtils::Convert(VariantKind kind, const JsonValue& token) {
    switch (kind) {
        case VariantKind::Bool: {
            std::string text = token.As<std::string>();
            // Besides the two words, numbers count: 0 is false and any other, such as 2, is true.
            if (text == "true" || text == "false") return JsonValue(text == "true");
            std::optional<double> number = ParseNumber<double>(text);
            return number ? std::optional(JsonValue(*number != 0)) : std::nullopt;
        }
        case VariantKind::Int:
        case VariantKind::Enum: return ConvertNumber<int>(token);
        case VariantKind::UInt: return ConvertNumber<uint32_t>(token);
        case VariantKind::Float: return ConvertNumber<float>(token);
        case VariantKind::Vector2: return ConvertRecord<Vector2Cfg>(token);
        case VariantKind::Vector3: return ConvertRecord<VectorCfg>(token);
        case VariantKind::Curve: return ConvertRecord<ParticleCurve>(token);
        case VariantKind::Gradient: return ConvertRecord<ParticleGradient>(token);
    }
    return std::nullopt;
}

JsonValue VariantUtils::Zero(VariantKind kind) {
    // Kinds before Vector2 are scalars and convert from 0; the rest are records and convert from
    // an empty object. The result is dereferenced unchecked, so a new kind must fall on the right
    // side of Vector2.
    return *Convert(kind, kind < VariantKind::Vector2 ? JsonValue(0) : JsonValue(JsonValue::Kind::Object));
}

// Marks members but does not unmark them, so the variant should come in with no member in use.
void VariantUtils::Variants(Variant& variant, const VariantTarget& source, const VariantTarget& changed) {
    for (VariantMember& member : variant) {
        JsonValue value = changed.Get(member);
        if (value == source.Get(member)) continue;
        member.use = true;
        member.value = std::move(value);
    }
}

bool VariantUtils::HasChange(const Variant& variant) {
    return std::ranges::any_of(variant, &VariantMember::use);
}

void VariantUtils::Serialize(JsonValue& object, const Variant& variant) {
    for (const VariantMember& member : variant) {
        if (!member.use) continue;
        JsonValue entry;
        entry.Set("use", true);
        entry.Set("value", member.value);
        object.Set(member.name, std::move(entry));
    }
}

bool VariantUtils::Deserialize(Variant& variant, const JsonValue& object) {
    for (const auto& [key, entry] : object) {
        auto member = std::ranges::find(variant, key, &VariantMember::name);
        // An unknown member or a malformed entry fails the whole variant, whereas a value that
        // does not convert is logged and reading goes on.
        if (member == variant.end() || !entry.IsObject()) return false;
        member->use = true;
        if (std::optional<JsonValue> value = Convert(member->kind, entry["value"])) {
            member->value = std::move(*value);
            continue;
        }
        Log::Error("can not Deserialize {0} {1}", KindNames[static_cast<int>(member->kind)],
                   JsonTextOf(entry["value"]));
        // The member is already in use and needs some value, so one that has none falls back to
        // the zero of its kind.
        if (member->value.IsNull()) member->value = Zero(member->kind);
    }
    return true;
}

// Stops at the first member that the destination refuses; those set before it stay set.
void VariantUtils::Cover(const Variant& variant, VariantTarget& destination) {
    for (const VariantMember& member : variant)
        if (member.use && !destination.Set(member))
            return Log::Error("the property {0} cannot be set to {1}", member.name, JsonTextOf(member.value));
}

}
