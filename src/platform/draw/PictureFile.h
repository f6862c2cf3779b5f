#pragma once
// Pictures as files: reads PNG and JPEG into textures, writes PNG. Needs no window; any thread may call.
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/draw/Texture.h"

namespace Platform {

class SoftwareScreen;

TexturePtr ReadPicture(std::string name, std::string_view bytes);  // none and a log line when it can't be read
bool WritePng(const std::string& path, int width, int height, const uint32_t* premultiplied);
bool WritePng(const std::string& path, const SoftwareScreen& screen);

}
