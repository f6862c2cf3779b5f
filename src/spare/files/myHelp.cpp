/*
 * Lists, finds and creates files for tools. GetAllFile and FindAndGetFilePath both filter the list
 * that FilesBelow makes, and the folder listings first pass IsFolderOrLog, so a wrong path gives
 * an empty result instead of an exception.
 */
#include "spare/files/myHelp.h"

#include <algorithm>
#include <filesystem>

#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/data/Files.h"

namespace Sdk::myHelp {

using Platform::Files;

namespace {

bool IsFolderOrLog(const std::string& folder) {
    std::error_code error;
    if (std::filesystem::is_directory(folder, error)) return true;
    Platform::Log::Info("目标路径不对");
    return false;
}

std::vector<std::string> FilesBelow(const std::string& folder) {
    if (!IsFolderOrLog(folder)) return {};
    std::vector<std::string> files = Files::List(folder);
    // Must run before the paths are joined: only while they are relative does a missing slash mark
    // a file that lies directly in the folder.
    std::ranges::stable_partition(files, [](const std::string& file) { return file.find('/') == file.npos; });
    for (std::string& file : files) file = Files::Join(folder, file);
    return files;
}

}

std::vector<std::string> GetAllFile(const std::string& folder) {
    std::vector<std::string> files = FilesBelow(folder);
    std::erase_if(files, [](const std::string& file) {
        return file.find(".DS_Store") != file.npos || file.find(".meta") != file.npos;
    });
    return files;
}

std::string FindAndGetFilePath(std::string_view fileName, const std::string& folder) {
    // The first match wins, so a file in the folder itself is preferred to one of the same name
    // deeper down. Case matters.
    for (const std::string& file : FilesBelow(folder))
        if (file.substr(file.rfind('/') + 1) == fileName) return file;
    return "";
}

std::vector<std::string> GetAllDirectory(const std::string& folder) {
    if (!IsFolderOrLog(folder)) return {};
    std::vector<std::string> folders;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error))
        if (entry.is_directory(error)) folders.push_back(entry.path());
    // The iterator promises no order, so sorting makes the result repeatable.
    std::ranges::sort(folders);
    return folders;
}

bool CreateFile(const std::string& folder, std::string_view fileName, const std::string& line) {
    return Files::Write(Files::Join(folder, Platform::ToLower(fileName)), line + "\n") == Files::Result::Done;
}

std::string GetAssetRelativePathFormFullPath(std::string fullPath) {
    std::ranges::replace(fullPath, '\\', '/');
    // The closing slash keeps a neighbour such as "assets2" from passing for "assets". A path
    // outside the root comes back whole, with forward slashes.
    const std::string root = Files::ShippedFolder() + "/";
    return fullPath.starts_with(root) ? fullPath.substr(root.size()) : fullPath;
}

}
