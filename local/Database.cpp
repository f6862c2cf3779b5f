#include "local/Database.h"

#include <sqlite3.h>

#include <stdexcept>

namespace Local {

int64_t Database::Row::Int(size_t i) const {
    const auto* number = std::get_if<int64_t>(&cells[i]);
    return number ? *number : 0;
}

const std::string& Database::Row::Text(size_t i) const {
    static const std::string none;
    const auto* text = std::get_if<std::string>(&cells[i]);
    return text ? *text : none;
}

Database::Database(const std::string& file) {
    if (sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &handle) != SQLITE_OK)
        throw std::runtime_error("cannot open the database " + file + ": " + sqlite3_errmsg(handle));
    sqlite3_busy_timeout(handle, 5000);
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
}

Database::~Database() {
    sqlite3_close(handle);
}

std::vector<Database::Row> Database::Run(const char* text, const std::vector<Cell>& values) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(handle, text, -1, &statement, nullptr) != SQLITE_OK)
        throw std::runtime_error(std::string(text) + ": " + sqlite3_errmsg(handle));
    for (size_t i = 0; i < values.size(); i++) {
        int place = static_cast<int>(i) + 1;
        if (const auto* number = std::get_if<int64_t>(&values[i])) {
            sqlite3_bind_int64(statement, place, *number);
        } else {
            const auto& bytes = std::get<std::string>(values[i]);
            sqlite3_bind_text(statement, place, bytes.data(), static_cast<int>(bytes.size()), SQLITE_STATIC);
        }
    }

    std::vector<Row> rows;
    int state;
    while ((state = sqlite3_step(statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < sqlite3_column_count(statement); i++) {
            if (sqlite3_column_type(statement, i) == SQLITE_INTEGER) {
                row.cells.emplace_back(static_cast<int64_t>(sqlite3_column_int64(statement, i)));
                continue;
            }
            const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, i));
            row.cells.emplace_back(
                std::string(bytes ? bytes : "", static_cast<size_t>(sqlite3_column_bytes(statement, i))));
        }
    }
    std::string problem = state == SQLITE_DONE ? "" : sqlite3_errmsg(handle);
    sqlite3_finalize(statement);
    if (!problem.empty()) throw std::runtime_error(std::string(text) + ": " + problem);
    return rows;
}

}
