/*
 * Gathers the sprites of renderers and packs their textures into a few large ones at run time.
 * AddToAtlas queues renderers and packs the queue once it holds its share of the pixels;
 * GenerateLast packs whatever is still waiting. `textureInfos` remembers the replacement for each
 * source sprite, so later renderers with the same sprite can reuse it. Pack builds the
 * replacements, and GenerateLast hands them out.
 */
#include "spare/pictures/RuntimeAtlas.h"

#include "decoration/world/streaming/OpUtils.h"
#include "decoration/world/streaming/QualityMgr.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"

namespace Game {

namespace {

constexpr int PackPadding = 2, MostHalvings = 4;

// The corner of each texture, and the extent that all of them need together.
struct Shelves {
    std::map<const Texture*, std::pair<int, int>> corners;
    int width = 0, height = 0;
};

// Lays the textures, halved `level` times, in rows. Returns nothing when they need more than the largest size.
std::optional<Shelves> LayOnShelves(const std::vector<TexturePtr>& textures, int level, int largest) {
    Shelves shelves;
    int x = 0, y = 0;
    for (const TexturePtr& texture : textures) {
        Texture::Level size = texture->GetLevel(level);
        // A new row starts below everything placed so far. With a limit of 2048, a 600 wide
        // texture after one of 1500 x 800 would end at 2102, so it goes to (0, 802). One that is
        // too wide by itself is still placed, and the check at the end rejects the layout.
        if (x + size.width > largest) x = 0, y = shelves.height + PackPadding;
        shelves.corners[texture.get()] = {x, y};
        shelves.width = std::max(shelves.width, x + size.width);
        shelves.height = std::max(shelves.height, y + size.height);
        x += size.width + PackPadding;
    }
    if (shelves.width > largest || shelves.height > largest) return std::nullopt;
    return shelves;
}

}

void RuntimeAtlas::RuntimeTextureSetting::HalfSelf() {
    // A size equal to the default is not halved, and at least one texture remains.
    if (maxSize != RuntimeTextureSetting().maxSize) maxSize /= 2;
    if (textureCount > 1) --textureCount;
}

RuntimeAtlas::RuntimeAtlas(int64_t totalPixels, int maxSize, int maxCount)
    : totalSize(totalPixels), maxTextureSize(maxSize), maxTextureCount(maxCount) {}

const RuntimeAtlas::RuntimeTextureSetting& RuntimeAtlas::TextureSetting() {
    constexpr RuntimeTextureSetting ByTier[] = {{2048, 2}, {4096, 1}, {4096, 2}, {8192, 1}, {8192, 1}};
    // Worked out at the first use and then kept, so a later change of the quality level has no
    // effect on this atlas.
    if (!setting) {
        RuntimeTextureSetting tier = ByTier[int(QualityMgr::Level())];
        setting = {std::min(tier.maxSize, maxTextureSize), std::min(tier.textureCount, maxTextureCount)};
        if (DeviceCheck::GraphicMemeryLeak()) setting->HalfSelf();
    }
    return *setting;
}

// Returns true for a sprite that is not registered yet, and queues nothing. A renderer whose
// sprite is known waits for the next GenerateLast.
bool RuntimeAtlas::AddTest(WorldSprite& renderer) {
    if (!textureInfos.contains(renderer.GetSprite())) return true;
    pending.push_back(&renderer);
    return false;
}

void RuntimeAtlas::AddToAtlas(WorldSprite& renderer, bool needPhysicsShape) {
    const SpritePtr& sprite = renderer.GetSprite();
    textureInfos[sprite] = {needPhysicsShape};
    int64_t pixels = int64_t(sprite->texture->Width()) * sprite->texture->Height();
    dynamicTotal += pixels;
    int count = TextureSetting().textureCount;
    // With a total of 8,000,000 pixels and two textures the share is 4,000,000: 3,000,000 waiting
    // and 1,000,000 new ones pack the queue before the new renderer joins it. The last texture is
    // never closed here, so the caller has to finish with GenerateLast.
    if (pendingSize + pixels >= totalSize / count && textureIndex < count - 1) GenerateLast();
    pending.push_back(&renderer);
    pendingSize += pixels;
}

void RuntimeAtlas::GenerateLast() {
    // Renderers may have been destroyed or given another sprite while they waited. Pack relies on
    // each one left being alive and registered.
    std::erase_if(pending,
                  [&](const auto& renderer) { return !renderer || !textureInfos.contains(renderer->GetSprite()); });
    Pack();
    // The exchange empties the queue. Without a replacement, as after a failed Pack, a renderer
    // keeps its sprite.
    for (const Ref<WorldSprite>& renderer : std::exchange(pending, {}))
        if (SpritePtr replacement = textureInfos[renderer->GetSprite()].replacement) {
            renderer->SetSprite(replacement);
            OpUtils::ReplaceDefaultShader(*renderer);
        }
    Log::Debug("{0}_pendingSize:{1}", textureIndex++, std::exchange(pendingSize, 0));
    Log::Debug("_dynamicTotal:{0}", dynamicTotal);
    Assets::FreeUnused();
}

// Sources that do not fit are shrunk. If that is not enough, the renderers keep their sprites.
void RuntimeAtlas::Pack() {
    std::vector<TexturePtr> sources;
    for (const Ref<WorldSprite>& renderer : pending) {
        const SpritePtr& sprite = renderer->GetSprite();
        // Sprites can share a texture, which is packed once. Those with a replacement from an
        // earlier atlas need no space in this one.
        if (!textureInfos[sprite].replacement && std::ranges::find(sources, sprite->texture) == sources.end())
            sources.push_back(sprite->texture);
    }
    if (sources.empty()) return;
    // With the tallest first, each row is as high as its first texture and little height is
    // wasted.
    std::ranges::stable_sort(sources, std::greater(), &Texture::Height);
    int level = 0;
    std::optional<Shelves> shelves;
    // Each try halves all sources again, from full size down to a sixteenth.
    while (!(shelves = LayOnShelves(sources, level, TextureSetting().maxSize)))
        if (++level > MostHalvings) return Log::Error("RuntimeAtlas--创建图集失败，使用默认图");

    auto packed = std::make_shared<Texture>("RuntimeAtlas", shelves->width, shelves->height, std::vector<uint8_t>());
    for (auto [texture, corner] : shelves->corners) {
        Texture::Level source = texture->GetLevel(level);
        packed->Write(corner.first, corner.second, source.width, source.height, source.pixels);
    }
    TextureList.push_back(packed);

    float scale = 1.f / float(1 << level);
    Log::Debug("RuntimeAtlas--textureScale:{0}", scale);
    for (const Ref<WorldSprite>& renderer : pending) {
        const SpritePtr& source = renderer->GetSprite();
        TextureInfo& info = textureInfos[source];
        // Another renderer with the same sprite has already made the replacement.
        if (info.replacement) continue;
        auto [x, y] = shelves->corners[source->texture.get()];
        auto sprite = std::make_shared<Sprite>(*source);
        sprite->name = "RT_" + source->name;
        sprite->texture = packed;
        // Moves the sprite's area into the atlas. At half size and a corner of x = 130, an area
        // from 10 to 50 becomes 135 to 155.
        sprite->pixels = Affine{scale, 0, 0, scale, float(x), float(y)}.Bounds(source->pixels);
        if (!info.needPhysicsShape) sprite->outline.clear();
        info.replacement = std::move(sprite);
    }
}

// Forgets sources and queue but keeps the finished atlases in TextureList.
void RuntimeAtlas::ClearTemp() {
    textureInfos.clear();
    pending.clear();
    textureIndex = 0;
    Assets::FreeUnused();
}

void RuntimeAtlas::ReleaseRuntimeTexture() {
    // The entries themselves stay, so AddTest still knows these sprites, and the next Pack builds
    // new replacements for those in the queue.
    for (auto& [source, info] : textureInfos) info.replacement = nullptr;
    TextureList.clear();
    Assets::FreeUnused();
}

}
