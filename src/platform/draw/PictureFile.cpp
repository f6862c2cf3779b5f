#include "platform/draw/PictureFile.h"

#include <SDL.h>
#include <SDL_image.h>

#include <cstring>

#include "platform/core/Log.h"
#include "platform/data/Files.h"
#include "platform/draw/SoftwareScreen.h"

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

bool WritePng(const std::string& path, int width, int height, const uint32_t* premultiplied) {
    Surface surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32), SDL_FreeSurface);
    if (surface)
        for (int y = 0; y < height; ++y) {
            auto* out = static_cast<uint8_t*>(surface->pixels) + size_t(surface->pitch) * y;
            for (int x = 0; x < width; ++x, out += 4) {
                uint32_t pixel = premultiplied[size_t(y) * width + x], alpha = pixel >> 24;
                for (int part = 0; part < 3; ++part)
                    out[part] = static_cast<uint8_t>(
                        alpha ? std::min(255u, ((pixel >> (8 * part) & 255) * 255 + alpha / 2) / alpha) : 0);
                out[3] = static_cast<uint8_t>(alpha);
            }
        }
    // Encodes into memory first, so that a full disk cannot leave a truncated file that looks complete.
    std::string bytes(size_t(5) * width * height + 65536, '\0');
    SDL_RWops* memory = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
    bool isMade = surface && IMG_SavePNG_RW(surface.get(), memory, 0) == 0;
    bytes.resize(static_cast<size_t>(std::max<Sint64>(SDL_RWtell(memory), 0)));
    SDL_RWclose(memory);
    if (isMade) return Files::Write(path, bytes) == Files::Result::Done;
    Log::Warning("The picture {0} can't be made: {1}", path, SDL_GetError());
    return false;
}

bool WritePng(const std::string& path, const SoftwareScreen& screen) {
    return WritePng(path, screen.Width(), screen.Height(), screen.Pixels().data());
}

}
