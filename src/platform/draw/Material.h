#pragma once
// A shared colour adjustment for images: saturation, brightness, contrast and tint.
#include <memory>
#include <string>

#include "platform/core/Math.h"
#include "platform/draw/Texture.h"

namespace Platform {

struct Material {
    std::string name;
    float saturation = 1, brightness = 1, contrast = 1;  // baked once per sprite and cached with its texture
    float alpha = 1;                                     // these two cost nothing, so they may change in every frame
    Color mask;
    bool operator==(const Material&) const = default;
    Color Tint() const { return mask * Color{1, 1, 1, alpha}; }
};
using MaterialPtr = std::shared_ptr<const Material>;

// Returns the sprite with the material's saturation, brightness and contrast baked in, or the same sprite if they are
// neutral.
SpritePtr ApplyMaterial(const SpritePtr& sprite, const MaterialPtr& material);

}
