#pragma once
#include <set>
#include <string>

#include "platform/data/JsonValue.h"

namespace Platform {

// Returns the members of a JSON text that no field takes in, as "sheet.column". Reading passes over them, for they may
// be meant for another version. Whoever has written the text may have misspelt them.
std::set<std::string> FindUnknownNames(const JsonValue& json, const FieldType& type);

}
