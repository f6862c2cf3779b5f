#pragma once
// JSON serialisation of records, lists and maps, driven by their fields (Field.h). Use JsonValue for data without a
// fixed shape.
//
//   std::vector<Row> rows;
//   if (!ReadJson(text, rows, {.source = "levels"})) return;    // the log says where and why
//   std::string text = WriteJson(rows);
//
// Reading keeps the current value of members that are absent or null and ignores unknown keys. Numbers, records and
// lists may also be given as quoted strings. A value that cannot be converted stops the read; earlier values stay.
#include <string>
#include <string_view>

#include "platform/data/FieldList.h"

namespace Platform {

struct JsonReading {
    bool anyCase = false;          // falls back to a case-insensitive match of keys
    bool append = false;           // appends to lists and maps instead of replacing them
    bool dropBroken = false;       // a bad value drops only its own record from the list
    std::string_view source = {};  // names the input in log messages
};

struct JsonWriting {
    bool omitNull = false;     // omits null members; null elements of lists and maps are always written
    bool shortFloats = false;  // a whole float is written 3 and not 3.0
};

[[nodiscard]] bool ReadJson(std::string_view text, void* value, const FieldType& type, const JsonReading& options);
// Stores a number given as text, also as 3.0 or 1e3. Returns false and changes nothing if it does not fit the kind.
bool StoreNumber(void* place, FieldKind kind, std::string_view text);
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
