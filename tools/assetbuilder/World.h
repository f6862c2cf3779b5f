#pragma once
// Makes the views, atlases and chunk map of one world from its folder, worlds/world1 (see assets/README.md).
// The constructor only plans: pictures are drawn when their bundles are built.
#include <map>
#include <string>
#include <vector>

#include "assetbuilder/TableRow.h"
#include "assetbuilder/WorldPictures.h"

class Art;
struct Source;

class World {
public:
    World(Source& source, Art& art, int id);
    static std::string FolderFor(int id) { return "worlds/world" + std::to_string(id); }

    std::vector<GeneratedFile> files;

    // Each look is a bundle of its own: its view, and both sizes of its building steps.
    struct Look {
        std::string folder, name, view;
        AtlasPlan steps;    // empty for a neglected place, whose picture is in its area's atlas
        std::string atlas;  // that the view needs
    };
    std::vector<Look> looks;

private:
    using Row = TableRow;
    std::vector<Row> Rows(const std::string& table);
    const Part* FindDrawing(const Row& row);
    Placement ReadPlacement(const Row& row);
    std::string Layers(const std::vector<Placement>& placements, const std::string& name, bool apart);

    void AddLandscapeAtlas();
    void AddScenery();
    void AddFog();
    void AddMap();
    void AddAreas();
    void AddLook(const Row& look, const Row& place);
    void AddChunkMap();
    void AddView(const std::string& path, const std::string& xml);
    Platform::Vec2 Mark(const std::string& name);

    Source& source;
    Art& art;
    int id;
    std::string folder, target;
    struct Extent {
        int area, node;
        Platform::Rect bounds;
    };
    std::vector<Extent> extents;  // of every look
};
