#include "platform/draw/PictureEncoding.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <vector>

#include "platform/core/Log.h"

namespace Platform {

namespace {

std::vector<uint8_t> StraightPixels(const Texture& picture) {
    std::vector<uint8_t> pixels = picture.Pixels();
    for (size_t i = 0; i < pixels.size(); i += 4)
        for (unsigned part = 0, alpha = pixels[i + 3]; part < 3; ++part)
            pixels[i + part] =
                static_cast<uint8_t>(alpha ? std::min(255u, (pixels[i + part] * 255u + alpha / 2) / alpha) : 0);
    return pixels;
}

std::string SavePixels(const Texture& picture, std::vector<uint8_t> pixels, auto save) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), picture.Width(), picture.Height(), 32,
                                                              4 * picture.Width(), SDL_PIXELFORMAT_RGBA32);
    std::string bytes(pixels.size() * 5 / 4 + 65536, '\0');
    SDL_RWops* memory = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
    bool isMade = surface && save(surface, memory) == 0;
    if (!isMade) Log::Warning("The picture {0} can't be made: {1}", picture.Name(), SDL_GetError());
    bytes.resize(isMade ? static_cast<size_t>(SDL_RWtell(memory)) : 0);
    SDL_RWclose(memory);
    SDL_FreeSurface(surface);
    return bytes;
}

}

std::string EncodePng(const Texture& picture) {
    return SavePixels(picture, StraightPixels(picture),
                      [](SDL_Surface* surface, SDL_RWops* memory) { return IMG_SavePNG_RW(surface, memory, 0); });
}

std::string EncodeJpeg(const Texture& picture, int quality) {
    return SavePixels(picture, picture.Pixels(), [quality](SDL_Surface* surface, SDL_RWops* memory) {
        return IMG_SaveJPG_RW(surface, memory, 0, quality);
    });
}

std::string EncodeTga(const Texture& picture) {
    constexpr char trueColour = 2, bitsPerPixel = 32, fromTopWithAlpha = 0x28;
    std::string bytes(12, '\0');
    bytes[2] = trueColour;
    for (int edge : {picture.Width(), picture.Height()})
        bytes += {static_cast<char>(edge), static_cast<char>(edge >> 8)};
    bytes += {bitsPerPixel, fromTopWithAlpha};
    std::vector<uint8_t> pixels = StraightPixels(picture);
    for (size_t i = 0; i < pixels.size(); i += 4) std::swap(pixels[i], pixels[i + 2]);
    return bytes.append(pixels.begin(), pixels.end());
}

}
