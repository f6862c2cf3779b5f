#include "sdk/asset/FilePathTools.h"

#include "platform/data/Files.h"
#include "sdk/core/ConfigurationController.h"

namespace Sdk {

using Platform::Files;

std::string FilePathTools::DownloadPath(std::string_view bundle) {
    return Files::Join(Files::Join(Files::DataFolder(), "DownLoad/android"), bundle);
}
std::string FilePathTools::ShippedPath(std::string_view bundle) {
    return Files::Join(Files::ShippedFolder(), bundle);
}
std::string FilePathTools::AssetBundleDownloadPath() {
    return ConfigurationController::Instance().ResServerURL() + "android";
}

}
