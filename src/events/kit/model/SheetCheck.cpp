#include "events/kit/model/SheetCheck.h"

#include <map>

#include "platform/data/Json.h"

namespace Game {

namespace {

const FieldInfo* FindField(const FieldList& fields, const void* record, const void* field) {
    for (const FieldInfo& each : fields)
        if (each.In(record) == field) return &each;
    return nullptr;
}

const FieldInfo* IdIn(const FieldType& row) {
    const FieldInfo* id = row.fields().Find("id", /*anyCase=*/true);
    return id && id->type->kind == FieldKind::Int32 ? id : nullptr;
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

// --- Slips

void SheetCheck::Refuse(const void* sheet, const void* row, const FieldType& type, const void* cell,
                        std::string_view need) {
    const FieldInfo* column = FindField(type.fields(), row, cell);
    slip = Format("{0}, row {1}: {2} is {3}, not {4}", NameOf(FindField(fields, sheets, sheet)),
                  TextOf(row, IdIn(type)), NameOf(column), TextOf(row, column), need);
}

void SheetCheck::RefuseUnless(bool isSound, const void* sheet, std::string_view why) {
    if (slip.empty() && !isSound) slip = Format("{0} {1}", NameOf(FindField(fields, sheets, sheet)), why);
}

bool SheetCheck::AreWeights(const Config::Ints& weights, size_t things) {
    return weights.size() == things && std::ranges::all_of(weights, [](int weight) { return weight >= 0; }) &&
           std::ranges::any_of(weights, [](int weight) { return weight > 0; });
}

// --- The order of the rows

std::vector<size_t> SheetCheck::Sort(std::vector<Place>& places) {
    std::map<std::vector<Config::Ints>, std::vector<size_t>> groups;
    for (size_t i = 0; i < places.size(); ++i) groups[places[i].group].push_back(i);
    std::vector<size_t> order(places.size());
    for (const auto& [group, mine] : groups) {
        std::vector<size_t> rows = mine;
        std::ranges::stable_sort(rows, {}, [&places](size_t row) { return places[row].number; });
        for (size_t i = 0; i < mine.size(); ++i) order[mine[i]] = rows[i];
    }
    if (std::ranges::is_sorted(order)) return {};
    const std::vector<Place> before = places;
    for (size_t i = 0; i < order.size(); ++i) places[i] = before[order[i]];
    return order;
}

bool SheetCheck::Follows(const std::vector<Place>& places, size_t place, Steps steps, int first) {
    const int number = places[place].number;
    for (size_t i = place; i-- > 0;) {
        if (places[i].group != places[place].group) continue;
        const int before = places[i].number;
        return steps == Steps::ByOne ? number == before + 1 : steps == Steps::Up ? number > before : number >= before;
    }
    return steps != Steps::ByOne || number == first;
}

std::string_view SheetCheck::NeedOf(Steps steps) {
    switch (steps) {
        case Steps::ByOne: return "the next number";
        case Steps::Up: return "above that of the row before";
        default: return "at least that of the row before";
    }
}

// --- Ids

void SheetCheck::NoteGroups(const void* sheet, const void* row, const FieldType& type, const void* cell) {
    const FieldInfo* id = IdIn(type);
    if (id && id->In(row) == cell) groupedIds.insert(sheet);
}

void SheetCheck::IdsStandOnce() {
    for (const FieldInfo& field : fields) {
        const void* sheet = field.In(sheets);
        if (!slip.empty() || field.type->kind != FieldKind::Maybe || groupedIds.contains(sheet)) continue;
        const FieldType& list = *field.type->element;
        void* rows = field.type->target(const_cast<void*>(sheet));
        const FieldInfo* id = IdIn(*list.element);
        std::set<int> known;
        for (size_t i = 0; rows && id && i < list.count(rows); ++i) {
            const void* row = list.at(rows, i);
            const void* cell = id->In(row);
            if (!known.insert(*static_cast<const int*>(cell)).second)
                return Refuse(sheet, row, *list.element, cell, "there only once");
        }
    }
}

}
