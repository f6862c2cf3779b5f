#pragma once
#include <cstddef>

#include "platform/core/Math.h"

namespace Platform {

// A component beside a RichText implements this to move each glyph, for example along a curve.
struct GlyphPlacer {
    // Returns the transform for the visible glyph with that index, whose middle lies at `center` in the node's space.
    // `characters` counts the blanks too.
    virtual Affine PlaceGlyph(size_t index, size_t characters, Vec2 center) const = 0;
    virtual ~GlyphPlacer() = default;
};

}
