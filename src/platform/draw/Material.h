#pragma once
// How a picture's colours are changed: greyed out, brighter, tinted. One material is shared by many nodes.
#include <memory>
#include <string>

#include "platform/core/Math.h"
#include "platform/draw/Texture.h"

namespace Platform {

struct Material {
    std::string name;
    float saturation = 1, brightness = 1, contrast = 1;  // computed once for each sprite and kept with its texture
    float alpha = 1;                                     // these two cost nothing, so they may change in every frame
    Color mask;
    bool operator==(const Material&) const = default;
    Color Tint() const { return mask * Color{1, 1, 1, alpha}; }
};
using MaterialPtr = std::shared_ptr<const Material>;

// The sprite in the material's saturation, brightness and contrast; itself when they change nothing.
SpritePtr ApplyMaterial(const SpritePtr& sprite, const MaterialPtr& material);

}
