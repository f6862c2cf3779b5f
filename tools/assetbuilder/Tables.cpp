#include "assetbuilder/Tables.h"

#include <algorithm>
#include <set>

#include "assetbuilder/Art.h"
#include "assetbuilder/Sounds.h"
#include "assetbuilder/Source.h"
#include "platform/core/Number.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

using Platform::JsonValue;

namespace {

// What the program can switch to. A language without a folder, or without some text, shows the English one.
constexpr const char* Locales[] = {"en", "de", "fr", "jp", "zh", "kr", "es"};
constexpr const char* LoadingFile = "loading.tsv";  // its texts are there before anything was loaded

std::vector<std::string> Split(const std::string& cell) {
    std::vector<std::string> parts;
    size_t begin = 0;
    for (size_t comma; (comma = cell.find(',', begin)) != cell.npos; begin = comma + 1)
        parts.push_back(cell.substr(begin, comma - begin));
    parts.push_back(cell.substr(begin));
    return parts;
}

// None, with the reason, when the cell does not fit.
JsonValue Read(const std::string& cell, const std::string& type, std::string& problem) {
    if (type == "flag") {
        if (cell != "0" && cell != "1") problem = "is neither 0 nor 1";
        return cell == "1";
    }
    if (type == "numbers" || type == "rows" || type == "texts") {
        JsonValue list(JsonValue::Kind::List);
        for (const std::string& part : Split(cell)) list.Add(Read(part, type == "texts" ? "text" : "", problem));
        return list;
    }
    if (!type.empty() && type != "row") return cell;
    if (auto whole = Platform::ParseNumber<int64_t>(cell)) return *whole;
    if (auto number = Platform::ParseNumber<double>(cell)) return *number;
    problem = "is no number";
    return {};
}

ptrdiff_t CountOf(const std::string& cell) {
    return cell.empty() ? 0 : std::ranges::count(cell, ',') + 1;
}

bool IsRow(const std::string& id, const std::string& tables, Source& source) {
    return std::ranges::any_of(Split(tables), [&](const std::string& table) { return source.HasRow(table, id); });
}

using Place = std::pair<std::string, int>;  // a file and a line

// `places` tells for each key where it stood first.
void AddRows(const Sheet& sheet, JsonValue& rows, std::map<std::string, Place>& places, Source& source, const Art& art,
             const Sounds& sounds, const Texts& texts) {
    static const std::set<std::string> known{"",     "text", "flag",   "numbers", "texts", "row",
                                             "rows", "key",  "sprite", "sound",   "note"};
    for (const std::string& type : sheet.types)
        if (!known.count(type)) source.problems.Add(sheet.file, 1, "no column can be '" + type + "'");

    for (const Sheet::Row& row : sheet.rows) {
        auto complain = [&](size_t column, const std::string& what) {
            source.problems.Add(sheet.file, row.line, sheet.columns[column] + " '" + row.cells[column] + "' " + what);
        };
        auto [first, isNew] = places.try_emplace(row.cells[0], Place{sheet.file, row.line});
        if (const auto& [file, line] = first->second; !isNew)
            complain(0, "is there already in line " + std::to_string(line) + (file == sheet.file ? "" : " of " + file));

        JsonValue object(JsonValue::Kind::Object);
        for (size_t i = 0; i < sheet.columns.size(); ++i) {
            const std::string &cell = row.cells[i], &type = sheet.types[i], &detail = sheet.details[i];
            if (type == "numbers" && !detail.empty() && CountOf(cell) != CountOf(sheet.Fill("{" + detail + "}", row)))
                complain(i, "is not as long as " + detail);
            if (cell.empty() || type == "note") continue;
            if (type == "key" && !texts.Has(cell)) complain(i, "is no text key");
            if (type == "sprite" && !art.HasSprite(detail.empty() ? cell : sheet.Fill(detail, row) + "/" + cell))
                complain(i, "is no sprite");
            const bool isNone = type == "row" && Platform::ParseNumber<int64_t>(cell).value_or(1) < 1;
            if ((type == "row" && !isNone) || type == "rows")
                for (const std::string& id : Split(cell))
                    if (!IsRow(id, detail, source)) complain(i, "names " + id + ", which is no row of " + detail);
            if (type == "sound" && !sounds.Has(cell)) complain(i, "is no sound");
            std::string problem;
            object.Set(sheet.columns[i], Read(cell, type, problem));
            if (!problem.empty()) complain(i, problem);
        }
        rows.Add(std::move(object));
    }
}

}

