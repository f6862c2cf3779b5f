#include "services/localization/LocaleFonts.h"

#include "platform/assets/Assets.h"
#include "platform/data/Json.h"

namespace Game {

LocaleFonts::LocaleFonts() {
    constexpr const char* path = "Settings/LocaleFonts";
    auto file = Assets::Load<TextAsset>(path);
    if (file && !ReadJson(file->text, settings, {.source = path})) settings = {};  // labels keep their own look
}

}
