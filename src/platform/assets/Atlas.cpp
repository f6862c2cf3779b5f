#include "platform/assets/Atlas.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include "platform/assets/BundleFile.h"
#include "platform/core/Lockstep.h"
#include "platform/core/Log.h"
#include "platform/core/Threads.h"

namespace Platform {

using namespace BundleFormat;

namespace {

std::vector<uint8_t> Stripes(int width, int height) {
    std::vector<uint8_t> pixels(size_t(4) * width * height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const uint8_t plum[] = {0xA9, 0x7B, 0xE0, 255}, cream[] = {0xFF, 0xF1, 0xD4, 255};
            std::memcpy(&pixels[(size_t(y) * width + x) * 4], (x + y) / 8 % 2 ? plum : cream, 4);
        }
    return pixels;
}

TexturePtr StandInTexture() {
    constexpr int size = 32;
    static const auto texture = std::make_shared<Texture>("stand-in", size, size, Stripes(size, size));
    return texture;
}

// A page is not touched until one of its sprites is asked for.
class AtlasPage {
public:
    // Damage is looked for at once, while the caller can still fall back to another file.
    AtlasPage(const BundleFile& bundle, int entry) : entry(entry) {
        if (entry >= 0 && bundle.Check(entry)) file = bundle.shared_from_this();
    }
    TexturePtr GetTexture() {
        if (!texture) texture = file ? ReadTexture(*std::exchange(file, nullptr), entry) : StandInTexture();
        return texture;
    }

private:
    std::shared_ptr<const BundleFile> file;  // null if it is damaged or no longer needed
    int entry;
    TexturePtr texture;
};

// Every sprite of an atlas is one of these. It has either a page or a texture.
struct PagedSprite : Sprite {
    std::shared_ptr<AtlasPage> page;
};

void GiveTexture(Sprite& sprite) {
    if (sprite.texture) return;
    std::shared_ptr<AtlasPage> page = std::move(static_cast<PagedSprite&>(sprite).page);
    sprite.texture = page ? page->GetTexture() : StandInTexture();
    Rect whole{0, 0, float(sprite.texture->Width()), float(sprite.texture->Height())};
    if (sprite.texture != StandInTexture() && sprite.pixels == whole.Intersect(sprite.pixels)) return;
    sprite.texture = StandInTexture();
    sprite.pixels = Atlas::StandIn()->pixels;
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
    if (entry < 0 || !file.Check(entry)) return StandInTexture();
    const Entry& info = file.Entries()[entry];
    uint32_t size[] = {info.width, info.height};
    auto isWhole = [&] { return size[0] > 0 && uint64_t(size[0]) * size[1] * 4 + sizeof size == info.size; };
    if (isWhole()) {
        auto unpack = [file = file.shared_from_this(), entry, width = size[0], height = size[1]] {
            std::vector<uint8_t> pixels;
            if (!file->Read(entry, pixels)) pixels = Stripes(width, height);
            return pixels;
        };
        auto texture = std::make_shared<Texture>(info.name, size[0], size[1], std::move(unpack));
        // A worker begins at once, so that the frame that shows it need not wait. During a Lockstep nothing runs beside
        // the frames, and many a texture is never shown.
        if (!Lockstep::IsOn())
            RunOnWorker([needed = std::weak_ptr(texture)] {
                if (TexturePtr texture = needed.lock()) texture->Pixels();
            });
        return texture;
    }

    std::vector<uint8_t> pixels;
    if (!file.Read(entry, pixels) || pixels.size() < sizeof size) return StandInTexture();
    std::memcpy(size, pixels.data() + pixels.size() - sizeof size, sizeof size);
    if (!isWhole()) return StandInTexture();
    return std::make_shared<Texture>(info.name, size[0], size[1], std::move(pixels));
}

std::shared_ptr<Atlas> Atlas::Read(const BundleFile& file, int entry) {
    auto atlas = std::make_shared<Atlas>();
    atlas->name = file.Entries()[entry].name;
    std::vector<uint8_t> bytes;
    file.Read(entry, bytes);
    Input input({reinterpret_cast<const char*>(bytes.data()), bytes.size()});

    std::vector<std::shared_ptr<AtlasPage>> pages(input.Number<uint16_t>());
    for (auto& page : pages) page = std::make_shared<AtlasPage>(file, file.Find(input.Text(), AssetKind::Texture));

    for (uint32_t left = input.Number<uint32_t>(); left > 0 && !input.failed; --left) {
        auto sprite = std::make_shared<PagedSprite>();
        sprite->name = input.Text();
        auto page = input.Number<uint16_t>();
        for (float* number : {&sprite->pixels.x, &sprite->pixels.y, &sprite->pixels.width, &sprite->pixels.height,
                              &sprite->size.x, &sprite->size.y, &sprite->pivot.x, &sprite->pivot.y,
                              &sprite->border.left, &sprite->border.right, &sprite->border.top, &sprite->border.bottom})
            *number = input.Number<float>();
        for (auto points = input.Number<uint16_t>(); points > 0 && !input.failed; --points)
            sprite->outline.push_back(input.Number<Vec2>());

        if (page < pages.size()) sprite->page = pages[page];
        std::string key = sprite->name;
        atlas->sprites.emplace(std::move(key), std::move(sprite));
    }
    atlas->damaged = bytes.empty() || input.failed;
    return atlas;
}

SpritePtr Atlas::Find(std::string_view sprite) const {
    auto found = sprites.find(sprite);
    if (found == sprites.end()) return damaged ? StandIn() : nullptr;
    GiveTexture(*found->second);
    return found->second;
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
        if (sprite->texture) GiveTexture(*found->second);  // somebody may be drawing it
        sprite->texture = found->second->texture;
        sprite->pixels = found->second->pixels;
        static_cast<PagedSprite&>(*sprite).page = static_cast<PagedSprite&>(*found->second).page;
    }
}

}
