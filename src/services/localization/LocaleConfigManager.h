#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "services/localization/LocaleTables.h"

namespace Game {

// Holds the texts of all supported locales: the main ones, and the few that came with the program and serve while it
// loads. The overrides of ReplaceLocalConfigManager are asked first. A value may name other keys as %{KEY}.
class LocaleConfigManager : public Manager<LocaleConfigManager> {
public:
    static const std::vector<std::string>& SupportedLocales();

    // Reads the built-in texts, once a run. The remote value "locale_" + code replaces those of a locale.
    void LoadBakLocale();
    void InitConfigs(bool isClear);  // reads the main texts from the files as they are now
    bool IsInit() const { return !localeConfigs.empty(); }

    // Gives the bare key and returns false when no table has it.
    bool TryGetLocalString(std::string_view key, std::string_view locale, std::string& result) const;
    // Returns page `index` of `total` of the saved locale's main texts, a line each. Pages overlap by one line.
    std::string AllConfigs(int index, int total) const;

private:
    bool Resolve(std::string_view key, std::string_view locale, std::string& result, int depth) const;

    LocaleTables localeConfigs, bakLocaleConfigs;
    bool loadedFromApp = false;
};

}

extern template class Framework::Manager<Game::LocaleConfigManager>;
