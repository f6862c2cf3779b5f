#pragma once
#include <string>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/data/OrderedMap.h"

namespace Game {

struct Language {
    std::string LKey;        // the locale code
    std::string DisStr;      // the language's name for itself
    bool IsEnabled = false;  // the game has its texts
};

// The names of the languages and the player's saved choice. LocalizationManager makes a choice take effect.
class LanguageModel : public Singleton<LanguageModel> {
public:
    OrderedMap<std::string, Language> GetCfg() const;

    // Both save "en" if nothing is saved yet.
    std::string GetLocale() const;
    std::string GetOrigLLocale() const;  // the one first taken from the device
    void SetLocale(const std::string& code);
};

}
