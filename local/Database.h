#pragma once
#include <cstdint>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;

namespace Local {

// A thin hold on one SQLite file: statements with places for values, rows as plain cells. What Run stored is there
// after a kill.
class Database {
public:
    using Cell = std::variant<int64_t, std::string>;
    struct Row {
        std::vector<Cell> cells;
        int64_t Int(size_t i) const;
        const std::string& Text(size_t i) const;
    };

    explicit Database(const std::string& file);  // empty: in memory
    ~Database();
    Database(const Database&) = delete;

    std::vector<Row> Run(const char* statement, const std::vector<Cell>& values = {});

private:
    sqlite3* handle = nullptr;
};

}
