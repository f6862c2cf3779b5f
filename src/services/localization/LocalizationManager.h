#pragma once
// Every text that the player sees is looked up by a key in the current locale. A key may stand bare ("UI_button_ok") or
// marked ("&key.UI_button_ok"); one that the locale lacks shows as it is.
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Format.h"

namespace Game {

struct LabelSettingParam;
struct LocaleMaterial;

class LocalizationManager : public Singleton<LocalizationManager> {
public:
    std::string GetLocalizedString(std::string_view key) const { return GetLocalizedString(key, current_locale); }
    std::string GetLocalizedString(std::string_view key, std::string_view givenLocale) const;
    bool TryGetLocalizedString(std::string_view key, std::string& result) const;  // without an entry in the log

    // With {0}, {1}, ... filled.
    template <class... Values>
    std::string GetLocalizedStringWithFormats(std::string_view key, const Values&... values) const {
        std::string text = GetLocalizedString(key);
        const std::initializer_list<FormatArg> list{FormatArg(values)...};
        return text.empty() || text == key ? text : FormatCSharp(text, list);
    }
    std::string GetLocalizedStringWithFormat(std::string_view key, const FormatArg& content) const {
        return GetLocalizedStringWithFormats(key, content);
    }
    // Fills {0}, {1}, ... A text that does not suit its values is logged and returned as it is.
    static std::string FormatCSharp(std::string_view text, std::span<const FormatArg> values);
    // Fills each "%s" with the next value, as long as there are any.
    static std::string Format(std::string_view text, const std::vector<std::string>& values);

    void MatchLanguage();  // the player's choice, else the device's language
    bool SetCurrentLocale(std::string_view locale);
    const std::string& GetCurrentLocale() const { return current_locale; }
    static std::string GetSystemLanguage();
    static std::string GetLocal(std::string_view code);  // "en" for what is not supported
    static int GetLocaleBIValue(std::string_view code);
    void ForceShowKey() { isForceShowKey = true; }  // from now on every text is its key

    // How labels look in the current locale; see LocaleFonts.h. The first two return null if nothing is prescribed.
    const std::string* GetLocaleFont() const;
    const LocaleMaterial* GetLocaleMaterial(std::string_view suffix) const;
    LabelSettingParam GetLocaleParam(std::string_view suffix) const;  // without a record, warns and adds no spacing
    static std::string Local2Suffix(std::string_view code);           // "Zht" for "zht"

private:
    bool LookUp(std::string_view key, std::string_view locale, std::string& result) const;
    std::string current_locale = "en";
    bool isForceShowKey = false;
};

// Short for the most frequent calls: Localized("UI_button_ok"), Localized("UI_item_level_value", level).
inline std::string Localized(std::string_view key) {
    return LocalizationManager::Instance().GetLocalizedString(key);
}
template <class... Values>
std::string Localized(std::string_view key, const Values&... values) {
    return LocalizationManager::Instance().GetLocalizedStringWithFormats(key, values...);
}

}

extern template class Framework::Singleton<Game::LocalizationManager>;
