#pragma once
// All sprites, by atlas.
//   art/parts/panel.svg            sprite panel of the common atlas
//   art/parts/RaceAtlas/flag.svg   sprite flag of RaceAtlas
//   art/drawings/hive.svg          no sprite itself: icons are made of it
//   art/icons/*.tsv                a sprite a row: atlas, name, and what it shows
//   worlds/world1/art/*/van.svg    the drawing world1/van: icons and the world's atlases are made of it
//   rooms/art/stove-old.svg        the drawing rooms/stove-old, likewise
#include <map>
#include <string>

#include "assetbuilder/AtlasPlan.h"
#include "assetbuilder/Part.h"

struct Source;

class Art {
public:
    explicit Art(Source& source);

    const std::map<std::string, AtlasPlan>& Atlases() const { return atlases; }
    // "panel" or "RaceAtlas/flag", as views write it.
    bool HasSprite(const std::string& atlasAndName) const;
    const Part* FindPart(const std::string& name) const;  // null when there is none

    void Add(const std::string& atlas, AtlasPlan::Entry entry);
    void SetFolder(const std::string& atlas, const std::string& folder);  // ignores an atlas without sprites

private:
    void ReadParts();
    void ReadIcons(const std::string& file);
    void AddIcon(const std::string& atlas, const std::string& sprite, const std::string& text, const std::string& file,
                 int line);

    Source& source;
    EmojiFont font;
    std::map<std::string, Part> parts;
    std::map<std::string, AtlasPlan> atlases;
};
