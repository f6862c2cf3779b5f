#include "sdk/asset/AssetConfigController.h"

#include "sdk/core/Settings.h"

namespace Sdk {

const AssetConfigController& AssetConfigController::Instance() {
    return Settings<AssetConfigController>("Settings/AssetConfigController");
}

}
