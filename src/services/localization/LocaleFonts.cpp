#include "services/localization/LocaleFonts.h"

#include "platform/assets/Assets.h"
#include "platform/data/Json.h"

namespace Game {

LocaleFonts::LocaleFonts() {
    constexpr const char* path = "Settings/LocaleFonts";
    if (auto file = Assets::Load<TextAsset>(path)) ReadJson(file->text, settings, {.source = path});
}

}
