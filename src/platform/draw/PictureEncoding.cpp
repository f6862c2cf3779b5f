#include "platform/draw/PictureEncoding.h"

#include <png.h>
#include <turbojpeg.h>

#include <algorithm>
#include <memory>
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

}

std::string EncodePng(const Texture& picture) {
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    file.format = PNG_FORMAT_RGBA;
    file.width = static_cast<png_uint_32>(picture.Width());
    file.height = static_cast<png_uint_32>(picture.Height());
    std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(file), '\0');
    png_alloc_size_t size = bytes.size();
    if (!png_image_write_to_memory(&file, bytes.data(), &size, /*convert_to_8_bit=*/0, StraightPixels(picture).data(),
                                   /*row_stride=*/0, nullptr)) {
        Log::Warning("The picture {0} can't be made: {1}", picture.Name(), file.message);
        size = 0;
    }
    bytes.resize(size);
    return bytes;
}

std::string EncodeJpeg(const Texture& picture, int quality) {
    const std::unique_ptr<void, decltype(&tjDestroy)> encoder(tjInitCompress(), tjDestroy);
    std::string bytes(tjBufSize(picture.Width(), picture.Height(), TJSAMP_420), '\0');
    auto* file = reinterpret_cast<uint8_t*>(bytes.data());
    unsigned long size = bytes.size();
    if (tjCompress2(encoder.get(), picture.Pixels().data(), picture.Width(), /*pitch=*/0, picture.Height(), TJPF_RGBA,
                    &file, &size, TJSAMP_420, quality, TJFLAG_NOREALLOC) != 0) {
        Log::Warning("The picture {0} can't be made: {1}", picture.Name(), tjGetErrorStr2(encoder.get()));
        size = 0;
    }
    bytes.resize(size);
    return bytes;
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
