#pragma once
// A member of a record, declared with its JSON key and its default value.
//
//   struct Node {
//       Field<int> id{"id"};
//       Field<int> state{"state", 1};
//       Field<std::vector<int>> output{"output"};
//       Field<Place> place{"place"};               // a record inside a record
//   };
//
// A field is used like the value itself and has the same size. Template argument deduction needs help:
// std::max<int>(node.state, 3).
#include <type_traits>
#include <utility>

#include "platform/data/FieldList.h"

namespace Platform {

// For class types the field derives from the value and so has all its methods.
template <class T>
class Field : public T {
public:
    using Wrapped = T;
    explicit Field(const char* key) { NoteField<T>(key, this); }
    Field(const char* key, T initial) : T(std::move(initial)) { NoteField<T>(key, this); }
    using T::operator=;
};

template <class T>
requires std::is_arithmetic_v<T> || std::is_enum_v<T>
class Field<T> {
public:
    using Wrapped = T;
    explicit Field(const char* key, T initial = {}) : value(initial) { NoteField<T>(key, &value); }

    operator const T&() const { return value; }
    operator T&() { return value; }
    Field& operator=(T other) { return value = other, *this; }
    template <class U>
    Field& operator+=(U other) {
        return value += other, *this;
    }
    template <class U>
    Field& operator-=(U other) {
        return value -= other, *this;
    }
    template <class U>
    Field& operator*=(U other) {
        return value *= other, *this;
    }
    template <class U>
    Field& operator/=(U other) {
        return value /= other, *this;
    }
    template <class U>
    Field& operator|=(U other) {
        return value |= other, *this;
    }
    template <class U>
    Field& operator&=(U other) {
        return value &= other, *this;
    }

private:
    T value;
};

}
