#pragma once
// Puts assets into one bundle file. Used by the asset builder, and by tests that need a bundle.
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/BundleFormat.h"
#include "platform/draw/Texture.h"

namespace Platform {

class BundleWriter {
public:
    explicit BundleWriter(std::string ownName) : ownName(std::move(ownName)) {}

    void Add(AssetKind kind, std::string_view name, std::string bytes);
    void AddTexture(std::string_view name, int width, int height, std::string pixels);
    // A sprite of an atlas; `page` is the index of its texture.
    struct Placed {
        Sprite sprite;
        uint16_t page = 0;
    };
    void AddAtlas(std::string_view name, std::span<const std::string> textures, std::span<const Placed> sprites);

    std::string Bytes(std::string_view key = {}) const;

private:
    std::string ownName;
    std::vector<BundleFormat::Entry> entries;
    std::vector<std::string> payloads;
};

}
