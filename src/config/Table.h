#pragma once
// One table: its rows in the order of the file, and the row of each id. Rows never move and never die, also when the
// table is read anew, so whoever holds a pointer to one keeps it.
//
//   Table<TableLevel> LevelList;                   LevelList.Load("configs/merge/level");
//   for (const TableLevel& level : LevelList) ...
//   const TableItem* item = items.Find(102);       // null when there is none
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"

namespace Config {

using Platform::Field;
using Ints = std::vector<int>;

namespace Detail {
// Nothing is read and the answer is false when the text is the one that `stamp` remembers, or cannot be read.
bool ReadTable(const std::string& path, size_t& stamp, void* rows, const Platform::FieldType& type);
bool ReadTable(std::string_view json, const std::string& source, void* rows, const Platform::FieldType& type);
void KeepForEver(std::shared_ptr<const void> rows);
void ReportRepeatedId(int id);
}

template <class Row>
class Table {
public:
    using Rows = std::vector<Row>;

    Table() = default;
    // A table that is one of the sheets of a larger text; see FeatureConfig.h.
    explicit Table(const char* key) { Platform::NoteField(key, this); }

    // A table that is missing is empty; one that cannot be read leaves the rows as they were.
    void Load(const std::string& path) {
        auto next = std::make_shared<Rows>();
        if (Detail::ReadTable(path, stamp, next.get(), Platform::fieldType<Rows>)) Take(std::move(next));
    }
    // For tests, and for texts that the caller holds already.
    bool Read(std::string_view json, const std::string& source = "a table") {
        auto next = std::make_shared<Rows>();
        if (!Detail::ReadTable(json, source, next.get(), Platform::fieldType<Rows>)) return false;
        Take(std::move(next));
        stamp = 0;
        return true;
    }

    size_t Count() const { return rows ? rows->size() : 0; }
    bool IsEmpty() const { return Count() == 0; }
    const Row* begin() const { return rows ? rows->data() : nullptr; }
    const Row* end() const { return begin() + Count(); }
    const Row& operator[](size_t index) const { return (*rows)[index]; }
    const Row* At(size_t index) const { return index < Count() ? &(*rows)[index] : nullptr; }
    const Row* First() const { return At(0); }

    // The first row with that id.
    const Row* Find(int id) const {
        if (places.Count() == 0)
            for (size_t i = 0; i < Count(); ++i)
                if (!places.Add(IdOf((*rows)[i]), i)) Detail::ReportRepeatedId(IdOf((*rows)[i]));
        const size_t* place = places.Find(id);
        return place ? &(*rows)[*place] : nullptr;
    }
    template <class Test>
    std::vector<const Row*> Where(Test test) const {
        std::vector<const Row*> chosen;
        for (const Row& row : *this)
            if (test(row)) chosen.push_back(&row);
        return chosen;
    }

private:
    friend struct Platform::FieldTypeOf<Table>;

    static int IdOf(const Row& row) {
        if constexpr (requires { row.id; })
            return row.id;
        else
            return row.Id;
    }
    Rows* Take(std::shared_ptr<Rows> next) {
        rows = std::move(next);
        places.Clear();
        Detail::KeepForEver(rows);
        return rows.get();
    }

    std::shared_ptr<Rows> rows;
    size_t stamp = 0;                                  // of the text that was read
    mutable Platform::OrderedMap<int, size_t> places;  // by id; filled by the first search
};

}

namespace Platform {

template <class Row>
struct FieldTypeOf<Config::Table<Row>> {
    using Table = Config::Table<Row>;
    static constexpr FieldType Make() {
        return {.kind = FieldKind::Maybe,
                .size = sizeof(Table),
                .element = &fieldType<typename Table::Rows>,
                .clear = [](void* table) { *static_cast<Table*>(table) = Table(); },
                .target = [](void* table) -> void* { return static_cast<Table*>(table)->rows.get(); },
                .make = [](void* table) -> void* {
                    return static_cast<Table*>(table)->Take(std::make_shared<typename Table::Rows>());
                }};
    }
};

}
