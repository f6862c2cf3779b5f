#include "platform/data/UnknownNames.h"

#include "platform/data/FieldList.h"

namespace Platform {

namespace {

void FindNames(const JsonValue& value, const FieldType* type, const std::string& place, std::set<std::string>& found) {
    while (type->kind == FieldKind::Maybe) type = type->element;
    const bool isRecord = type->kind == FieldKind::Record;
    if (!isRecord && type->kind != FieldKind::List && type->kind != FieldKind::Map) return;
    for (const auto& [key, member] : value) {
        const std::string inside = type->kind == FieldKind::List ? place : place.empty() ? key : place + '.' + key;
        const FieldInfo* field = isRecord ? type->fields().Find(key, /*anyCase=*/true) : nullptr;
        if (isRecord && !field)
            found.insert(inside);
        else
            FindNames(member, field ? field->type : type->element, inside, found);
    }
}

}

std::set<std::string> FindUnknownNames(const JsonValue& json, const FieldType& type) {
    std::set<std::string> found;
    FindNames(json, &type, "", found);
    return found;
}

}
