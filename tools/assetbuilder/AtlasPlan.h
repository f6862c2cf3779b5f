#pragma once
// One atlas being built: which sprites it has, and how it becomes a bundle at one or two pixels a layout unit.
#include <map>
#include <string>
#include <vector>

#include "assetbuilder/Icon.h"
#include "assetbuilder/Part.h"
#include "platform/assets/BundleWriter.h"

class Problems;

struct AtlasPlan {
    struct Entry {
        std::string name, file;
        int line = 1;
        const Part* part = nullptr;      // in its own size, else an icon
        unsigned color = Part::NoColor;  // of the part
        Icon icon;
        std::string Recipe() const;  // changes when the picture would; equal ones share a place
    };
    std::string name;
    std::vector<Entry> entries;

    void Add(Entry entry, Problems& problems);
    bool Has(const std::string& sprite) const { return places.count(sprite) > 0; }
    // Glyphs have one size only: an atlas of nothing else needs no second one.
    bool HasTwoSizes() const;
    std::string Recipe() const;
    // Under which the program asks for one of its sizes: "SpriteAtlas/RaceAtlas/Hd/RaceAtlas".
    std::string Path(int pixelsPerUnit) const {
        return "SpriteAtlas/" + name + (pixelsPerUnit == 1 ? "/Sd/" : "/Hd/") + name;
    }

    Platform::BundleWriter Build(const std::string& bundle, int pixelsPerUnit, Problems& problems) const;

private:
    std::map<std::string, std::string> places;  // where each name was given
};
