#pragma once
#include <string>
#include <string_view>

#include "config/Table.h"
#include "framework/Singleton.h"

namespace Config {

// A table in static storage. Like a singleton it is empty again when the run ends. It remembers the rows of the file
// that it parsed last, so the next run, or test, gets them without parsing the same text again.
template <class Row>
class RunTable : public Table<Row> {
public:
    // For a table that the game cannot do without: MissingTables learns of it if it is missing.
    void Load(const std::string& path) {
        LoadIfAny(path);
        Detail::NoteNeeded(path, Table<Row>::IsEmpty());
    }
    // For a list that may be empty, such as one of offers.
    void LoadIfAny(const std::string& path) {
        const bool isRead = parsed.Load(path);
        EndWithRun();
        if (isRead) Table<Row>::operator=(parsed);
    }
    bool Read(std::string_view json, const std::string& source = "a table") {
        EndWithRun();
        return Table<Row>::Read(json, source);
    }

private:
    void EndWithRun() {
        if (isInUse) return;
        isInUse = true;
        Framework::Singletons::AtEnd([this] {
            Table<Row>::operator=({});
            isInUse = false;
        });
    }

    Table<Row> parsed;
    bool isInUse = false;
};

}