std::string TableAsJson(const Sheet& sheet, Source& source, const Art& art, const Sounds& sounds, const Texts& texts) {
    JsonValue rows(JsonValue::Kind::List);
    std::map<std::string, Place> places;
    AddRows(sheet, rows, places, source, art, sounds, texts);
    std::string moreRows = FolderOf(sheet.file) + "/" + PlainNameOf(sheet.file) + ".rows/";
    ForFiles(source, moreRows, ".tsv", [&](const std::string& file, const std::string&) {
        AddRows(*source.FindSheet(file), rows, places, source, art, sounds, texts);
    });
    return Platform::WriteJson(rows);
}

// Which of {0}, {1}, ... a text has, as digits in order.
static std::string Places(const std::string& text) {
    std::string places;
    for (size_t at = 0; (at = text.find('{', at)) != text.npos;) places += text[++at];
    std::sort(places.begin(), places.end());
    return places;
}

// Else the mark could begin a line. Returns the first place with a plain space, or null.
static const char* FindBreakInFrench(const std::string& text) {
    for (const char* place : {" :", " ;", " !", " ?", "« ", " »"})
        if (text.find(place) != text.npos) return place;
    return nullptr;
}

Texts::Texts(Source& source) : source(source), english(locales["en"]) {
    ForFiles(source, "texts/", ".tsv", [&](const std::string& file, const std::string&) {
        std::string locale = PlainNameOf(FolderOf(file));
        if (std::find(std::begin(Locales), std::end(Locales), locale) == std::end(Locales))
            return source.problems.Add(file, 1, "the program does not know the language '" + locale + "'");
        const Sheet& sheet = *source.FindSheet(file);
        int key = sheet.Column("key"), text = sheet.Column("text");
        if (key < 0 || text < 0) return source.problems.Add(file, 1, "texts have the columns key and text");
        for (const Sheet::Row& row : sheet.rows) {
            auto [place, isNew] = locales[locale].try_emplace(row.cells[key], Text{row.cells[text], file, row.line});
            if (!isNew)
                source.problems.Add(file, row.line,
                                    "the text '" + row.cells[key] + "' is there already, see " + place->second.file +
                                        ":" + std::to_string(place->second.line));
        }
    });
    for (const auto& [locale, table] : locales)
        for (const auto& [key, text] : table)
            if (!Has(key))
                source.problems.Add(text.file, text.line, "there is no English text '" + key + "'");
            else if (Places(text.text) != Places(english[key].text))
                source.problems.Add(text.file, text.line,
                                    "fills in other places than the English text '" + english[key].text + "'");
    for (const auto& [key, text] : locales["fr"])
        if (const char* place = FindBreakInFrench(text.text))
            source.problems.Add(text.file, text.line,
                                "'" + std::string(place) + "' needs a non-breaking space in French");
}

void Texts::ForEachFile(const std::function<void(const std::string& path, std::string json)>& call) const {
    for (const char* locale : Locales) {
        auto found = locales.find(locale);
        JsonValue all(JsonValue::Kind::List), loading(JsonValue::Kind::List);
        for (const auto& [key, original] : english) {
            const Text* text = &original;
            if (found != locales.end())
                if (auto own = found->second.find(key); own != found->second.end()) text = &own->second;
            JsonValue entry(JsonValue::Kind::Object);
            entry.Set("Key", key);
            entry.Set("Value", text->text);
            if (original.file.ends_with(LoadingFile)) loading.Add(entry);
            all.Add(std::move(entry));
        }
        call("configs/localeconfig/locale_" + std::string(locale), Platform::WriteJson(all));
        call("export/configs/localeconfig/locale_loading_" + std::string(locale), Platform::WriteJson(loading));
    }
}
