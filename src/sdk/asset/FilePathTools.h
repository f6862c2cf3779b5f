#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Sdk {

// Where bundles lie: on this device, as downloads or as shipped with the program, and on the resource server.
class FilePathTools {
public:
    static std::string GetBundleLoadPath(std::string_view bundle = {});  // without a name, the folder
    static bool IsFileExists(std::string_view path);                     // among the downloads
    static std::string ShippedPath(std::string_view bundle);
    static std::string AssetBundleDownloadPath();  // the server's folder for this platform
    // Whether the disk can take so much more and still keep some room for the player's progress.
    static bool HasRoomFor(uint64_t bytes);
    static bool IsDiskFull() { return !HasRoomFor(1 << 20); }  // a download stops a little before the last byte
};

}
