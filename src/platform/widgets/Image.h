#pragma once
#include "platform/draw/Drawable.h"
#include "platform/draw/Material.h"
#include "platform/draw/Texture.h"

namespace Platform {

// Draws a sprite in the node's rectangle, or fills that with its colour if it never gets a sprite. A disabled image
// neither draws nor catches touches; a fully transparent one still catches them.
class Image : public Drawable {
public:
    Image() { catchesTouches = true; }
    enum class Fill : uint8_t { None, Left, Right, Bottom, Top, Clockwise, Counterclockwise };  // where it grows from

    const SpritePtr& GetSprite() const { return sprite; }
    void SetSprite(SpritePtr value);  // null, for a picture that is missing, draws nothing
    void SetNaturalSize();
    Vec2 PreferredSize(float maxWidth = 0) const override;  // the natural size, or just the borders if nine-sliced
    void SetMaterial(MaterialPtr value);
    const MaterialPtr& GetMaterial() const { return material; }
    void SetFill(Fill kind, float amount);  // clamped to 0..1
    Fill FillKind() const { return fill; }
    void SetFillAmount(float amount) { SetFill(fill, amount); }
    float FillAmount() const { return fillAmount; }
    // Scales the nine-slice borders. The default, 0, draws them at full size and shrinks them if the rectangle is too
    // low.
    void SetBorderScale(float scale);
    bool keepsAspect = false;   // fits the sprite into the rectangle instead of stretching it
    bool repeats = false;       // tiles the sprite from the upper left instead of stretching it
    bool castsShadow = false;   // a small drop shadow, as items have
    bool drawsNothing = false;  // only catches touches

    void Draw(DrawList& list) override;

protected:
    SpritePtr sprite, shown;  // shown: with the material applied
    MaterialPtr material;
    Fill fill = Fill::None;
    float fillAmount = 1, borderScale = 0;

private:
    void DrawPicture(DrawList& list, const Sprite& picture, const Rect& rect, Color tint) const;

    bool isPlain = true;
};

// Draws a whole texture instead of a sprite.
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

extern template const Platform::ComponentType& Platform::TypeOf<Platform::Image>();
