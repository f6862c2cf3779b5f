#include "assetbuilder/Art.h"

#include <sstream>

#include "assetbuilder/Chalk.h"
#include "assetbuilder/Source.h"

namespace {

constexpr const char* CommonAtlas = "CoomonAtlas";  // the one that sprites without an atlas name come from

}

Art::Art(Source& source) : source(source) {
    ReadParts();
    ForFiles(source, "art/icons/", ".tsv", [&](const std::string& file, const std::string&) { ReadIcons(file); });
}

void Art::ReadParts() {
    auto read = [&](const std::string& file, const std::string& text) -> const Part* {
        bool isOfScene = file.starts_with("worlds/") || file.starts_with("rooms/");
        std::string name = PlainNameOf(file);
        if (isOfScene) name = PlainNameOf(file.substr(0, file.find("/art/"))) + "/" + name;
        Part::Check check = isOfScene ? Part::Check::WellFormed : Part::Check::Drawable;
        auto [place, isNew] = parts.emplace(name, Part::Read(name, file, text, source.problems, check));
        if (!isNew) source.problems.Add(file, 1, "a part '" + name + "' is also in " + place->second.file);
        return isNew ? &place->second : nullptr;
    };
    ForFiles(source, "art/drawings/", ".svg", read);
    ForFiles(source, "worlds/", ".svg", read);
    ForFiles(source, "rooms/", ".svg", read);
    ForFiles(source, "art/parts/", ".svg", [&](const std::string& file, const std::string& text) {
        std::string folder = PlainNameOf(FolderOf(file));
        if (const Part* part = read(file, text))
            Add(folder == "parts" ? CommonAtlas : folder, {part->name, file, 1, part});
    });
}

void Art::ReadIcons(const std::string& file) {
    const Sheet& sheet = *source.FindSheet(file);
    int atlas = sheet.Column("atlas"), sprite = sheet.Column("sprite"), icon = sheet.Column("icon");
    if (atlas < 0 || sprite < 0 || icon < 0)
        return source.problems.Add(file, 1, "an icon sheet has the columns atlas, sprite, icon");

    for (const Sheet::Row& row : sheet.rows) {
        if (row.cells[sprite] != "*") {
            AddIcon(row.cells[atlas], row.cells[sprite], row.cells[icon], file, row.line);
            continue;
        }
        // A whole table: its file, the column with the sprites' names and the one with the icons.
        std::istringstream words(row.cells[icon]);
        std::string table, nameColumn, iconColumn;
        words >> table >> nameColumn >> iconColumn;
        const Sheet* other = source.FindSheet(table);
        int names = other ? other->Column(nameColumn) : -1, icons = other ? other->Column(iconColumn) : -1;
        if (names < 0 || icons < 0) {
            source.problems.Add(
                file, row.line,
                "there is no table '" + table + "' with the columns '" + nameColumn + "' and '" + iconColumn + "'");
            continue;
        }
        for (const Sheet::Row& item : other->rows)
            if (!item.cells[names].empty())
                AddIcon(other->Fill(row.cells[atlas], item), item.cells[names], item.cells[icons], table, item.line);
    }
}

void Art::AddIcon(const std::string& atlas, const std::string& sprite, const std::string& text, const std::string& file,
                  int line) {
    AtlasPlan::Entry entry{sprite, file, line};
    std::string problem;
    auto findPart = [this](const std::string& name) { return FindPart(name); };
    if (text[0] == '=') {  // a part as it is, under another name, in another colour, or its outline in chalk
        std::istringstream words(text.substr(1));
        std::string name, mark;
        words >> name >> mark;
        const Part* part = findPart(name);
        entry.part = part;
        if (!part) {
            problem = "there is no part '" + name + "'";
        } else if (mark == "chalk") {
            entry.part = nullptr;
            entry.recipe = mark + part->svg;
            entry.draw = [part](int pixels) { return DrawInChalk(*part, pixels); };
        } else if (!mark.empty() && !ParseColor(mark, entry.color)) {
            problem = "'" + mark + "' is neither 'chalk' nor a colour like #FFB52E";
        }
    } else {
        Icon::Parse(text, font, findPart, entry.icon, problem);
    }
    if (problem.empty())
        Add(atlas, std::move(entry));
    else
        source.problems.Add(file, line, problem);
}

void Art::Add(const std::string& atlas, AtlasPlan::Entry entry) {
    AtlasPlan& plan = atlases[atlas];
    plan.name = atlas;
    plan.Add(std::move(entry), source.problems);
}

void Art::SetFolder(const std::string& atlas, const std::string& folder) {
    if (auto found = atlases.find(atlas); found != atlases.end()) found->second.folder = folder;
}

const Part* Art::FindPart(const std::string& name) const {
    auto found = parts.find(name);
    return found == parts.end() ? nullptr : &found->second;
}

bool Art::HasSprite(const std::string& atlasAndName) const {
    size_t slash = atlasAndName.rfind('/');
    auto atlas = atlases.find(slash == atlasAndName.npos ? CommonAtlas : atlasAndName.substr(0, slash));
    return atlas != atlases.end() && atlas->second.Has(atlasAndName.substr(slash + 1));
}
