#include "assetbuilder/Source.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

Source::Source(const std::string& folder, Audience audience) : folder(folder) {
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && entry.path().filename().string()[0] != '.')
            files[entry.path().lexically_relative(folder).generic_string()] = ReadFile(entry.path());
    if (audience == Audience::Players) LeaveOutDevelopmentFiles();
}

void Source::LeaveOutDevelopmentFiles() {
    const Sheet* list = FindSheet("settings/development-only.tsv");
    if (!list) return;
    for (const Sheet::Row& row : list->rows)
        std::erase_if(files, [&path = row.cells.front()](const auto& file) { return file.first.starts_with(path); });
}

const Sheet* Source::FindSheet(const std::string& file) {
    auto known = sheets.find(file);
    if (known != sheets.end()) return &known->second;
    auto found = files.find(file);
    if (found == files.end()) return nullptr;
    return &sheets.emplace(file, Sheet::Read(file, found->second, problems)).first->second;
}

bool Source::HasRow(const std::string& table, const std::string& id) {
    const auto [known, isNew] = ids.try_emplace(table);
    if (isNew)
        ForFiles(*this, "configs/" + table + ".", ".tsv", [&, &rows = known->second](const std::string& file, auto&) {
            for (const Sheet::Row& row : FindSheet(file)->rows) rows.insert(row.cells[0]);
        });
    return known->second.contains(id);
}

std::string ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream content;
    content << file.rdbuf();
    return std::move(content).str();
}

std::string FolderOf(const std::string& path) {
    return fs::path(path).parent_path().generic_string();
}
std::string PlainNameOf(const std::string& path) {
    return fs::path(path).stem().string();
}
