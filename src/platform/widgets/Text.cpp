/*
 * Draws a text by getting a TextLayout for its string, style and sprites, fitting that to the
 * node's rectangle and adding the resulting marks to the draw list. Setters that change something
 * drop the cached layout, and the next request builds it again. The layout has to be reached
 * through Layout(), because copies of a Text share one and Fit alters it. Drawing goes through
 * Layer objects, first for the outline and then for the fill, and each puts the list's placement
 * back when it ends.
 */
#include "platform/widgets/Text.h"

#include <utility>
#include <vector>

#include "platform/draw/DrawList.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/GlyphPlacer.h"
#include "platform/widgets/TextLayout.h"

namespace Platform {

namespace {

constexpr float OutlineShare = 0.09f, LeastOutline = 2, OutlineDrop = 0.05f;

// Draws one layer of a text: the glyphs or their outline.
class Layer {
public:
    Layer(DrawList& list, float size, float scale, float outline)
        : list(list), straight(list.Placement()), place(straight), size(size), scale(scale), outline(outline) {
        // True only without rotation, skew or mirroring and with the same scale on both axes, as
        // whole-pixel placement works for nothing else.
        isLevel = std::abs(place.b) + std::abs(place.c) < 1e-4f && place.a > 0 &&
                  std::abs(place.a - place.d) < 1e-3f * place.a;
    }
    ~Layer() { list.SetPlacement(straight); }

    // Moves what is added next.
    void Bend(const Affine& by) {
        // Starts from `straight`, not from `place`, so the bends of successive marks do not add
        // up.
        place = straight * by;
        isLevel = false;
    }

    void Add(const Glyph& glyph, Vec2 at, Color color) {
        const Glyph::Picture& picture = glyph.At(size * scale, outline * scale);
        if (!picture.texture) return;
        Rect box = picture.box;
        // Letters at rest get whole pixels, else they would be blurred.
        if (isLevel && std::abs(size * place.a - picture.size) < 0.01f * picture.size) {
            Vec2 pen = place.Apply(at);
            list.SetPlacement({});
            box.x += std::round(pen.x), box.y += std::round(pen.y);
        } else {
            // Converts the picture's pixels to the node's units: a size of 26 rendered at 52 gives
            // 0.5.
            float share = size / picture.size;
            list.SetPlacement(place);
            box = {at.x + box.x * share, at.y + box.y * share, box.width * share, box.height * share};
        }
        list.AddQuad(picture.texture, box, picture.texels, color);
    }

