#pragma once
// Many sprites on one texture, found by their exact names.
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
    // From the atlas entry of a bundle. Never none: what is damaged is replaced by something that can be seen.
    static std::shared_ptr<Atlas> Read(const BundleFile& file, int entry);

    const std::string& Name() const { return name; }
    SpritePtr Find(std::string_view sprite) const;  // none when there is none
    std::vector<std::string> Names() const;
    // Sprites already handed out take the pictures of the same atlas in another size.
    void ChangePictures(const Atlas& other);

    bool IsInUse() const;  // any of its sprites

    // An atlas that could not be read: it has the stand-in under every name.
    static std::shared_ptr<Atlas> Damaged();
    // What a damaged picture looks like: a small striped square.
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

// A texture entry; the stand-in when it is damaged.
TexturePtr ReadTexture(const BundleFile& file, int entry);

}
