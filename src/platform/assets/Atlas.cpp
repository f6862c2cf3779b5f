#include "platform/assets/Atlas.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include "platform/assets/BundleFile.h"
#include "platform/core/Log.h"

namespace Platform {

using namespace BundleFormat;

namespace {

TexturePtr StandInTexture() {
    static const TexturePtr texture = [] {
        constexpr int size = 32;
        std::vector<uint8_t> pixels(size * size * 4);
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const uint8_t plum[] = {0xA9, 0x7B, 0xE0, 255}, cream[] = {0xFF, 0xF1, 0xD4, 255};
                std::memcpy(&pixels[(y * size + x) * 4], (x + y) / 8 % 2 ? plum : cream, 4);
            }
        return std::make_shared<Texture>("stand-in", size, size, std::move(pixels));
    }();
    return texture;
}

}

SpritePtr Atlas::StandIn() {
    static const SpritePtr sprite = [] {
        auto made = std::make_shared<Sprite>();
        made->name = "stand-in";
        made->texture = StandInTexture();
        made->pixels = {0, 0, 32, 32};
        made->size = {100, 100};
        return made;
    }();
    return sprite;
}

TexturePtr ReadTexture(const BundleFile& file, int entry) {
    std::vector<uint8_t> pixels;
    uint32_t size[2] = {};
    if (entry >= 0 && file.Read(entry, pixels) && pixels.size() > sizeof size) {
        std::memcpy(size, pixels.data() + pixels.size() - sizeof size, sizeof size);
        if (uint64_t(size[0]) * size[1] * 4 + sizeof size == pixels.size())
            return std::make_shared<Texture>(file.Entries()[entry].name, size[0], size[1], std::move(pixels));
    }
    return StandInTexture();
}

std::shared_ptr<Atlas> Atlas::Read(const BundleFile& file, int entry) {
    auto atlas = std::make_shared<Atlas>();
    atlas->name = file.Entries()[entry].name;
    std::vector<uint8_t> bytes;
    file.Read(entry, bytes);
    Input input({reinterpret_cast<const char*>(bytes.data()), bytes.size()});

    std::vector<TexturePtr> pages(input.Number<uint16_t>());
    for (TexturePtr& page : pages) page = ReadTexture(file, file.Find(input.Text(), AssetKind::Texture));

    for (uint32_t left = input.Number<uint32_t>(); left > 0 && !input.failed; --left) {
        auto sprite = std::make_shared<Sprite>();
        sprite->name = input.Text();
        auto page = input.Number<uint16_t>();
        for (float* number : {&sprite->pixels.x, &sprite->pixels.y, &sprite->pixels.width, &sprite->pixels.height,
                              &sprite->size.x, &sprite->size.y, &sprite->pivot.x, &sprite->pivot.y,
                              &sprite->border.left, &sprite->border.right, &sprite->border.top, &sprite->border.bottom})
            *number = input.Number<float>();
        for (auto points = input.Number<uint16_t>(); points > 0 && !input.failed; --points)
            sprite->outline.push_back(input.Number<Vec2>());

        sprite->texture = page < pages.size() ? pages[page] : StandInTexture();
        Rect whole{0, 0, float(sprite->texture->Width()), float(sprite->texture->Height())};
        if (sprite->texture == StandInTexture() || sprite->pixels != whole.Intersect(sprite->pixels)) {
            sprite->texture = StandInTexture();
            sprite->pixels = StandIn()->pixels;
        }
        std::string key = sprite->name;
        atlas->sprites.emplace(std::move(key), std::move(sprite));
    }
    atlas->damaged = bytes.empty() || input.failed;
    return atlas;
}

SpritePtr Atlas::Find(std::string_view sprite) const {
    auto found = sprites.find(sprite);
    if (found != sprites.end()) return found->second;
    return damaged ? StandIn() : nullptr;
}

std::vector<std::string> Atlas::Names() const {
    std::vector<std::string> names;
    for (const auto& [key, sprite] : sprites) names.push_back(key);
    return names;
}

bool Atlas::IsInUse() const {
    return std::any_of(sprites.begin(), sprites.end(), [](const auto& entry) { return entry.second.use_count() > 1; });
}

std::shared_ptr<Atlas> Atlas::Damaged() {
    auto atlas = std::make_shared<Atlas>();
    atlas->damaged = true;
    return atlas;
}

void Atlas::ChangePictures(const Atlas& other) {
    for (auto& [key, sprite] : sprites) {
        auto found = other.sprites.find(key);
        if (found == other.sprites.end()) continue;
        sprite->texture = found->second->texture;
        sprite->pixels = found->second->pixels;
    }
}

}
