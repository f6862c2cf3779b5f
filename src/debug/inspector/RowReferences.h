#pragma once
// Tables and saves refer to rows by their ids. This finds the rows that a number may mean.
#include <string>
#include <vector>

#include "framework/Game.h"
#include "platform/data/OrderedMap.h"

namespace Game {

class RowReferences {
public:
    struct Row {
        const std::string* table;
        void* row;
        const Platform::FieldType* type;
    };
    // The number at `place` may be the id of another row. Small numbers are usually no ids.
    std::vector<Row> Find(const void* place, const Platform::FieldType& type);

private:
    void Refresh();

    Platform::OrderedMap<int, std::vector<Row>> rows;  // by id
    size_t stamp = 0;                                  // of the tables
    int64_t lookedAt = -1;                             // the frame
};

}
