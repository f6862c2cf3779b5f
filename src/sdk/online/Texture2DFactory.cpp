#include "sdk/online/Texture2DFactory.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "platform/core/Log.h"
#include "platform/draw/PictureFile.h"

namespace Sdk {

namespace {

// Reads the longer edge from the header of a PNG or JPEG file, since a small file can unpack to gigabytes. Returns 0
// for anything else, and for a JPEG file without its end.
unsigned DeclaredEdge(std::string_view file) {
    auto number = [file](size_t at, size_t bytes) {
        unsigned value = 0;
        for (size_t i = at; i < at + bytes && i < file.size(); ++i)
            value = value << 8 | static_cast<unsigned char>(file[i]);
        return value;
    };
    if (file.starts_with("\x89PNG")) return file.find("IHDR") == 12 ? std::max(number(16, 4), number(20, 4)) : 0;
    if (!file.starts_with("\xFF\xD8")) return 0;
    constexpr unsigned firstFrameMarker = 0xFFC0, lastFrameMarker = 0xFFC2, firstOtherMarker = 0xFFDB, huffman = 0xFFC4;
    for (size_t at = 2; at < file.size(); at += 2 + number(at + 2, 2)) {
        unsigned marker = number(at, 2);
        if (marker >= firstFrameMarker && marker <= lastFrameMarker) {
            // The decoder would paint the missing rest of a file grey.
            bool isWhole = file.find("\xFF\xD9", at) != file.npos;
            return isWhole ? std::max(number(at + 5, 2), number(at + 7, 2)) : 0;
        }
        if ((marker < firstOtherMarker && marker != huffman) || marker == 0xFFFF) break;
    }
    return 0;
}

}

Platform::TexturePtr Texture2DFactory::CreateTexture(std::string name) const {
    constexpr int edge = 2;
    return std::make_shared<Platform::Texture>(std::move(name), edge, edge, std::vector<uint8_t>(edge * edge * 4));
}

Platform::TexturePtr Texture2DFactory::CreateTexture(std::string name, std::string_view file,
                                                     unsigned largestEdge) const {
    unsigned edge = DeclaredEdge(file);
    if (edge > 0 && edge <= largestEdge) return Platform::ReadPicture(std::move(name), file);
    Platform::Log::Warning("The picture of {0} is damaged or too large", name);
    return nullptr;
}

}
