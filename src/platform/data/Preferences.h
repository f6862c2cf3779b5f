#pragma once
// A persistent key-value store for small strings and numbers. Setters change memory only; Flush writes the file. The
// player's save is a separate file.
#include <string>
#include <string_view>

namespace Platform {

class Preferences {
public:
    // Loads the file at start-up. Without this call values live in memory only.
    static void Open(std::string path);

    static bool Has(std::string_view key);
    static std::string GetText(std::string_view key, std::string fallback = {});
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    static void SetText(std::string_view key, std::string value);
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void Delete(std::string_view key);
    static void DeleteAll(std::string_view prefix = {});  // that begin so

    // Writes changes on a worker thread. Call WaitForWorkers afterwards to be sure they are on disk.
    static void Flush();
};

}
