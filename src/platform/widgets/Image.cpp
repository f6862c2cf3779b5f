#include "platform/widgets/Image.h"

#include <utility>

#include "platform/draw/DrawList.h"
#include "platform/scene/Node.h"

namespace Platform {

namespace {

// The largest rectangle of the given shape in the middle of another.
Rect FitInto(const Rect& room, Vec2 size) {
    if (size.x <= 0 || size.y <= 0) return room;
    float scale = std::min(room.width / size.x, room.height / size.y);
    Vec2 fitted = size * scale, corner = room.Center() - fitted / 2;
    return {corner.x, corner.y, fitted.x, fitted.y};
}

}

void Image::SetSprite(SpritePtr value) {
    if (value == sprite) return;
    sprite = std::move(value);
    shown = ApplyMaterial(sprite, material);
    Touch();
    PreferredSizeChanged();
}

void Image::SetNaturalSize() {
    if (sprite) GetNode().SetSize(sprite->size);
}

Vec2 Image::PreferredSize(float) const {
    if (!sprite || drawsNothing) return {};
    const Border& b = sprite->border;
    Vec2 borders = Vec2{b.left + b.right, b.top + b.bottom} * borderScale;
    return borders.x > 0 || borders.y > 0 ? borders : sprite->size;
}

void Image::SetMaterial(MaterialPtr value) {
    if (value == material) return;
    material = std::move(value);
    shown = ApplyMaterial(sprite, material);
    Touch();
}

void Image::SetFill(Fill kind, float amount) {
    amount = amount > 0 ? std::min(amount, 1.f) : 0;  // what is no number counts as 0
    if (kind == fill && amount == fillAmount) return;
    fill = kind;
    fillAmount = amount;
    Touch();
}

void Image::SetBorderScale(float scale) {
    if (scale == borderScale) return;
    borderScale = scale;
    Touch();
}

void Image::Draw(DrawList& list) {
    if (drawsNothing) return;
    static const Sprite plain;
    const Sprite& picture = shown ? *shown : plain;
    Rect rect = GetNode().LocalRect();
    if (keepsAspect) rect = FitInto(rect, picture.size);
    Color tint = material ? color * material->Tint() : color;
    if (fill == Fill::Clockwise || fill == Fill::Counterclockwise)
        return list.AddPie(picture, rect, fillAmount, fill == Fill::Clockwise, tint);

    Rect part{0, 0, 1, 1};
    if (fill == Fill::Left || fill == Fill::Right) part.width = fillAmount;
    if (fill == Fill::Bottom || fill == Fill::Top) part.height = fillAmount;
    if (fill == Fill::Right) part.x = 1 - fillAmount;
    if (fill == Fill::Top) part.y = 1 - fillAmount;
    list.AddSprite(picture, rect, tint, Blend::Normal, borderScale, part);
}

void RawImage::SetTexture(TexturePtr value) {
    if (value == texture) return;
    texture = std::move(value);
    Touch();
}

void RawImage::SetPart(Rect share) {
    if (share == part) return;
    part = share;
    Touch();
}

void RawImage::Draw(DrawList& list) {
    list.AddQuad(texture, GetNode().LocalRect(), {part.x, 1 - part.Top(), part.width, part.height}, color);
}

}
