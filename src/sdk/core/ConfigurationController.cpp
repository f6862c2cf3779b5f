#include "sdk/core/ConfigurationController.h"

#include "sdk/core/Settings.h"

namespace Sdk {

ConfigurationController& ConfigurationController::Instance() {
    return Settings<ConfigurationController>("Settings/ConfigurationController");
}

}
