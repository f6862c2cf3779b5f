#include "events/kit/model/SheetCheck.h"

#include "platform/data/Json.h"

namespace Game {

namespace {

const FieldInfo* FindField(const FieldList& fields, const void* record, const void* field) {
    for (const FieldInfo& each : fields)
        if (each.In(record) == field) return &each;
    return nullptr;
}

std::string TextOf(const void* record, const FieldInfo* field) {
    std::string text;
    if (field) AppendJson(text, field->In(record), *field->type, {});
    return text;
}

std::string_view NameOf(const FieldInfo* field) {
    return field ? field->key : std::string_view("?");
}

}

void SheetCheck::Refuse(const void* sheet, const void* row, const FieldType& type, const void* cell,
                        std::string_view need) {
    const FieldList& columns = type.fields();
    const FieldInfo* column = FindField(columns, row, cell);
    slip = Format("{0}, row {1}: {2} is {3}, not {4}", NameOf(FindField(fields, sheets, sheet)),
                  TextOf(row, columns.Find("id", /*anyCase=*/true)), NameOf(column), TextOf(row, column), need);
}

void SheetCheck::RefuseUnless(bool isSound, const void* sheet, std::string_view why) {
    if (slip.empty() && !isSound) slip = Format("{0} {1}", NameOf(FindField(fields, sheets, sheet)), why);
}

bool SheetCheck::AreWeights(const Config::Ints& weights, size_t things) {
    return weights.size() <= things && std::ranges::all_of(weights, [](int weight) { return weight >= 0; }) &&
           std::ranges::any_of(weights, [](int weight) { return weight > 0; });
}

}
