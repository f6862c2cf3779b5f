#include "platform/draw/Material.h"

#include <cstring>

namespace Platform {

// The recoloured copies of one texture, freed with it.
struct Texture::Recolored {
    struct Entry {
        Rect pixels;
        float saturation, brightness, contrast;
        TexturePtr texture;
    };
    std::vector<Entry> entries;
};

namespace {

constexpr size_t MostCopies = 64;  // of one texture; a material that changes all the time must not fill the memory

TexturePtr Recolor(const Texture& from, const Rect& part, const Material& material) {
    int left = std::clamp(static_cast<int>(part.x), 0, from.Width()),
        top = std::clamp(static_cast<int>(part.y), 0, from.Height());
    int width = std::clamp(static_cast<int>(part.width), 0, from.Width() - left);
    int height = std::clamp(static_cast<int>(part.height), 0, from.Height() - top);
    std::vector<uint8_t> pixels(size_t(4) * width * height);
    uint8_t* out = pixels.data();
    for (int y = 0; y < height; ++y) {
        const uint8_t* in = &from.Pixels()[(size_t(top + y) * from.Width() + left) * 4];
        for (int x = 0; x < width; ++x, in += 4, out += 4) {
            float alpha = in[3], grey = 0.2126f * in[0] + 0.7152f * in[1] + 0.0722f * in[2];
            for (int i = 0; i < 3; ++i) {
                float value = (grey + (in[i] - grey) * material.saturation) * material.brightness;
                value = alpha / 2 + (value - alpha / 2) * material.contrast;
                out[i] = static_cast<uint8_t>(std::clamp(value, 0.f, alpha) + 0.5f);
            }
            out[3] = in[3];
        }
    }
    return std::make_shared<Texture>(from.Name(), width, height, std::move(pixels));
}

}

SpritePtr ApplyMaterial(const SpritePtr& sprite, const MaterialPtr& material) {
    if (!sprite || !sprite->texture || !material) return sprite;
    const Material& m = *material;
    if (m.saturation == 1 && m.brightness == 1 && m.contrast == 1) return sprite;

    auto& copies = sprite->texture->recolored;
    if (!copies) copies = std::make_shared<Texture::Recolored>();
    auto& entries = copies->entries;
    auto found = std::find_if(entries.begin(), entries.end(), [&](const auto& e) {
        return e.pixels == sprite->pixels && e.saturation == m.saturation && e.brightness == m.brightness &&
               e.contrast == m.contrast;
    });
    if (found == entries.end()) {
        if (entries.size() >= MostCopies) entries.erase(entries.begin());
        entries.push_back(
            {sprite->pixels, m.saturation, m.brightness, m.contrast, Recolor(*sprite->texture, sprite->pixels, m)});
        found = entries.end() - 1;
    }
    auto changed = std::make_shared<Sprite>(*sprite);
    changed->texture = found->texture;
    changed->pixels = {0, 0, static_cast<float>(found->texture->Width()), static_cast<float>(found->texture->Height())};
    return changed;
}

}
