#pragma once
// Decodes PNG and JPEG into textures and writes PNG. It needs no window and works on any thread.
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/draw/Texture.h"

namespace Platform {

class SoftwareScreen;

TexturePtr ReadPicture(std::string name, std::string_view bytes);  // logs and returns null on failure
SpritePtr WholeSprite(const TexturePtr& texture);  // has its pivot at the lower left corner; null for null
bool WritePng(const std::string& path, int width, int height, const uint32_t* premultiplied);
bool WritePng(const std::string& path, const SoftwareScreen& screen);

}