    void Add(const Sprite& sprite, const Rect& rect, Color color) {
        list.SetPlacement(place);
        list.AddSprite(sprite, rect, color);
    }

private:
    DrawList& list;
    Affine straight, place;
    float size, scale, outline;
    bool isLevel;
};

// Returns a transform for each mark, or none if the node has no GlyphPlacer.
std::vector<Affine> BendsOf(const Node& node, const TextLayout& layout, float scale) {
    std::vector<Affine> bends;
    const auto* placer = node.Get<GlyphPlacer>();
    if (!placer) return bends;
    for (const auto& mark : layout.Marks()) {
        Vec2 middle = mark.size / 2;
        // A glyph turns about the centre of its picture, a sprite about the centre of its
        // rectangle.
        if (mark.glyph) {
            const Glyph::Picture& picture = mark.glyph->At(layout.Size() * scale);
            if (picture.texture) middle = picture.box.Center() * (layout.Size() / picture.size);
        }
        bends.push_back(placer->PlaceGlyph(bends.size(), layout.CharacterCount(), mark.at + middle));
    }
    return bends;
}

}

void Text::Forget() {
    layout.reset();
    MarkDirty();
    PreferredSizeChanged();
}

void Text::SetText(std::string_view value) {
    if (value == text) return;
    text = value;
    Forget();
}

void Text::SetStyle(const TextStyle& value) {
    if (value == style) return;
    style = value;
    Forget();
}

TextLayout& Text::Layout() const {
    // Fit changes the layout in place, so one that a copy also holds is cloned first; otherwise
    // both texts would overwrite each other's lines.
    if (!layout)
        layout = std::make_shared<TextLayout>(text, style, ReadsTags(), Sprites());
    else if (layout.use_count() > 1)
        layout = std::make_shared<TextLayout>(*layout);
    return *layout;
}

Vec2 Text::PreferredSize(float maxWidth) const {
    return Layout().Measure(maxWidth);
}

TextFit Text::Fit() const {
    Layout().Fit(GetNode().LocalRect());
    return Layout().Result();
}

void Text::Draw(DrawList& list) {
    if (text.empty() || color.a <= 0) return;
    float scale = std::sqrt(std::abs(list.Placement().Determinant()));
    if (scale <= 0) return;
    // While a text is being scaled, cached glyphs are stretched; they are rendered again once it is at rest. A pressed
    // button keeps its glyphs.
    if (sharpScale == 0) sharpScale = Screen::PixelsPerUnit();
    if (scale > sharpScale * 1.002f || scale < sharpScale * 0.93f) {
        if (scale == lastScale)
            sharpScale = scale;
        else
            MarkDirty();
    }
    // Sharpening needs two successive draws at the same scale, hence the MarkDirty above, which
    // asks for another one.
    lastScale = scale;

    TextLayout& laidOut = Layout();
    laidOut.Fit(GetNode().LocalRect());
    float size = laidOut.Size();
    // Holds either nothing or one transform per mark, in the order of Marks().
    const auto bends = ReadsTags() ? BendsOf(GetNode(), laidOut, sharpScale) : std::vector<Affine>();
    // A margin of one font size covers what the bounds leave out. Bent marks may land anywhere, so
    // they skip this test.
    const Rect& lines = laidOut.Result().bounds;  // without the letters' tails and the outline
    if (bends.empty() &&
        list.IsOutside({lines.x - size, lines.y - size, lines.width + 2 * size, lines.height + 2 * size}))
        return;
    auto bend = [&](Layer& layer, const TextLayout::Mark& mark) {
        // The index comes from the mark's address, so the loops must pass references into Marks(),
        // never copies.
        if (!bends.empty()) layer.Bend(bends[&mark - laidOut.Marks().data()]);
    };
    if (style.outline.a > 0) {
        // Size 26 gives 2.34; size 20 would give 1.8 and gets 2.
        float outline = std::max(OutlineShare * size, LeastOutline);
        Layer layer(list, size, sharpScale, outline);
        Color dark = style.outline.WithAlpha(style.outline.a * color.a);
        // The lowered copy comes first, so that the outline proper covers it.
        for (float drop : {OutlineDrop * size, 0.f})
            for (const auto& mark : laidOut.Marks()) {
                bend(layer, mark);
                if (mark.glyph && !mark.glyph->hasColors) layer.Add(*mark.glyph, mark.at - Vec2{0, drop}, dark);
            }
    }
    Layer layer(list, size, sharpScale, 0);
    for (const auto& mark : laidOut.Marks()) {
        bend(layer, mark);
        bool hasColors = mark.sprite || mark.glyph->hasColors;
        // White leaves a sprite or coloured glyph its own colours; only the text's opacity
        // applies.
        Color own = hasColors       ? Color{1, 1, 1, color.a}
                    : mark.hasColor ? mark.color.WithAlpha(mark.color.a * color.a)
                                    : color;
        if (mark.glyph)
            layer.Add(*mark.glyph, mark.at, own);
        else
            layer.Add(*mark.sprite, {mark.at.x, mark.at.y, mark.size.x, mark.size.y}, own);
    }
}

void RichText::SetSprites(std::vector<std::shared_ptr<const Sprite>> list) {
    // Compares pointers, so a sprite altered in place goes unnoticed.
    if (list == sprites) return;
    sprites = std::move(list);
    Forget();
}

}

// The header declares this instantiation extern, so one source file has to define it.
template const Platform::ComponentType& Platform::TypeOf<Platform::Text>();
