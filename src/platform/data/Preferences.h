#pragma once
// Small values that outlast the program: texts and numbers by name. Setting one changes memory only; Flush makes all of
// them last. The saved player is no preference, it has a file of its own.
#include <string>
#include <string_view>

namespace Platform {

class Preferences {
public:
    // At start-up. Without a file everything stays in memory.
    static void Open(std::string path);

    static bool Has(std::string_view key);
    static std::string GetText(std::string_view key, std::string fallback = {});
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    static void SetText(std::string_view key, std::string value);
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void Delete(std::string_view key);
    static void DeleteAll();

    // A worker writes; who must be sure calls WaitForWorkers behind it. Nothing is written when nothing changed.
    static void Flush();
};

}
