#include "sdk/core/ConfigurationController.h"

#include "platform/assets/Assets.h"
#include "platform/data/Json.h"

namespace Sdk {

ConfigurationController& ConfigurationController::Instance() {
    static ConfigurationController settings;
    static bool isRead = false;
    if (!isRead) {
        constexpr auto path = "Settings/ConfigurationController";
        auto file = Platform::Assets::Load<Platform::TextAsset>(path);
        isRead = file && Platform::ReadJson(file->text, settings, {.source = path});
    }
    return settings;
}

}
