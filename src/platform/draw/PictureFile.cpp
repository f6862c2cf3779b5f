#include "platform/draw/PictureFile.h"

#include <SDL.h>
#include <SDL_image.h>

#include <cstring>

#include "platform/core/Log.h"
#include "platform/data/Files.h"
#include "platform/draw/PictureEncoding.h"
#include "platform/draw/software/SoftwareScreen.h"

namespace Platform {

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

}

TexturePtr ReadPicture(std::string name, std::string_view bytes) {
    Surface read(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1), SDL_FreeSurface);
    Surface surface(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface);
    if (!surface) {
        Log::Warning("The picture {0} can't be read: {1}", name, SDL_GetError());
        return nullptr;
    }
    int width = surface->w, height = surface->h;
    std::vector<uint8_t> pixels(size_t(4) * width * height);
    for (int y = 0; y < height; ++y)
        std::memcpy(&pixels[size_t(4) * width * y], static_cast<uint8_t*>(surface->pixels) + size_t(surface->pitch) * y,
                    size_t(4) * width);
    for (size_t i = 0; i < pixels.size(); i += 4)
        for (int part = 0; part < 3; ++part)
            pixels[i + part] = static_cast<uint8_t>((pixels[i + part] * pixels[i + 3] + 127) / 255);
    return std::make_shared<Texture>(std::move(name), width, height, std::move(pixels));
}

SpritePtr WholeSprite(const TexturePtr& texture) {
    if (!texture) return nullptr;
    Vec2 size{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    return std::make_shared<const Sprite>(Sprite{
        .name = texture->Name(), .texture = texture, .pixels = {0, 0, size.x, size.y}, .size = size, .pivot = {0, 0}});
}

bool WritePng(const std::string& path, int width, int height, const uint32_t* premultiplied) {
    // Encodes into memory first, so that a full disk cannot leave a truncated file that looks complete.
    const auto* pixels = reinterpret_cast<const uint8_t*>(premultiplied);
    std::string bytes = EncodePng(Texture(path, width, height, {pixels, pixels + size_t(4) * width * height}));
    return !bytes.empty() && Files::Write(path, bytes) == Files::Result::Done;
}

bool WritePng(const std::string& path, const SoftwareScreen& screen) {
    return WritePng(path, screen.Width(), screen.Height(), screen.Pixels().data());
}

}
