#include "assetbuilder/Rooms.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "assetbuilder/Art.h"
#include "assetbuilder/Source.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

using Platform::AssetKind;
using Platform::Vec2;

namespace {

constexpr Vec2 RoomSize{864, 1720};

Vec2 SizeOf(const TableRow& picture) {
    return {picture.Number("width"), picture.Number("height")};
}

// Walls and floors reach from one side of the room to the other.
bool IsSurface(const TableRow& picture) {
    return SizeOf(picture).x >= RoomSize.x;
}

// Converts from the table's corner and direction to world units around the room's centre.
Vec2 InRoom(Vec2 point) {
    return Vec2{point.x - RoomSize.x / 2, RoomSize.y / 2 - point.y} / UnitsPerWorldUnit;
}

std::string AtFoot(const TableRow& picture) {
    Vec2 size = SizeOf(picture), foot = InRoom(picture.Foot() + Vec2{size.x / 2, size.y});
    return Join("at=\"", foot.x, ' ', foot.y, '"');
}

// A phone of 1080 pixels shows 1.25 of them for each unit, and more of the furniture that the camera comes near to. The
// backdrop and the shaded corners are smooth.
float PixelsPerUnitOf(const TableRow& picture, int atlasPixels) {
    constexpr float smooth = 0.25f, surface = 1.25f, furniture = 1.5f;
    if (IsSurface(picture) && picture.Text("node") == "0") return smooth;
    return std::min(float(atlasPixels), IsSurface(picture) ? surface : furniture);
}

std::string ViewFolder(const std::string& room) {
    return Join("RoomRes/", room, "/Prefabs/Room", room, "/");
}

std::string Quoted(const std::string& text) {
    return Platform::WriteJson(Platform::JsonValue(text));
}

template <class List, class Write>
std::string JsonList(const List& list, Write write) {
    std::string json;
    for (const auto& entry : list) json += (json.empty() ? "" : ",") + write(entry);
    return "[" + json + "]";
}

std::string ReadColors(const TableRow& family) {
    std::istringstream words(family.Text("tints"));
    std::vector<unsigned> colors;
    for (std::string word; std::getline(words, word, ',');)
        if (!ParseColor(word, colors.emplace_back())) family.Complain("'" + word + "' is no colour like #FFB52E");
    return JsonList(colors, [](unsigned rgb) {
        return Join(R"({"r":)", (rgb >> 16) / 255.f, R"(,"g":)", (rgb >> 8 & 255) / 255.f, R"(,"b":)",
                    (rgb & 255) / 255.f, R"(,"a":1})");
    });
}

}

Rooms::Rooms(Source& source, Art& art) : art(art) {
    if (!source.files.contains("rooms/furniture.tsv")) return;
    for (const TableRow& family : TableRow::AllOf(source, "rooms/families.tsv"))
        familyColors[family.Text("family")] = ReadColors(family);

    const std::vector<TableRow> pictures = TableRow::AllOf(source, "rooms/furniture.tsv"),
                                items = TableRow::AllOf(source, "rooms/items.tsv");
    std::map<std::string, std::vector<const TableRow*>> fixed;  // by room
    std::map<std::string, const TableRow*> pictureOf;           // by item
    for (const TableRow& picture : pictures) {
        if (picture.Text("node") == "0")
            fixed[picture.Text("room")].push_back(&picture);
        else
            pictureOf[picture.Text("item")] = &picture;
    }

    std::map<std::string, Nodes> rooms;
    for (const TableRow& item : items) {
        const TableRow* picture = pictureOf[item.Text("id")];
        if (!picture) {
            item.Complain("furniture.tsv has no picture for '" + item.Text("id") + "'");
            continue;
        }
        Nodes& nodes = rooms[item.Text("roomId")];
        auto node = std::ranges::find(nodes, item.Text("nodeId"),
                                      [](const std::vector<Item>& known) { return known[0].row->Text("nodeId"); });
        (node == nodes.end() ? nodes.emplace_back() : *node).push_back({&item, picture});
        AddItemView(*picture);
    }
    for (const auto& [room, nodes] : rooms) {
        AddBackground(room, fixed[room]);
        AddConfiguration(room, nodes);
        art.SetFolder("Icon" + room, Join("RoomRes/", room, "/SpriteAtlas/Icon", room));
    }
}

// Adds the picture to an atlas, with its pivot in the middle of its lower edge. Returns the attributes that show it.
std::string Rooms::AddSprite(const std::string& atlas, const TableRow& picture) {
    std::string room = picture.Text("room"), name = picture.Text("item");
    const Part* part = art.FindPart("rooms/" + picture.Text("drawing"));
    if (!part) {
        picture.Complain("there is no drawing '" + picture.Text("drawing") + "'");
        return "";
    }
    Vec2 size = SizeOf(picture);
    float small = PixelsPerUnitOf(picture, 1), large = PixelsPerUnitOf(picture, 2);
    AtlasPlan::Entry entry{name, part->file};
    entry.recipe = Join(size.x, ' ', size.y, ' ', large, part->svg);
    entry.draw = [=](int atlasPixels) {
        Vec2 pixels = size * (atlasPixels == 1 ? small : large);
        Surface surface(int(std::ceil(pixels.x)), int(std::ceil(pixels.y)));
        {
            Pen pen(surface);
            part->Draw(pen, 0, 0, surface.Width(), surface.Height());
        }
        return AtlasPlan::Picture{surface, size, {0.5f, 0}};
    };
    art.Add(atlas, std::move(entry));
    art.SetFolder(atlas, Join("RoomRes/", room, "/SpriteAtlas/", room));
    return Join("sprite=\"", atlas, '/', name, "\" world-layer=\"", picture.Number("order"), '"');
}

