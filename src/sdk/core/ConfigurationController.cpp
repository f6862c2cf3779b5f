#include "sdk/core/ConfigurationController.h"

#include "sdk/core/Settings.h"

namespace Sdk {

constexpr auto ConfigurationControllerPath = "Settings/ConfigurationController";

ConfigurationController& ConfigurationController::Instance() {
    return Settings<ConfigurationController>(ConfigurationControllerPath);
}

ConfigurationController ConfigurationController::AsShipped() {
    ConfigurationController shipped;
    ReadSettings(ConfigurationControllerPath, shipped);
    return shipped;
}

const DebugConfigController& DebugConfigController::Instance() {
    return Settings<DebugConfigController>("Settings/DebugConfigController");
}

}
