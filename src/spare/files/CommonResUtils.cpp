#include "spare/files/CommonResUtils.h"

#include <filesystem>

#include "platform/core/Log.h"
#include "platform/data/Files.h"

namespace Sdk::CommonResUtils {

void AddPlaceholderFile(const std::string& path) {
    std::error_code problem;  // Writing the file reports it.
    if (std::filesystem::create_directories(path, problem)) Platform::Log::Error("成功创建{0}", path);
    std::string file = path + "/placeholder.txt";
    if (!Platform::Files::Size(file))
        Platform::Files::Write(file, "this is a placeholder_file for buildAssetBundles\n");
}

}
