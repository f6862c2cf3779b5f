#include "services/localization/LanguageModel.h"

#include <algorithm>

#include "sdk/storage/records/Common.h"
#include "services/localization/LocaleConfigManager.h"

namespace Game {
namespace {

constexpr std::pair<const char*, const char*> languageNames[] = {
    {"en", "English"},  {"fr", "Français"},         {"de", "Deutsch"},      {"pt", "Português"},  {"es", "Español"},
    {"it", "Italiano"}, {"id", "Bahasa Indonesia"}, {"ru", "Русский"},      {"vi", "Tiếng Việt"}, {"tr", "Türkçe"},
    {"th", "ภาษาไทย"},  {"jp", "日本語"},           {"kr", "한국어"},       {"zh", "简体中文"},   {"zht", "繁體中文"},
    {"hi", "हिन्दी"},    {"nl", "Nederlands"},       {"ms", "Bahasa Melayu"}};

}

OrderedMap<std::string, Language> LanguageModel::GetCfg() const {
    OrderedMap<std::string, Language> languages;
    for (auto [code, name] : languageNames)
        languages[code] = {code, name, std::ranges::count(LocaleConfigManager::SupportedLocales(), code) > 0};
    return languages;
}

std::string LanguageModel::GetLocale() const {
    auto& common = SavedCommon();
    if (common.locale.Get().empty()) {
        common.locale = "en";
        common.origLocale = "en";
    }
    return common.locale;
}

std::string LanguageModel::GetOrigLLocale() const {
    auto& common = SavedCommon();
    if (common.origLocale.Get().empty()) common.origLocale = "en";
    return common.origLocale;
}

void LanguageModel::SetLocale(const std::string& code) {
    SavedCommon().locale = code;
}

}
