#pragma once
// One atlas being built: which sprites it has, and how it becomes a bundle at one or two pixels a layout unit.
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "assetbuilder/Icon.h"
#include "assetbuilder/Part.h"
#include "platform/assets/BundleWriter.h"

class Problems;

struct AtlasPlan {
    struct Picture {
        Surface surface;
        Platform::Vec2 size, pivot{0.5f, 0.5f};  // as in Sprite
    };
    struct Entry {
        std::string name, file;
        int line = 1;
        const Part* part = nullptr;      // in its own size, else an icon
        unsigned color = Part::NoColor;  // of the part
        Icon icon;
        std::function<Picture(int pixelsPerUnit)> draw;  // when set, it is neither; `recipe` says what it draws
        std::string recipe;
        std::string Recipe() const;  // changes when the picture would; equal ones share a place
    };
    std::string name;
    std::string folder;  // of its bundles; empty: SpriteAtlas/<name>
    std::vector<Entry> entries;

    void Add(Entry entry, Problems& problems);
    bool Has(const std::string& sprite) const { return places.count(sprite) > 0; }
    // Glyphs have one size only: an atlas of nothing else needs no second one.
    bool HasTwoSizes() const;
    std::string Recipe() const;
    // Under which the program asks for one of its sizes: "SpriteAtlas/RaceAtlas/Hd/RaceAtlas".
    std::string Path(int pixelsPerUnit) const {
        return (folder.empty() ? "SpriteAtlas/" + name : folder) + (pixelsPerUnit == 1 ? "/Sd/" : "/Hd/") + name;
    }

    void WriteTo(Platform::BundleWriter& writer, const std::string& asset, int pixelsPerUnit, Problems& problems) const;

private:
    std::map<std::string, std::string> places;  // where each name was given
};
