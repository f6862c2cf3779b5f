// The elements of views that stand in the world.
#include <map>

#include "platform/core/Number.h"
#include "platform/draw/WorldBatch.h"
#include "platform/draw/WorldSprite.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/views/ViewElement.h"

namespace Platform {

namespace {

struct SpriteRow {
    SpritePtr sprite;
    Vec2 foot, scale;
    float angle;
    Color color;

    // The foot goes in undivided, in the units of the file, whereas child nodes get it divided by
    // Screen::unitsPerWorldUnit.
    Affine Place() const {
        constexpr float RadiansPerDegree = 3.14159265f / 180;
        float cos = std::cos(angle * RadiansPerDegree), sin = std::sin(angle * RadiansPerDegree);
        return Affine{cos, sin, -sin, cos, foot.x, foot.y} * Affine{scale.x, 0, 0, scale.y};
    }
};

// Reads seven words for each sprite: name x y scale flip angle colour.
std::vector<SpriteRow> ReadSpriteRows(ViewElement& element) {
    constexpr size_t WordsPerRow = 7;
    // The words and the keys of the map below are views into this string, so it must outlive them
    // and stay unchanged once it is split.
    std::string atlas = element.Text("atlas") + "/", text = element.xml.child_value();
    std::ranges::replace(text, '\n', ' ');
    std::vector<std::string_view> words = Words(text);
    // The complaint does not stop the reading. Sixteen words give two rows and the last two words
    // are ignored. Rows are counted by words, not by lines, so a word missing in the middle shifts
    // all rows after it.
    if (words.size() % WordsPerRow != 0) element.Complain("each line wants: sprite x y scale flip angle colour");

    std::map<std::string_view, SpritePtr> sprites;
    std::vector<SpriteRow> rows;
    for (size_t i = 0; i + WordsPerRow <= words.size(); i += WordsPerRow) {
        // Each name is looked up once. A failed lookup is remembered as null, so every row that
        // uses it still complains.
        auto [known, isNew] = sprites.try_emplace(words[i]);
        if (isNew) known->second = element.build.sources.sprite(atlas + std::string(words[i]));
        auto number = [&](size_t column) { return ParseNumber<float>(words[i + column]); };
        auto x = number(1), y = number(2), scale = number(3), flip = number(4), angle = number(5);
        auto color = ParseColor(words[i + 6]);
        // The numbers are tested for being readable, not for being nonzero, so 0 is a valid
        // position. A scale of 2 with a nonzero flip becomes (-2, 2), which mirrors the sprite
        // sideways.
        if (known->second && x && y && scale && flip && angle && color)
            rows.push_back({known->second, {*x, *y}, {*flip != 0 ? -*scale : *scale, *scale}, *angle, *color});
        else
            element.Complain(Format("\"{0}\" is no sprite, or its line is wrong", words[i]));
    }
    return rows;
}

// The component is created from T's own type, which is why the unchecked cast holds.
template <class T>
T& AddRenderer(Node& node, int layer) {
    auto& renderer = static_cast<T&>(*node.AttachUncreated(TypeOf<T>()));
    renderer.SetWorldOrder(layer, 0);
    return renderer;
}

}

// The depth is computed from the foot in world units, so the division has to come first.
void SetFoot(Node& node, Vec2 layoutUnits) {
    Vec2 foot = layoutUnits / Screen::unitsPerWorldUnit;
    node.SetLocalPosition({foot, DepthOfFoot(foot.y)});
}

Vec2 MakeWorldSprite(ViewElement& element, Node& node) {
    auto& renderer = AddRenderer<WorldSprite>(node, 0);
    std::string name = element.Text("sprite");
    renderer.SetSprite(element.build.sources.sprite(name));
    if (!renderer.GetSprite()) element.Complain(Format("there is no sprite \"{0}\"", name));
    renderer.SetColor(element.Colour("color"));
    return {100, 100};
}

// kind="batch" draws all sprites from this node, "apart" gives each a child, and "standing" also sorts those by foot.
Vec2 MakeWorldSprites(ViewElement& element, Node& node) {
    // After the complaint, an unknown kind acts like "apart", since it matches neither of the
    // tests below.
    std::string kind = element.Text("kind", "batch");
    if (kind != "batch" && kind != "apart" && kind != "standing")
        element.Complain(Format("\"{0}\" is no value for kind", kind));
    auto layer = static_cast<int>(element.Number("world-layer"));
    // Only a batch needs a renderer on the node itself; otherwise each child carries its own.
    WorldBatch* batch = kind == "batch" ? &AddRenderer<WorldBatch>(node, layer) : nullptr;
    for (const SpriteRow& row : ReadSpriteRows(element)) {
        if (batch) {
            batch->Add(row.sprite, row.Place(), row.color);
            continue;
        }
        Node& child = *Node::Create(row.sprite->name, &node);
        auto& renderer = AddRenderer<WorldSprite>(child, layer);
        renderer.SetSprite(row.sprite);
        renderer.SetColor(row.color);
        if (kind == "standing")
            SetFoot(child, row.foot);
        else
            child.SetLocalPosition(row.foot / Screen::unitsPerWorldUnit);
        child.SetLocalScale(Vec3{row.scale, 1});
        child.SetLocalAngle(row.angle);
    }
    return {100, 100};
}

}
