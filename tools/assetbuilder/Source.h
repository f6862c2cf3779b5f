#pragma once
// Everything that authors wrote: all files of the assets folder, tables parsed once, and what is wrong with them.
#include <map>
#include <set>
#include <string>

#include "assetbuilder/Problems.h"
#include "assetbuilder/Sheet.h"

// Players do not get the files that settings/development-only.tsv lists.
enum class Audience { Developers, Players };

struct Source {
    explicit Source(const std::string& folder, Audience audience = Audience::Developers);

    const Sheet* FindSheet(const std::string& file);  // none when there is no such file
    // Whether the table "merge/mergeitem", or what is added to it, has a row of that id.
    bool HasRow(const std::string& table, const std::string& id);

    std::string folder;
    std::map<std::string, std::string> files;  // by path below the folder
    Problems problems;

private:
    void LeaveOutDevelopmentFiles();

    std::map<std::string, Sheet> sheets;
    std::map<std::string, std::set<std::string>> ids;  // by table
};

// Calls back with the path and the content of each file below a folder that ends so.
template <class Call>
void ForFiles(const Source& source, std::string_view folder, std::string_view suffix, Call call) {
    for (auto file = source.files.lower_bound(std::string(folder)); file != source.files.end(); ++file) {
        if (!file->first.starts_with(folder)) return;
        if (file->first.ends_with(suffix)) call(file->first, file->second);
    }
}

std::string ReadFile(const std::string& path);
std::string FolderOf(const std::string& path);     // "art/parts" of "art/parts/panel.svg"
std::string PlainNameOf(const std::string& path);  // "panel"
