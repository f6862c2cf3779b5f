#include "events/kit/SheetTexts.h"

#include <algorithm>
#include <cctype>
#include <cstdint>
#include <limits>
#include <utility>

#include "config/KnownTables.h"
#include "platform/data/Json.h"

using Platform::JsonValue;

namespace SheetTexts {

namespace {

auto& Known() {
    return Config::KnownTables::Instance().bySource;
}

JsonValue RowsOf(const Config::KnownTables::Rows& rows) {
    std::string text;
    Platform::AppendJson(text, rows.list, *rows.type, {});
    JsonValue value;
    return Platform::ReadJson(text, value) ? value : JsonValue();
}

bool CountsPrizes(std::string column) {
    std::ranges::transform(column, column.begin(), [](unsigned char letter) { return std::tolower(letter); });
    auto has = [&](const char* part) { return column.find(part) != std::string::npos; };
    return column == "amount" || ((has("num") || has("count")) && (has("reward") || has("contain")));
}

JsonValue Multiply(const JsonValue& value, int times) {
    constexpr int64_t most = std::numeric_limits<int>::max();  // stands for "without end" in some sheets
    if (value.GetKind() == JsonValue::Kind::Number) return std::min(value.As<int64_t>() * times, most);
    JsonValue all(JsonValue::Kind::List);
    for (const auto& each : value) all.Add(Multiply(each.value, times));
    return value.IsList() ? all : value;
}

}

// Each sheet that is read makes itself known.
JsonValue LoadBuiltIn(const Game::TimedEvent& event) {
    auto others = std::exchange(Known(), {});
    event.Info().loadSheets({});
    JsonValue sheets;
    for (const auto& [source, rows] : Known()) sheets.Set(source, RowsOf(rows));
    for (const auto& [source, rows] : others) Known().Add(source, rows);
    return sheets;
}

std::string FindOther(const JsonValue& sheets) {
    for (const auto& [source, rows] : sheets) {
        const JsonValue inUse = RowsOf(*Known().Find(source));
        for (size_t i = 0; i < rows.Count(); ++i)
            if (rows[i] != inUse[i]) return source;
    }
    return {};
}

size_t CountInUse(const std::string& source) {
    return RowsOf(*Known().Find(source)).Count();
}

std::string ToText(const JsonValue& sheets) {
    JsonValue text;
    for (const auto& [source, rows] : sheets) text.Set(source.substr(source.rfind('/') + 1), rows);
    return Platform::WriteJson(text);
}

JsonValue MultiplyPrizes(const JsonValue& sheets, int times) {
    JsonValue changed;
    for (const auto& [source, rows] : sheets) {
        JsonValue all(JsonValue::Kind::List);
        for (const auto& row : rows) {
            JsonValue next = row.value;
            for (const auto& [column, value] : row.value)
                if (CountsPrizes(column)) next.Set(column, Multiply(value, times));
            all.Add(std::move(next));
        }
        changed.Set(source, std::move(all));
    }
    return changed;
}

JsonValue Slip(const JsonValue& sheets, const std::string& source, size_t row, const std::string& column) {
    JsonValue changed = sheets, rows(JsonValue::Kind::List);
    for (size_t i = 0; i < sheets[source].Count(); ++i) {
        JsonValue next = sheets[source][i];
        if (i == row && column.empty()) continue;
        if (i == row) next.Set(column, Multiply(next[column], 10));
        rows.Add(std::move(next));
    }
    changed.Set(source, std::move(rows));
    return changed;
}

JsonValue SetCell(const JsonValue& sheets, const std::string& source, size_t row, const std::string& column,
                  const JsonValue& cell) {
    JsonValue changed = sheets, rows(JsonValue::Kind::List);
    for (const auto& each : sheets[source]) {
        JsonValue next = each.value;
        if (rows.Count() == row) next.Set(column, cell);
        rows.Add(std::move(next));
    }
    changed.Set(source, std::move(rows));
    return changed;
}

// The column of ids stands before that of the counts.
JsonValue NameUnknownPrize(const JsonValue& sheets, const std::string& source, size_t row) {
    JsonValue changed = sheets, rows = sheets[source], next = rows[row];
    std::string ids;
    for (const auto& [column, value] : rows[row]) {
        if (CountsPrizes(column) && value.IsList() && next[ids].IsList() && next[ids].Count() > 0) {
            JsonValue things(JsonValue::Kind::List);
            things.Add(unknownThing);
            for (size_t i = 1; i < next[ids].Count(); ++i) things.Add(JsonValue(next[ids][i]));
            next.Set(ids, std::move(things));
            break;
        }
        ids = column;
    }
    JsonValue all(JsonValue::Kind::List);
    for (size_t i = 0; i < rows.Count(); ++i) all.Add(i == row ? next : rows[i]);
    changed.Set(source, std::move(all));
    return changed;
}

bool IsUnknownInUse(const std::string& source) {
    return Platform::WriteJson(RowsOf(*Known().Find(source))).find(std::to_string(unknownThing)) != std::string::npos;
}

JsonValue DropLastRows(JsonValue sheets) {
    for (const auto& [source, rows] : JsonValue(sheets))
        if (rows.Count() > 0) sheets = Slip(sheets, source, rows.Count() - 1, "");
    return sheets;
}

}
