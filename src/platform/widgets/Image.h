#pragma once
#include "platform/draw/Drawable.h"
#include "platform/draw/Material.h"
#include "platform/draw/Texture.h"

namespace Platform {

// A sprite in the node's rectangle. A disabled image neither draws nor catches touches; one that is fully clear
// still catches them.
class Image : public Drawable {
public:
    Image() { catchesTouches = true; }
    enum class Fill : uint8_t { None, Left, Right, Bottom, Top, Clockwise, Counterclockwise };  // where it grows from

    const SpritePtr& GetSprite() const { return sprite; }
    void SetSprite(SpritePtr value);  // none allowed: a plain rectangle in the image's colour
    void SetNaturalSize();
    Vec2 PreferredSize(float maxWidth = 0) const override;  // natural; one that stretches asks for its borders only
    void SetMaterial(MaterialPtr value);
    const MaterialPtr& GetMaterial() const { return material; }
    void SetFill(Fill kind, float amount);  // clamped to 0..1
    Fill FillKind() const { return fill; }
    void SetFillAmount(float amount) { SetFill(fill, amount); }
    float FillAmount() const { return fillAmount; }
    // How large the sprite's borders are drawn. 0, as at first: full size, smaller where the rectangle is too low for
    // it.
    void SetBorderScale(float scale);
    bool keepsAspect = false;   // fits the sprite into the rectangle instead of stretching it
    bool repeats = false;       // fills the rectangle with whole copies from the upper left instead of stretching one
    bool castsShadow = false;   // a small one right below, as items have
    bool drawsNothing = false;  // only catches touches

    void Draw(DrawList& list) override;

protected:
    SpritePtr sprite, shown;  // shown: with the material applied
    MaterialPtr material;
    Fill fill = Fill::None;
    float fillAmount = 1, borderScale = 0;

private:
    void DrawPicture(DrawList& list, const Sprite& picture, const Rect& rect, Color tint) const;
};

// A whole texture instead of a sprite.
class RawImage : public Drawable {
public:
    RawImage() { catchesTouches = true; }
    void SetTexture(TexturePtr value);
    const TexturePtr& GetTexture() const { return texture; }
    void SetPart(Rect share);  // 0 to 1, y up
    void Draw(DrawList& list) override;

private:
    TexturePtr texture;
    Rect part{0, 0, 1, 1};
};

}
