#pragma once
// Records, lists and maps as JSON text and back. What a record holds is known from its fields (Field.h), so any of them
// can be read and written as it is; text of an unknown form is read into a JsonValue.
//
//   std::vector<Row> rows;
//   if (!ReadJson(text, rows, {.source = "levels"})) return;    // the log says where and why
//   std::string text = WriteJson(rows);
//
// Reading leaves alone what the text does not name or gives as null, and passes over keys without a field. Numbers may
// stand in quotes, and so may whole records and lists. A value that cannot be converted ends the reading; what came
// before it stays.
#include <string>
#include <string_view>

#include "platform/data/FieldList.h"

namespace Platform {

struct JsonReading {
    bool anyCase = false;          // a key without a field of that very name takes one that differs in letter case
    bool append = false;           // lists and maps keep what they hold and get the new entries behind it
    bool dropBroken = false;       // what cannot be converted costs only the record in the list where it stands
    std::string_view source = {};  // what the text is, for the log
};

struct JsonWriting {
    bool omitNull = false;     // leaves out members that are none; in lists and maps none always stands as null
    bool shortFloats = false;  // a whole float is written 3 and not 3.0
};

[[nodiscard]] bool ReadJson(std::string_view text, void* value, const FieldType& type, const JsonReading& options);
void AppendJson(std::string& out, const void* value, const FieldType& type, const JsonWriting& options);

template <class T>
[[nodiscard]] bool ReadJson(std::string_view text, T& value, const JsonReading& options = {}) {
    return ReadJson(text, &value, fieldType<T>, options);
}
template <class T>
void AppendJson(std::string& out, const T& value, const JsonWriting& options = {}) {
    AppendJson(out, &value, fieldType<T>, options);
}
template <class T>
std::string WriteJson(const T& value, const JsonWriting& options = {}) {
    std::string out;
    AppendJson(out, &value, fieldType<T>, options);
    return out;
}

}
