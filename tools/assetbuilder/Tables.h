#pragma once
// Tables and texts become JSON, as the program reads it.
//   configs/merge/level.tsv                     the table "configs/merge/level"
//   configs/order/orderconfig/orderitem.tsv     the sheet orderitem inside "configs/order/orderconfig"
//   texts/en/home.tsv                           a part of the English texts
// A column's head is its name and what its cells hold: a number, or "name:text", :flag, :numbers, :texts, :key (of a
// text that must exist), :row=merge/mergeitem or :rows=... (ids that must exist there), :sprite (that must exist;
// :sprite=StoryAtlas elsewhere than in the common atlas), :sound (that must exist), :note (for authors).
#include <functional>
#include <map>
#include <string>

#include "assetbuilder/Sheet.h"

struct Source;
class Art;
class Sounds;

class Texts {
public:
    explicit Texts(Source& source);
    bool Has(const std::string& key) const { return english.count(key) > 0; }
    // Calls back with the path and the content of each file that the program reads.
    void ForEachFile(const std::function<void(const std::string& path, std::string json)>& call) const;

private:
    struct Text {
        std::string text, file;
        int line;
    };
    using Table = std::map<std::string, Text>;

    Source& source;
    std::map<std::string, Table> locales;
    Table& english;
};

// The rows of a table as a JSON list. Cells that do not fit their column are noted as problems.
std::string TableAsJson(const Sheet& sheet, Source& source, const Art& art, const Sounds& sounds, const Texts& texts);
