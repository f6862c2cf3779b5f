#pragma once
// A set of named sprites packed into shared textures.
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/draw/Texture.h"

namespace Platform {

class BundleFile;

class Atlas {
public:
    // Reads an atlas from a bundle. Never returns null: damaged parts are replaced by a visible placeholder.
    static std::shared_ptr<Atlas> Read(const BundleFile& file, int entry);

    const std::string& Name() const { return name; }
    SpritePtr Find(std::string_view sprite) const;  // null if there is no such sprite
    std::vector<std::string> Names() const;
    // Repoints existing sprites at the textures of another resolution of the same atlas.
    void ChangePictures(const Atlas& other);

    bool IsInUse() const;  // true while any of its sprites is referenced

    // Returns an atlas that answers every name with the placeholder.
    static std::shared_ptr<Atlas> Damaged();
    // Returns the placeholder for damaged images, a small striped square.
    static SpritePtr StandIn();

private:
    std::string name;
    std::map<std::string, std::shared_ptr<Sprite>, std::less<>> sprites;
    bool damaged = false;
};

template <>
inline constexpr AssetKind KindOf<Atlas> = AssetKind::Atlas;
template <>
inline constexpr AssetKind KindOf<Texture> = AssetKind::Texture;
template <>
inline constexpr AssetKind KindOf<const Sprite> = AssetKind::Sprite;

// Returns a texture of a bundle, or the placeholder if it is damaged. It is unpacked when its pixels are first read.
TexturePtr ReadTexture(const BundleFile& file, int entry);

}
