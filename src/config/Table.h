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
// Rows are read only from a text that is not the one that `stamp` remembers.
enum class Text { Unreadable, Known, New };
Text ReadTable(const std::string& path, size_t& stamp, void* rows, const Platform::FieldType& type);
bool ReadTable(std::string_view json, const std::string& source, void* rows, const Platform::FieldType& type);
// Tells KnownTables of them.
void NoteRows(const std::string& source, void* rows, const Platform::FieldType& type);
// Tells MissingTables of one that the game cannot do without.
void NoteNeeded(const std::string& path, bool isMissing);
void LogLeftOut(const void* row, const Platform::FieldType& type);

// The part of a table that does not depend on the type of its rows, and so is compiled only once.
struct AnyTable {
    AnyTable();
    AnyTable(const AnyTable&);
    AnyTable(AnyTable&&) noexcept;
    AnyTable& operator=(const AnyTable&);
    AnyTable& operator=(AnyTable&&) noexcept;
    ~AnyTable();

    // Keeps a new vector of rows for ever and returns it.
    void* Take(void* next);
    // Returns the position of the first row with that id, or null.
    const size_t* PlaceOf(int id, size_t count, int (*idAt)(const void* rows, size_t place)) const;

    void* rows = nullptr;
    size_t stamp = 0;                                  // of the text that was read
    mutable Platform::OrderedMap<int, size_t> places;  // by id; filled by the first search
};
}

template <class Row>
class Table {
public:
    using Rows = std::vector<Row>;

    Table() = default;
    // A table that is one of the sheets of a larger text; see FeatureConfig.h.
    explicit Table(const char* key) { Platform::NoteField(key, this); }

    // Returns false and leaves the rows as they were if the text is missing or cannot be read.
    bool Load(const std::string& path) {
        Rows next;
        const Detail::Text text = Detail::ReadTable(path, table.stamp, &next, Platform::fieldType<Rows>);
        if (text == Detail::Text::New) NewRows()->swap(next);
        Detail::NoteRows(path, table.rows, Platform::fieldType<Rows>);
        return text != Detail::Text::Unreadable;
    }
    // For tests, and for texts that the caller holds already.
    bool Read(std::string_view json, const std::string& source = "a table") {
        Rows next;
        if (!Detail::ReadTable(json, source, &next, Platform::fieldType<Rows>)) return false;
        NewRows()->swap(next);
        table.stamp = 0;
        return true;
    }

    size_t Count() const { return table.rows ? GetRows().size() : 0; }
    bool IsEmpty() const { return Count() == 0; }
    const Row* begin() const { return table.rows ? GetRows().data() : nullptr; }
    const Row* end() const { return begin() + Count(); }
    // A row that is not there reads as a blank one, since a table may be refused or damaged while it is in use.
    const Row& operator[](size_t index) const { return index < Count() ? GetRows()[index] : Blank(); }
    static const Row& Blank() {
        static const Row row;
        return row;
    }
    const Row* At(size_t index) const { return index < Count() ? &GetRows()[index] : nullptr; }
    const Row* First() const { return At(0); }

    // The first row with that id.
    const Row* Find(int id) const {
        const size_t* place = table.PlaceOf(id, Count(), IdAt);
        return place ? &GetRows()[*place] : nullptr;
    }
    template <class Test>
    std::vector<const Row*> Where(Test test) const {
        std::vector<const Row*> chosen;
        for (const Row& row : *this)
            if (test(row)) chosen.push_back(&row);
        return chosen;
    }

    // For sheets that have just been read, so that nobody holds a row.
    Rows& Edit() {
        table.places.Clear();
        return table.rows ? *static_cast<Rows*>(table.rows) : *NewRows();
    }

private:
    friend struct Platform::FieldTypeOf<Table>;

    static int IdAt(const void* rows, size_t place) {
        const Row& row = (*static_cast<const Rows*>(rows))[place];
        if constexpr (requires { row.id; })
            return row.id;
        else
            return row.Id;
    }
    const Rows& GetRows() const { return *static_cast<const Rows*>(table.rows); }
    Rows* NewRows() { return static_cast<Rows*>(table.Take(new Rows)); }

    Detail::AnyTable table;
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
                .target = [](void* table) -> void* { return static_cast<Table*>(table)->table.rows; },
                .make = [](void* table) -> void* { return static_cast<Table*>(table)->NewRows(); }};
    }
};

}
