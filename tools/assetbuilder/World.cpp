#include "assetbuilder/World.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <set>
#include <sstream>

#include "assetbuilder/Art.h"
#include "assetbuilder/Source.h"
#include "platform/core/Number.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

using Platform::AssetKind;
using Platform::JsonValue;
using Platform::Rect;
using Platform::Vec2;

namespace {

constexpr const char* LandscapeAtlas = "WorldAtlas";
constexpr const char* SoftPatch = "patch-tint";
constexpr int StandingLayer = 10;  // here the lower foot is in front; other layers keep the order of their rows
constexpr size_t FlattenFrom = 8;  // soft patches in one layer
// A chunk also lists the places this near to it, so that they are loaded before a fast swipe shows them.
constexpr float ChunkMargin = 250;

std::string Marker(const std::string& name, Vec2 foot) {
    return Join("<node name=\"", name, "\" foot=\"", foot.x, ' ', foot.y, "\"/>\n");
}

// Joins the polygons between ";" into one by edges that run there and back, which the even-odd rule ignores.
std::string Corners(const std::string& polygons) {
    std::istringstream list(polygons);
    std::vector<Vec2> all;
    for (std::string text; std::getline(list, text, ';');) {
        std::vector<Vec2> polygon = ReadPoints(text);
        if (polygon.empty()) continue;
        all.insert(all.end(), polygon.begin(), polygon.end());
        all.push_back(polygon[0]);
        all.push_back(Vec2(all[0]));
    }
    std::string corners;
    for (Vec2 point : all) corners += Join(point.x / UnitsPerWorldUnit, ' ', point.y / UnitsPerWorldUnit, ' ');
    return corners;
}

std::string SpriteLine(const Placement& at) {
    char line[160];
    std::snprintf(line, sizeof line, " %g %g %g %d %g #%06X%02X\n", at.foot.x, at.foot.y, at.scale, at.flip, at.angle,
                  at.tint, unsigned(std::lround(at.opacity * 255)));
    return at.sprite + line;
}

}

World::World(Source& source, Art& art, int id)
    : source(source), art(art), id(id), folder(FolderFor(id)), target(Join("Decoration/Worlds/World", id)) {
    AddLandscapeAtlas();
    AddScenery();
    AddFog();
    AddMap();
    AddAreas();
    AddChunkMap();
}

std::vector<World::Row> World::Rows(const std::string& table) {
    return Row::AllOf(source, folder + "/" + table + ".tsv");
}

const Part* World::FindDrawing(const Row& row) {
    const Part* part = art.FindPart(PlainNameOf(folder) + "/" + row.Text("sprite"));
    if (!part) row.Complain("there is no drawing '" + row.Text("sprite") + "'");
    return part;
}

Placement World::ReadPlacement(const Row& row) {
    Placement placement{.part = FindDrawing(row),
                        .sprite = row.Text("sprite"),
                        .foot = row.Foot(),
                        .scale = row.Number("scale"),
                        .angle = row.Number("angle"),
                        .opacity = row.Number("opacity"),
                        .flip = row.Number("flip") != 0,
                        .layer = int(row.Number("layer"))};
    if (std::string tint = row.Text("tint"); !tint.empty() && !ParseColor(tint, placement.tint))
        row.Complain("'" + tint + "' is no colour like #FFB52E");
    if (placement.part && !art.HasSprite(std::string(LandscapeAtlas) + "/" + placement.sprite))
        row.Complain("'" + placement.sprite + "' is the drawing of a place");
    return placement;
}

Vec2 World::Mark(const std::string& name) {
    for (const Row& row : Rows("marks"))
        if (row.Text("mark") == name) return row.Foot();
    source.problems.Add(folder + "/marks.tsv", 1, "the mark '" + name + "' is missing");
    return {1, 1};
}

void World::AddView(const std::string& path, const std::string& xml) {
    files.push_back({target + "/" + path, "<view>\n" + xml + "</view>\n", AssetKind::View});
}

// Returns one <sprites> element for each layer. `apart` gives each sprite a node, as standing ones always have.
std::string World::Layers(const std::vector<Placement>& placements, const std::string& name, bool apart) {
    std::map<int, std::vector<Placement>> layers;
    for (const Placement& placement : placements)
        if (placement.part) layers[placement.layer].push_back(placement);
    std::string xml;
    int count = 0;
    for (auto& [layer, rows] : layers) {
        if (rows.size() >= FlattenFrom &&
            std::ranges::all_of(rows, [](auto& row) { return row.sprite == SoftPatch; })) {
            std::string sprite = Join(name, "-layer", layer);
            art.Add(LandscapeAtlas, FlattenSoftPatches(sprite, rows));
            rows = {Placement{.sprite = sprite}};
        }
        const char* kind = layer == StandingLayer ? "standing" : apart ? "apart" : "batch";
        xml += Join("<sprites name=\"ck_", count++, "\" atlas=\"", LandscapeAtlas, "\" world-layer=\"", layer,
                    "\" kind=\"", kind, "\">\n");
        for (const Placement& row : rows) xml += SpriteLine(row);
        xml += "</sprites>\n";
    }
    return xml;
}

