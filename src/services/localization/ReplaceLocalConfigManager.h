#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "services/localization/LocaleTables.h"

namespace Game {

// One key with its text in every known language.
struct AddedI18nConfig {
    std::string Key, En, De, Fr, Kr, Jp, Pt, Es, It, Id, Ru, Vi, Tr, Th, Nl, Zh, Zht, Ms, Ar, Hi;
    const std::string& GetI18nString(std::string_view code) const;  // English for an unknown code
};

// Holds the texts that override those of the locale files for the rest of the run.
class ReplaceLocalConfigManager : public Singleton<ReplaceLocalConfigManager> {
public:
    const LocaleTables& GetLocaleConfigs() const { return localeConfigs; }
    void AddedI18nConfigs(const std::vector<AddedI18nConfig>& rows);  // an empty text overrides nothing

private:
    LocaleTables localeConfigs;
};

}
