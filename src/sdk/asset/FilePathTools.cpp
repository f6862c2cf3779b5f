#include "sdk/asset/FilePathTools.h"

#include <filesystem>

#include "platform/data/Files.h"
#include "sdk/core/ConfigurationController.h"

namespace Sdk {

using Platform::Files;

std::string FilePathTools::GetBundleLoadPath(std::string_view bundle) {
    return Files::Join(Files::Join(Files::DataFolder(), "DownLoad/android"), bundle);
}
bool FilePathTools::IsFileExists(std::string_view path) {
    return Files::Size(GetBundleLoadPath(path)).has_value();
}
std::string FilePathTools::ShippedPath(std::string_view bundle) {
    return Files::Join(Files::ShippedFolder(), bundle);
}
bool FilePathTools::HasRoomFor(uint64_t bytes) {
    constexpr uint64_t keptForProgress = 8 << 20;
    std::error_code unknown;
    const std::filesystem::space_info disk = std::filesystem::space(Files::DataFolder(), unknown);
    const bool isTold = !unknown && disk.capacity > 0;  // some network and ciphered folders tell nothing
    return !isTold || disk.available >= keptForProgress + bytes;
}
std::string FilePathTools::AssetBundleDownloadPath() {
    return ConfigurationController::Instance().ResServerURL() + "android";
}

}