// Everything but the places shares one texture, so that trees, figures and fog are drawn together.
void World::AddLandscapeAtlas() {
    ForFiles(source, folder + "/art/", ".svg", [&](const std::string& file, const std::string&) {
        if (PlainNameOf(FolderOf(file)).starts_with("area-")) return;
        std::string name = PlainNameOf(file);
        art.Add(LandscapeAtlas, WholeDrawing(name, *art.FindPart(PlainNameOf(folder) + "/" + name)));
    });
    art.SetFolder(LandscapeAtlas, target + "/SpriteAtlas/World");
}

void World::AddScenery() {
    std::vector<Placement> scenery;
    for (const Row& row : Rows("scenery")) scenery.push_back(ReadPlacement(row));
    AddView("Brush/Scenery", Layers(scenery, "scenery", false));
}

void World::AddFog() {
    std::map<std::string, std::vector<Placement>> areas;
    for (const Row& row : Rows("fog")) areas[row.Text("area")].push_back(ReadPlacement(row));
    std::string xml;
    for (const auto& [area, pieces] : areas)
        xml += Join("<node name=\"", area, "\">\n", Layers(pieces, "fog" + area, true), "</node>\n");
    AddView("Prefabs/Map/FogMap", xml);
}

void World::AddMap() {
    std::string xml = "<node name=\"MapLayer/Viewport/Content\">\n" + Marker("MinPosition", Mark("min")) +
                      Marker("MaxPosition", Mark("max")) + Marker("InitPosition", Mark("start")) +
                      Marker("FinishPosition", Mark("finish")) + Marker("ComingSoonTip", Mark("coming-soon"));
    if (auto surface = source.files.find(folder + "/surface.xml"); surface != source.files.end())
        xml += surface->second;
    for (const Row& area : Rows("areas"))
        xml += Join("<shape name=\"Areas/", area.Text("area"), "\" corners=\"", Corners(area.Text("polygon")), "\">\n",
                    Marker("LoadingTip", area.Point("sign")), Marker("BaseAnchor", area.Point("cameraPreview")),
                    Marker("CameraPreview", area.Point("cameraPreview")), Marker("CameraIn", area.Point("cameraIn")),
                    Marker("CameraOut", area.Point("cameraOut")), "</shape>\n");
    AddView("Prefabs/Map/WorldMap", xml + "</node>\n");
}

void World::AddAreas() {
    std::map<std::string, std::vector<Placement>> dressing;  // by node path
    for (const Row& row : Rows("dressing"))
        dressing[row.Text("node") + "/" + row.Text("when")].push_back(ReadPlacement(row));

    std::map<std::string, std::string> areas;
    std::map<std::string, Row> places;
    for (const Row& place : Rows("places")) {
        std::string node = place.Text("node"), &xml = areas[place.Text("area")];
        places.emplace(node, place);
        Vec2 foot = place.Foot();
        xml += Join("<node name=\"", node, "\" foot=\"", foot.x, ' ', foot.y, "\">\n",
                    Marker("Tip", place.Point("bubble") - foot), Marker("CameraTip", place.Point("camera") - foot),
                    "</node>\n");
        for (const std::string& path : {node + "/before", node + "/after"})
            if (dressing.contains(path))
                xml += Join("<node name=\"Dressing/", path, "\" hidden=\"yes\">\n", Layers(dressing[path], path, false),
                            "</node>\n");
    }
    for (const Row& look : Rows("looks")) {
        auto place = places.find(look.Text("node"));
        if (place == places.end())
            look.Complain("there is no place '" + look.Text("node") + "'");
        else
            AddLook(look, place->second);
    }
    for (const auto& [area, xml] : areas) {
        AddView("Prefabs/Area/" + area, xml);
        art.SetFolder("Area" + area + "Atlas", target + "/SpriteAtlas/Area" + area);
        art.SetFolder("Build" + area + "Atlas", target + "/SpriteAtlas/Build" + area);
    }
}

