#include "platform/draw/PictureFile.h"

#include <png.h>
#include <turbojpeg.h>

#include "platform/core/Log.h"
#include "platform/data/Files.h"
#include "platform/draw/PictureEncoding.h"
#include "platform/draw/software/SoftwareScreen.h"

namespace Platform {

namespace {

struct Decoded {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  // not premultiplied
    std::string error;            // or empty
};

Decoded DecodePng(std::string_view bytes) {
    Decoded picture;
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    if (png_image_begin_read_from_memory(&file, bytes.data(), bytes.size())) {
        file.format = PNG_FORMAT_RGBA;
        file.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;  // or a picture of 16 bits would be taken for linear and come out pale
        picture.width = static_cast<int>(file.width);
        picture.height = static_cast<int>(file.height);
        picture.pixels.resize(size_t(4) * file.width * file.height);
        if (png_image_finish_read(&file, nullptr, picture.pixels.data(), 0, nullptr)) return picture;
    }
    picture.error = file.message;
    return picture;
}

Decoded DecodeJpeg(std::string_view bytes) {
    Decoded picture;
    const std::unique_ptr<void, decltype(&tjDestroy)> decoder(tjInitDecompress(), tjDestroy);
    const auto* file = reinterpret_cast<const uint8_t*>(bytes.data());
    int sampling = 0, colours = 0;
    if (tjDecompressHeader3(decoder.get(), file, bytes.size(), &picture.width, &picture.height, &sampling, &colours) ==
        0) {
        picture.pixels.resize(size_t(4) * picture.width * picture.height);
        // Without the limit a file of a megabyte could ask for minutes.
        tjDecompress2(decoder.get(), file, bytes.size(), picture.pixels.data(), picture.width, /*pitch=*/0,
                      picture.height, TJPF_RGBA, TJFLAG_LIMITSCANS);
        // What is painted to its last pixel is good, whatever the decoder warns of.
        if (!picture.pixels.empty() && picture.pixels.back() == 255) return picture;
    }
    picture.error = tjGetErrorStr2(decoder.get());
    return picture;
}

}

TexturePtr ReadPicture(std::string name, std::string_view bytes) {
    Decoded picture = bytes.starts_with("\x89PNG") ? DecodePng(bytes) : DecodeJpeg(bytes);
    if (!picture.error.empty()) {
        Log::Warning("The picture {0} can't be read: {1}", name, picture.error);
        return nullptr;
    }
    std::vector<uint8_t>& pixels = picture.pixels;
    for (size_t i = 0; i < pixels.size(); i += 4)
        for (int part = 0; part < 3; ++part)
            pixels[i + part] = static_cast<uint8_t>((pixels[i + part] * pixels[i + 3] + 127) / 255);
    return std::make_shared<Texture>(std::move(name), picture.width, picture.height, std::move(pixels));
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
