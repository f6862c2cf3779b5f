#pragma once
// Encodes a texture as the bytes of a picture file. A failure is logged and gives no bytes.
#include <string>

#include "platform/draw/Texture.h"

namespace Platform {

std::string EncodePng(const Texture& picture);
std::string EncodeJpeg(const Texture& picture, int quality = 75);  // What is transparent becomes black.
std::string EncodeTga(const Texture& picture);

}
