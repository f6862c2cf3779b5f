#pragma once
// Files, and the folders in which the program keeps them. Folders on the way to a written file are made. What goes
// wrong is logged with its reason; asking for a file that is not there is not wrong.
//
//   Files::Write(Files::Join(Files::DataFolder(), "downloads/version.txt"), text);
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Platform {

class Files {
public:
    enum class Result { Done, NoSpace, Failed };

    static const std::string& ProgramFolder();  // where the program lies
    static const std::string& DataFolder();     // what lasts: preferences, saves, downloads
    static const std::string& ShippedFolder();  // what came with the program; never written
    // At start-up. An empty text stands for the system's own place.
    static void SetFolders(std::string data = {}, std::string shipped = {});

    static constexpr uint64_t Largest = 256 << 20;  // bytes
    // A file of more than `atMost` bytes counts as damaged: it is logged and not read.
    static std::optional<std::string> Read(const std::string& path, uint64_t atMost = Largest);
    // True if something is there that no later attempt can read either: a folder, or more than `atMost` bytes.
    static bool IsUseless(const std::string& path, uint64_t atMost = Largest);
    // All or nothing: whoever reads the file, even after a power cut, finds the old content or the new one.
    static Result Write(const std::string& path, std::string_view bytes);
    static Result Append(const std::string& path, std::string_view bytes);
    // Waits until the file lies on the disk. Then no later write can outlast a power cut without it.
    static bool Secure(const std::string& path);
    static bool Move(const std::string& from, const std::string& to);  // takes the place of a file that is there
    static bool Delete(const std::string& path);                       // a folder with all that is in it
    // What cannot be read is kept as PATH.damaged, in the place of an earlier one.
    static bool PutAside(const std::string& path);
    static std::optional<uint64_t> Size(const std::string& path);
    static std::vector<std::string> List(const std::string& folder);  // files at any depth, as paths from there, sorted

    // One "/" between the two; an absolute path stands alone.
    static std::string Join(std::string_view folder, std::string_view path);
    // For names that come from outside: relative, and no way out of the folder to which it will be joined.
    static bool IsPlain(std::string_view path);
};

}
