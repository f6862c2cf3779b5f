#pragma once
// A Texture is a block of pixels and a Sprite is a named region of one. Both are reference counted.
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "platform/core/Math.h"

namespace Platform {

class Texture {
public:
    // Pixels: rows from the top, 4 bytes each (red, green, blue, alpha), premultiplied.
    Texture(std::string name, int width, int height, std::vector<uint8_t> pixels);
    // Makes the pixels when they are first read, on the thread that reads them; others wait for it.
    using Source = std::function<std::vector<uint8_t>()>;
    Texture(std::string name, int width, int height, Source source);
    ~Texture();

    const std::string& Name() const { return name; }
    int Width() const { return width; }
    int Height() const { return height; }
    const std::vector<uint8_t>& Pixels() const {
        if (!hasPixels) MakePixels();
        return pixels;
    }
    bool HasPixels() const { return hasPixels; }
    // Frees the pixels until somebody reads them again, if they have a source. A screen calls this when the graphics
    // card has its copy. Nobody else may be reading.
    void DropPixels() const;
    // Overwrites a region, measured from the top left corner. Only that region is uploaded again.
    void Write(int x, int y, int w, int h, const uint8_t* source);

    // A mip level, generated on first use. Level 0 is the texture itself; numbers past the last level return the last.
    struct Level {
        int width = 0, height = 0;
        const uint8_t* pixels = nullptr;
    };
    Level GetLevel(int number) const;
    Level SizeOfLevel(int number) const;  // without pixels

    // The GPU copy, owned by the screen that uploaded it, and the regions that changed since.
    struct Box {
        int left = 0, top = 0, right = 0, bottom = 0;
        bool IsEmpty() const { return left >= right || top >= bottom; }
    };
    mutable std::shared_ptr<void> uploaded;
    mutable std::vector<Box> changed;
    // Cached recoloured regions; see Material.h.
    struct Recolored;
    mutable std::shared_ptr<Recolored> recolored;

private:
    struct Smaller {
        int width, height;
        std::vector<uint8_t> pixels;
    };
    void MakePixels() const;
    void Shrink(int number, Box part) const;

    std::string name;
    int width, height;
    mutable std::vector<uint8_t> pixels;
    mutable std::atomic<bool> hasPixels = true;
    mutable std::mutex making;
    mutable Source source;  // null if the pixels must stay
    mutable std::vector<Smaller> smaller;
};
using TexturePtr = std::shared_ptr<Texture>;

struct Border {
    float left = 0, right = 0, top = 0, bottom = 0;
};  // layout units

class Sprite {
public:
    std::string name;  // the plain atlas name; copies do not alter it, callers compare it
    TexturePtr texture;
    Rect pixels;  // part of the texture, in its pixels, from the TOP left corner
    Vec2 size;    // natural size in layout units
    Vec2 pivot{0.5f, 0.5f};
    Border border;              // nine-slice borders; all zero for a plain sprite
    std::vector<Vec2> outline;  // optional polygon for touches in the world, layout units around the pivot
};
using SpritePtr = std::shared_ptr<const Sprite>;

}
