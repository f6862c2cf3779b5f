/*
 * Implements a JSON tree in which scalars are held as text and the children of lists and objects
 * share one vector of members. Lookups are linear and never fail: they return a shared null, so
 * they can be chained. Set and Add first turn a value of another kind into the container they
 * need.
 */
#include "platform/data/JsonValue.h"

#include <algorithm>
#include <cmath>

#include "platform/core/Format.h"

namespace Platform {

// Defaulted here and not in the class, where Member is still incomplete and the vector could not
// be built or destroyed.
JsonValue::JsonValue() = default;
JsonValue::JsonValue(Kind kind, std::string text) : kind(kind), text(std::move(text)) {}
JsonValue::JsonValue(bool value) : kind(Kind::Bool), text(value ? "true" : "false") {}
JsonValue::JsonValue(double value) : kind(Kind::Number), text(std::isfinite(value) ? NumberText(value) : "0") {}
JsonValue::JsonValue(std::string value) : kind(Kind::Text), text(std::move(value)) {}
JsonValue::JsonValue(const char* value) : kind(Kind::Text), text(value) {}
JsonValue::JsonValue(const JsonValue&) = default;
JsonValue::JsonValue(JsonValue&&) noexcept = default;
JsonValue& JsonValue::operator=(const JsonValue&) = default;
JsonValue& JsonValue::operator=(JsonValue&&) noexcept = default;
JsonValue::~JsonValue() = default;

// Compares spelling and order: 1 differs from 1.0, and objects with the same members in another
// order are unequal.
bool JsonValue::operator==(const JsonValue& other) const {
    return kind == other.kind && text == other.text && members == other.members;
}

size_t JsonValue::Count() const {
    return members.size();
}

const JsonValue::Member* JsonValue::begin() const {
    return members.data();
}

const JsonValue::Member* JsonValue::end() const {
    return members.data() + members.size();
}

bool JsonValue::Has(std::string_view key) const {
    // A member holding null counts as present, which operator[] alone cannot tell.
    return IsObject() && std::any_of(begin(), end(), [&](const Member& member) { return member.key == key; });
}

const JsonValue& JsonValue::operator[](std::string_view key) const {
    static const JsonValue none;
    if (IsObject())
        for (const Member& member : members)
            if (member.key == key) return member.value;
    return none;
}

const JsonValue& JsonValue::operator[](size_t index) const {
    static const JsonValue none;
    // Also reaches the members of an object, by position.
    return index < members.size() ? members[index].value : none;
}

JsonValue& JsonValue::Set(std::string_view key, JsonValue value) {
    // Discards the former scalar or list.
    if (!IsObject()) *this = JsonValue(Kind::Object);
    for (Member& member : members)
        if (member.key == key) return member.value = std::move(value);
    // The returned reference lasts until the next member is added, which may move them all.
    return members.emplace_back(Member{std::string(key), std::move(value)}).value;
}

JsonValue& JsonValue::Add(JsonValue value) {
    if (!IsList()) *this = JsonValue(Kind::List);
    return members.emplace_back(Member{{}, std::move(value)}).value;
}

}
