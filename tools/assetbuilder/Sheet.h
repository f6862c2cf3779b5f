#pragma once
// A tab-separated file: names of the columns first, then a row a line. Lines that begin with # are notes.
#include <string>
#include <string_view>
#include <vector>

class Problems;

struct Sheet {
    struct Row {
        int line = 0;
        std::vector<std::string> cells;  // as many as columns
    };
    std::string file;
    std::vector<std::string> columns;         // their plain names
    std::vector<std::string> types, details;  // what stands behind them: "icon:sprite=StoryAtlas"
    std::vector<Row> rows;

    static Sheet Read(const std::string& file, std::string_view text, Problems& problems);
    int Column(std::string_view name) const;  // -1: there is none
    // "Area{place}Atlas" with the row's cell in the column "place".
    std::string Fill(std::string text, const Row& row) const;
};
