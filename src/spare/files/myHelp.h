#pragma once
// Lists and writes files for tools. The lists hold full paths; for a folder that does not exist they are empty, and a
// line is logged.
#include <string>
#include <string_view>
#include <vector>

namespace Sdk::myHelp {

// These two look at any depth, and at the folder's own files first.
std::vector<std::string> GetAllFile(const std::string& folder);  // without the bookkeeping files of editors and systems
std::string FindAndGetFilePath(std::string_view fileName, const std::string& folder);  // empty if there is none

std::vector<std::string> GetAllDirectory(const std::string& folder);  // only those directly inside
// Writes one line into a file whose name is put into lower case.
bool CreateFile(const std::string& folder, std::string_view fileName, const std::string& line);
std::string GetAssetRelativePathFormFullPath(std::string fullPath);  // relative to the shipped folder

}
