#pragma once
#include <string>
#include <string_view>

#include "platform/draw/Texture.h"

namespace Sdk {

// Decodes a PNG or JPEG file that came from outside. Logs and returns null if it is damaged or has a longer edge.
Platform::TexturePtr ReadOnlinePicture(const std::string& name, std::string_view file, unsigned largestEdge);

}
