/*
 * Draws sprites stretched, fitted, tiled or partly filled, and whole textures. The setters of an
 * image store what is to be drawn and mark it dirty; Draw then works out rectangle, tint and
 * shadow, and DrawPicture picks the way to draw. `shown` is derived from sprite and material, so
 * it is rebuilt when either changes.
 */
#include "platform/widgets/Image.h"

#include <utility>

#include "platform/draw/DrawList.h"
#include "platform/scene/Node.h"

namespace Platform {

namespace {

// The largest rectangle of the given shape in the middle of another.
Rect FitInto(const Rect& room, Vec2 size) {
    // A size of 200 by 100 in a room of 100 by 100 gets scale 0.5 and becomes 100 by 50, with 25
    // free above and below. A picture without a size takes the whole room.
    if (size.x <= 0 || size.y <= 0) return room;
    float scale = std::min(room.width / size.x, room.height / size.y);
    Vec2 fitted = size * scale, corner = room.Center() - fitted / 2;
    return {corner.x, corner.y, fitted.x, fitted.y};
}

// Borders keep their size while there is room between them, and shrink with a rectangle that is lower than that. A side
// without borders stretches as a whole, so the others follow it.
float FittingBorder(const Sprite& sprite, const Rect& rect) {
    constexpr float Between = 8;
    float ends = sprite.border.top + sprite.border.bottom, sides = sprite.border.left + sprite.border.right;
    if (sprite.size.x <= 0 || sprite.size.y <= 0) return 1;
    if (ends == 0) return rect.height / sprite.size.y;
    if (sides == 0) return rect.width / sprite.size.x;
    // With borders of 20 at top and bottom and a sprite 60 high, the limit is min(60, 48) = 48. A
    // rectangle 24 high draws the borders at half size, and one of 48 or more at full size.
    return std::min(1.f, rect.height / std::min(sprite.size.y, ends + Between));
}

}

void Image::SetSprite(SpritePtr value) {
    // The first call must get through even with null, because it ends the plain colour fill.
    if (value == sprite && !isPlain) return;
    isPlain = false;
    sprite = std::move(value);
    shown = ApplyMaterial(sprite, material);
    MarkDirty();
    PreferredSizeChanged();
}

void Image::SetNaturalSize() {
    if (sprite) GetNode().SetSize(sprite->size);
}

Vec2 Image::PreferredSize(float) const {
    if (!sprite || drawsNothing) return {};
    const Border& b = sprite->border;
    // With a borderScale of 0 this is zero, and the sprite's full size is returned.
    Vec2 borders = Vec2{b.left + b.right, b.top + b.bottom} * borderScale;
    return borders.x > 0 || borders.y > 0 ? borders : sprite->size;
}

void Image::SetMaterial(MaterialPtr value) {
    if (value == material) return;
    material = std::move(value);
    shown = ApplyMaterial(sprite, material);
    MarkDirty();
}

void Image::SetFill(Fill kind, float amount) {
    amount = amount > 0 ? std::min(amount, 1.f) : 0;  // NaN counts as 0
    if (kind == fill && amount == fillAmount) return;
    fill = kind;
    fillAmount = amount;
    MarkDirty();
}

void Image::SetBorderScale(float scale) {
    if (scale == borderScale) return;
    borderScale = scale;
    MarkDirty();
}

void Image::Draw(DrawList& list) {
    if (drawsNothing || (!shown && !isPlain)) return;
    static const Sprite plain;
    const Sprite& picture = shown ? *shown : plain;
    Rect rect = GetNode().LocalRect();
    if (keepsAspect) rect = FitInto(rect, picture.size);
    Color tint = material ? color * material->Tint() : color;
    if (castsShadow) {
        Rect below = rect;
        // Y points up, so the shadow of a picture 100 high lies 4.5 lower. It is drawn first to
        // stay beneath the picture.
        below.y -= rect.height * 0.045f;
        DrawPicture(list, picture, below, Color::Hex(0x4A2C1C, 0.28f * tint.a));
    }
    DrawPicture(list, picture, rect, tint);
}

void Image::DrawPicture(DrawList& list, const Sprite& picture, const Rect& rect, Color tint) const {
    // A pie takes precedence over tiling, and tiling in turn ignores the fills from a side.
    if (fill == Fill::Clockwise || fill == Fill::Counterclockwise)
        return list.AddPie(picture, rect, fillAmount, fill == Fill::Clockwise, tint);
    // Tiles below one unit are not repeated; a size of 0 would keep the loops from ever advancing.
    if (repeats && picture.size.x >= 1 && picture.size.y >= 1) {
        for (float top = rect.Top(); top > rect.y; top -= picture.size.y)
            for (float left = rect.x; left < rect.Right(); left += picture.size.x) {
                float width = std::min(picture.size.x, rect.Right() - left),
                      height = std::min(picture.size.y, top - rect.y);
                Rect whole{left, top - picture.size.y, picture.size.x, picture.size.y};
                // The tile keeps its full rectangle and only its visible share is cut. If 30 of
                // 100 units remain in height, the part starts at 0.7 and is 0.3 high, which is the
                // tile's upper end.
                Rect part{0, 1 - height / picture.size.y, width / picture.size.x, height / picture.size.y};
                list.AddSprite(picture, whole, tint, Blend::Normal, 1, part);
            }
        return;
    }

    Rect part{0, 0, 1, 1};
    if (fill == Fill::Left || fill == Fill::Right) part.width = fillAmount;
    if (fill == Fill::Bottom || fill == Fill::Top) part.height = fillAmount;
    // A fill from the right with amount 0.25 shows the part from 0.75 to 1.
    if (fill == Fill::Right) part.x = 1 - fillAmount;
    if (fill == Fill::Top) part.y = 1 - fillAmount;
    list.AddSprite(picture, rect, tint, Blend::Normal, borderScale > 0 ? borderScale : FittingBorder(picture, rect),
                   part);
}

void RawImage::SetTexture(TexturePtr value) {
    if (value == texture) return;
    texture = std::move(value);
    MarkDirty();
}

void RawImage::SetPart(Rect share) {
    if (share == part) return;
    part = share;
    MarkDirty();
}

void RawImage::Draw(DrawList& list) {
    // The part counts y upwards but the texture counts it downwards: the upper half, y 0.5 and
    // height 0.5, starts at 1 - 1 = 0.
    if (texture) list.AddQuad(texture, GetNode().LocalRect(), {part.x, 1 - part.Top(), part.width, part.height}, color);
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::Image>();
