#pragma once
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"

namespace Game {

// The texts of all supported locales: the main ones, the few that came with the program and serve while it loads, and
// overrides that are asked first. A value may name other keys as %{KEY}.
class LocaleConfigManager : public Manager<LocaleConfigManager> {
public:
    static const std::vector<std::string>& SupportedLocales();

    void LoadBakLocale();            // before anything is downloaded; once a run
    void InitConfigs(bool isClear);  // again, from the files as they are now
    bool IsInit() const { return !mainTexts.empty(); }

    // An override for each locale that has one.
    struct AddedI18nConfig {
        std::string key;
        std::map<std::string, std::string> texts;  // by locale code
    };
    void AddedI18nConfigs(const std::vector<AddedI18nConfig>& rows);

    // The bare key and false when no table has it.
    bool TryGetLocalString(std::string_view key, std::string_view locale, std::string& result) const;

private:
    struct Hash {
        using is_transparent = void;
        size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    using Table = std::unordered_map<std::string, std::string, Hash, std::equal_to<>>;
    using TableSet = std::map<std::string, Table, std::less<>>;
    static void Load(TableSet& set, const std::string& locale, const std::string& path);
    bool Resolve(std::string_view key, std::string_view locale, std::string& result, int depth) const;

    TableSet overrides, mainTexts, builtInTexts;
    bool loadedFromApp = false;
};

}

extern template class Framework::Manager<Game::LocaleConfigManager>;
