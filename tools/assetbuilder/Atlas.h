#pragma once
// One atlas being built: which sprites it has, and how it becomes a bundle at one or two pixels a layout unit.
#include <map>
#include <string>
#include <vector>

#include "Icon.h"
#include "Part.h"

class Problems;

struct AtlasPlan {
    struct Entry {
        std::string name, file;
        int line = 1;
        const Part* part = nullptr;  // or else
        Icon icon;
        std::string picture;  // equal pictures share one place
    };
    std::string name;
    std::vector<Entry> entries;

    void Add(Entry entry, Problems& problems);
    // Icons have one size only: an atlas without parts needs no second one.
    bool HasTwoSizes() const;
    std::string Recipe() const;  // changes when the outcome would

    std::string Build(const std::string& bundle, int pixelsPerUnit, const Icon::FindPart& findPart, Problems& problems) const;

private:
    std::map<std::string, int> lines;  // of the names taken
};
