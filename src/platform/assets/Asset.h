#pragma once
// Whatever comes out of a bundle: a sprite, an atlas, a text, a view... Assets are shared; who holds one keeps it, also
// after its bundle was closed.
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

// Which kind a class is asked for by. Each asset class says so beside its declaration:
//   template <> inline constexpr AssetKind KindOf<TextAsset> = AssetKind::Text;
template <class T>
inline constexpr AssetKind KindOf = AssetKind::Any;

// One loaded asset of any kind, or none.
class Asset {
public:
    Asset() = default;
    template <class T>
    Asset(std::shared_ptr<T> thing) : kind(KindOf<T>), thing(std::const_pointer_cast<std::remove_const_t<T>>(thing)) {
        static_assert(KindOf<T> != AssetKind::Any, "this class names no kind");
    }

    explicit operator bool() const { return thing != nullptr; }
    AssetKind Kind() const { return kind; }
    // None for every other kind than the asset's own.
    template <class T>
    std::shared_ptr<T> As() const {
        return kind == KindOf<T> ? std::static_pointer_cast<T>(thing) : nullptr;
    }

private:
    friend class Bundle;
    AssetKind kind = AssetKind::Any;
    std::shared_ptr<void> thing;
};

// Text or any other bytes, as they were written.
struct TextAsset {
    std::string text;
};
template <>
inline constexpr AssetKind KindOf<TextAsset> = AssetKind::Text;

}
