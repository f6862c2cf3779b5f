#include "debug/inspector/RowReferences.h"

#include "config/KnownTables.h"
#include "platform/core/Clock.h"
#include "platform/data/FieldList.h"

namespace Game {

namespace {

// The field by which the row is looked up, or null.
const Platform::FieldInfo* IdOf(const Platform::FieldType& row) {
    if (row.kind != Platform::FieldKind::Record) return nullptr;
    const Platform::FieldInfo* id = row.fields().Find("id", /*anyCase=*/true);
    return id && id->type->kind == Platform::FieldKind::Int32 ? id : nullptr;
}

}

std::vector<RowReferences::Row> RowReferences::Find(const void* place, const Platform::FieldType& type) {
    constexpr int lowestId = 100;
    if (type.kind != Platform::FieldKind::Int32 || type.names) return {};
    const int id = *static_cast<const int*>(place);
    if (id < lowestId) return {};
    Refresh();
    std::vector<Row> found;
    if (const std::vector<Row>* same = rows.Find(id))
        for (const Row& row : *same)
            if (IdOf(*row.type)->In(row.row) != place) found.push_back(row);
    return found;
}

void RowReferences::Refresh() {
    const int64_t frame = Clock::FrameNumber();
    if (std::exchange(lookedAt, frame) == frame) return;
    const auto& tables = Config::KnownTables::Instance().bySource;
    size_t next = tables.Count();
    for (const auto& [source, known] : tables) next = next * 31 + reinterpret_cast<size_t>(known.list);
    if (next == stamp) return;
    stamp = next;
    rows.Clear();
    for (const auto& [source, known] : tables) {
        const Platform::FieldInfo* id = IdOf(*known.type->element);
        for (size_t i = 0, count = id ? known.type->count(known.list) : 0; i < count; ++i) {
            void* row = known.type->at(known.list, i);
            rows[*static_cast<int*>(id->In(row))].push_back({&source, row, known.type->element});
        }
    }
}

}
