#pragma once
#include <string>
#include <string_view>

#include "framework/SubSystem.h"
#include "platform/draw/Texture.h"

namespace Sdk {

// Makes the textures of pictures that were downloaded. Every such file passes here, because nothing in it can be
// trusted. The factory keeps no textures.
class Texture2DFactory : public Framework::GlobalSystem<Texture2DFactory> {
public:
    static constexpr unsigned LargestEdge = 2048;  // pixels

    Platform::TexturePtr CreateTexture(std::string name) const;  // a blank one of 2 by 2 pixels
    // Decodes a PNG or JPEG file. Logs and returns null if it is damaged or has a longer edge.
    Platform::TexturePtr CreateTexture(std::string name, std::string_view file,
                                       unsigned largestEdge = LargestEdge) const;
    void DestroyTexture(Platform::TexturePtr& texture) const { texture = nullptr; }  // Its last user frees it.
};

}