void Rooms::AddBackground(const std::string& room, const std::vector<const TableRow*>& pictures) {
    std::string xml;
    for (const TableRow* picture : pictures)
        xml += Join("<sprite name=\"", picture->Text("drawing"), "\" ", AddSprite(room, *picture), ' ',
                    AtFoot(*picture), "/>\n");
    files.push_back({ViewFolder(room) + "room2d_Room" + room, "<view>\n" + xml + "</view>\n", AssetKind::View});
}

// Each item has an atlas of its own in the room's bundle, so that only the styles on show are in memory.
void Rooms::AddItemView(const TableRow& picture) {
    std::string item = picture.Text("item"), xml = "<sprite name=\"Picture\" " + AddSprite(item, picture) + "/>";
    if (!IsSurface(picture)) xml = "<figure name=\"Body\" animation=\"FurnitureTap\">" + xml + "</figure>";
    xml = Join("<node name=\"01\" ", AtFoot(picture), ">", xml, "</node>\n");

    std::string corners;
    for (Vec2 corner : ReadPoints(picture.Text("touch"))) corners += Join(InRoom(corner).x, ' ', InRoom(corner).y, ' ');
    if (!corners.empty()) xml += "<shape name=\"Touch\" corners=\"" + corners + "\"/>\n";
    files.push_back({ViewFolder(picture.Text("room")) + item, "<view>\n" + xml + "</view>\n", AssetKind::View});
}

// Fits the shared effect to one item: it covers the picture, in the colours of the item's family.
std::string Rooms::Sparkle(const Item& item) const {
    auto colors = familyColors.find(item.row->Text("family"));
    if (colors == familyColors.end()) {
        item.row->Complain("families.tsv has no family '" + item.row->Text("family") + "'");
        return "{}";
    }
    constexpr float covered = 0.8f, unitsPerParticle = 22;
    Vec2 size = SizeOf(*item.picture), area = size * covered;
    long count = std::lround(std::sqrt(area.x * area.y) / unitsPerParticle);
    std::string bursts = Join(R"({"use_bursts":true,"bursts":[{"time":0,"count":{"mode":0,"m_ConstantMax":)", count,
                              R"(},"cycleCount":1,"probability":1}]})");
    std::string tuning = Quoted(Join(
        R"({"Home.Core.PSSpecialVariant":)", Quoted(bursts),
        R"(,"Home.Core.PSMainVariant":{"startColor":{"use":true,"value":{"mode":4,"m_GradientMax":)", colors->second,
        R"(}}},"Home.Core.PSShapeVariant":{"scale":{"use":true,"value":{"x":)", area.x, R"(,"y":)", area.y, "}}}}"));
    return Join(R"({"prefabName":"Sparkle","objectName":"Sparkle","transformVariants":[)",
                R"({"path":"Sparkle","active":true,"pos":{"y":)", size.y / 2 / UnitsPerWorldUnit,
                R"(},"scale":{"x":1,"y":1,"z":1}})",
                IsSurface(*item.picture) ? R"(,{"path":"Sparkle/Petals","active":false})" : "",
                R"(],"particleSystemVariants":[{"path":"Sparkle/Stars","json":)", tuning,
                R"(},{"path":"Sparkle/Petals","json":)", tuning, "}]}");
}

void Rooms::AddConfiguration(const std::string& room, const Nodes& nodes) {
    using Members = std::function<std::string(const Item&)>;
    auto addSection = [&](const char* section, const Members& ofItem, const Members& ofNode = {}) {
        std::string json = JsonList(nodes, [&](const std::vector<Item>& items) {
            std::string list = JsonList(items, [&](const Item& item) {
                return Join(R"({"id":)", Quoted(item.row->Text("id")), ',', ofItem(item), '}');
            });
            return Join(R"({"id":)", items[0].row->Text("nodeId"), ofNode ? "," + ofNode(items[0]) : "", R"(,"items":)",
                        list, '}');
        });
        files.push_back(
            {Join("RoomRes/", room, "/Config/Room", room, '/', section), R"({"nodes":)" + json + "}", AssetKind::Text});
    };
    auto flag = [](const char* column) -> Members {
        return [column](const Item& item) {
            return Join('"', column, "\":", item.row->Number(column) ? "true" : "false");
        };
    };

    addSection(
        "Base", [](const Item& item) { return Join(R"("renderQueue":[)", item.row->Number("renderQueue"), ']'); },
        [](const Item& first) { return Join(R"("renderQueue":)", first.row->Number("renderQueue")); });
    addSection("Offset", [](const Item& item) {
        return Join(R"("pos":[{"key":"","value":{"x":)", item.row->Number("offsetX"), R"(,"y":)",
                    item.row->Number("offsetY"), "}}]");
    });
    addSection("OldFur", flag("isOld"));
    addSection("Anim", [this](const Item& item) {
        return Join(R"("controller":")", IsSurface(*item.picture) ? "Surface" : "Furniture", R"(","effects":[)",
                    item.row->Number("isOld") ? "" : Sparkle(item), ']');
    });
    addSection("AttachedAd", flag("isAttachedAd"));
}
