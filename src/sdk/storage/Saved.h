#pragma once
// A number, flag or text of a saved record. It is used like the value itself; assigning a different value counts one
// change. Reading a save fills it without counting.
//
//   Saved<int> level{"level"};              SavedNow<uint64_t> playerId{"playerId"};   // saved with the next frame
//   home.level += 1;                        int level = home.level;                    // `auto` would not compile
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/data/FieldList.h"
#include "sdk/storage/Changes.h"

namespace Sdk {

template <class T, bool atOnce = false>
class Saved {
    static constexpr bool isText = std::is_same_v<T, std::string>;
    template <class Result>
    static constexpr bool isWhole = std::is_integral_v<T>&& std::is_integral_v<Result>;

public:
    using Wrapped = T;
    explicit Saved(const char* key) { Platform::NoteField<T>(key, &value); }
    Saved(const Saved&) = delete;  // a copy would count changes of nothing

    const T& Get() const { return value; }
    operator const T&() const { return value; }
    operator std::string_view() const requires isText { return value; }
    bool empty() const requires isText { return value.empty(); }

    Saved& operator=(const Saved& other) { return *this = other.value; }
    template <class U>
    requires std::is_assignable_v<T&, U> || std::is_enum_v<std::remove_cvref_t<U>> Saved& operator=(U&& other) {
        if constexpr (isText) {
            if (value == std::string_view(other)) return *this;
            value = std::forward<U>(other);
        } else {
            T next = static_cast<T>(other);
            if (value == next) return *this;
            value = next;
        }
        ++storageChanges.localVersion;
        if constexpr (atOnce) storageChanges.syncForce = true;
        return *this;
    }
    // Whole numbers stop at the ends of their range.
    template <class U>
    Saved& operator+=(const U& other) {
        if constexpr (isWhole<decltype(value + other)>) {
            T sum;
            return *this = __builtin_add_overflow(value, +other, &sum) ? Limit(+other > 0) : sum;
        } else {
            return *this = static_cast<T>(value + other);
        }
    }
    template <class U>
    Saved& operator-=(const U& other) {
        if constexpr (isWhole<decltype(value - other)>) {
            T rest;
            return *this = __builtin_sub_overflow(value, +other, &rest) ? Limit(!(+other > 0)) : rest;
        } else {
            return *this = static_cast<T>(value - other);
        }
    }
    template <class U>
    Saved& operator|=(const U& other) {
        return *this = static_cast<T>(value | other);
    }
    Saved& operator++() { return *this += T(1); }
    Saved& operator--() { return *this -= T(1); }

    friend bool operator==(const Saved& a, std::string_view b) requires isText { return a.value == b; }

private:
    static T Limit(bool isUpper) { return isUpper ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min(); }

    T value{};
};

template <class T>
using SavedNow = Saved<T, true>;

}