void World::AddLook(const Row& row, const Row& place) {
    const Part* part = FindDrawing(row);
    if (!part) return;
    std::string area = place.Text("area");
    Look& look = looks.emplace_back();
    look.name = row.Text("id");
    look.folder = Join(target, "/Prefabs/Building/", area, "/", look.name);
    Rect bounds = BoundsAroundFoot(*part);
    extents.push_back(
        {int(place.Number("area")), int(place.Number("node")), Placement{.part = part, .foot = place.Foot()}.Bounds()});

    auto sprite = [&](const std::string& name, const std::string& picture) {
        return Join("<sprite name=\"", name, "\" sprite=\"", look.atlas, "/", picture, "\" world-layer=\"",
                    place.Text("layer"), "\"");
    };
    std::string xml;
    std::vector<BuildingStep> steps = SplitIntoSteps(*part);
    if (steps.empty()) {
        look.atlas = "Build" + area + "Atlas";
        art.Add(look.atlas, WholeDrawing(look.name, *part));
        xml = sprite("CommonMapDisappear/1", look.name) + "/>\n" + Marker("CommonMapDisappear/vexDust_1", {});
    } else {
        look.atlas = look.folder;
    }
    for (size_t number = 1; BuildingStep & step : steps) {
        xml += sprite(std::to_string(number), step.still.name) + ">\n";
        look.steps.Add(std::move(step.still), source.problems);
        if (!step.turning.name.empty()) {
            Vec2 axle = step.axle / UnitsPerWorldUnit;
            xml += Join(sprite(step.swings ? "Swing" : "LoopTurn", step.turning.name), " at=\"", axle.x, ' ', axle.y,
                        step.swings ? "\"/>\n" : "\" animation=\"MillWheel\"/>\n");
            look.steps.Add(std::move(step.turning), source.problems);
        }
        bool isLast = number == steps.size();
        xml +=
            "</sprite>\n" + Marker(Join(isLast ? "vexStars_" : "vexDust_", number), isLast ? bounds.Center() : Vec2{});
        ++number;
    }
    look.view = Join("<shape corners=\"", Corners(row.Text("outline")), "\">\n", xml, "</shape>\n");
}

void World::AddChunkMap() {
    Vec2 origin = Mark("min"), size = Mark("max") - origin, cell = Mark("chunk");
    int columns = int(std::ceil(size.x / cell.x)), rows = int(std::ceil(size.y / cell.y));
    if (source.problems.Any()) return;
    JsonValue map(JsonValue::Kind::Object), chunks(JsonValue::Kind::List);
    for (int index = 0; index < rows * columns; ++index) {
        Rect rect{origin.x + index % columns * cell.x, origin.y + index / columns * cell.y, cell.x, cell.y};
        Rect near{rect.x - ChunkMargin, rect.y - ChunkMargin, cell.x + 2 * ChunkMargin, cell.y + 2 * ChunkMargin};
        JsonValue chunk(JsonValue::Kind::Object), blocks(JsonValue::Kind::List);
        std::set<int> listed;
        for (const Extent& extent : extents) {
            if (!extent.bounds.Overlaps(near) || !listed.insert(extent.node).second) continue;
            JsonValue block(JsonValue::Kind::Object);
            block.Set("_areaId", extent.area);
            block.Set("_nodeId", extent.node);
            blocks.Add(std::move(block));
        }
        chunk.Set("index", index);
        chunk.Set("row", index / columns);
        chunk.Set("col", index % columns);
        const std::pair<const char*, float> lengths[] = {{"x", rect.Center().x}, {"y", rect.Center().y},
                                                         {"minX", rect.x},       {"minY", rect.y},
                                                         {"sizeW", cell.x},      {"sizeH", cell.y}};
        for (auto [key, units] : lengths) chunk.Set(key, double(units / UnitsPerWorldUnit));
        chunk.Set("_blocks", std::move(blocks));
        chunks.Add(std::move(chunk));
    }
    map.Set("_mapId", id);
    map.Set("_chunkWidth", double(cell.x / UnitsPerWorldUnit));
    map.Set("_chunkHeight", double(cell.y / UnitsPerWorldUnit));
    map.Set("_gridRow", rows);
    map.Set("_gridCol", columns);
    map.Set("_orgPosX", int(origin.x / UnitsPerWorldUnit));
    map.Set("_orgPosY", int(origin.y / UnitsPerWorldUnit));
    map.Set("_chunks", std::move(chunks));
    JsonValue trunks(JsonValue::Kind::List);
    for (const Row& row : Rows("scenery")) {
        if (!row.Text("sprite").starts_with("tree-") && !row.Text("sprite").starts_with("bush-")) continue;
        for (float units : {row.Foot().x, row.Foot().y}) trunks.Add(double(units / UnitsPerWorldUnit));
    }
    map.Set("trunks", std::move(trunks));
    files.push_back({Join("configs/Decoration/DynamicMap_", id), Platform::WriteJson(map), AssetKind::Text});
}
