#pragma once
// An asset loaded from a bundle: a sprite, atlas, text, view and so on. Assets are shared and stay valid for their
// holders after the bundle is closed.
#include <cstdint>
#include <memory>
#include <string>
#include <type_traits>

namespace Platform {

enum class AssetKind : uint8_t {
    Any,
    Sprite,
    Texture,
    View,
    Sound,
    Material,
    Text,
    Atlas,
    Font,
    Controller,
    Timeline,
    SkeletonData,
    SkeletonAtlas,
    Effect
};

// Maps an asset class to its kind. Each class specialises it next to its declaration:
//   template <> inline constexpr AssetKind KindOf<TextAsset> = AssetKind::Text;
template <class T>
inline constexpr AssetKind KindOf = AssetKind::Any;

// A loaded asset of any kind; it may be empty.
class Asset {
public:
    Asset() = default;
    template <class T>
    Asset(std::shared_ptr<T> thing) : kind(KindOf<T>), thing(std::const_pointer_cast<std::remove_const_t<T>>(thing)) {
        static_assert(KindOf<T> != AssetKind::Any, "this class names no kind");
    }

    explicit operator bool() const { return thing != nullptr; }
    AssetKind Kind() const { return kind; }
    // Returns null if the asset is of another kind.
    template <class T>
    std::shared_ptr<T> As() const {
        return kind == KindOf<T> ? std::static_pointer_cast<T>(thing) : nullptr;
    }

private:
    friend class Bundle;
    AssetKind kind = AssetKind::Any;
    std::shared_ptr<void> thing;
};

// A text or binary file, unchanged.
struct TextAsset {
    std::string text;
};
template <>
inline constexpr AssetKind KindOf<TextAsset> = AssetKind::Text;

}
