#include "services/localization/ReplaceLocalConfigManager.h"

#include <utility>

#include "platform/core/Log.h"
#include "services/localization/LocaleConfigManager.h"

namespace Game {

const std::string& AddedI18nConfig::GetI18nString(std::string_view code) const {
    const std::pair<std::string_view, const std::string*> columns[] = {
        {"de", &De}, {"fr", &Fr}, {"kr", &Kr},   {"jp", &Jp}, {"pt", &Pt}, {"es", &Es},
        {"it", &It}, {"id", &Id}, {"ru", &Ru},   {"vi", &Vi}, {"tr", &Tr}, {"th", &Th},
        {"nl", &Nl}, {"zh", &Zh}, {"zht", &Zht}, {"ms", &Ms}, {"ar", &Ar}, {"hi", &Hi}};
    for (const auto& [known, text] : columns)
        if (code == known) return *text;
    return En;
}

void ReplaceLocalConfigManager::AddedI18nConfigs(const std::vector<AddedI18nConfig>& rows) {
    for (const AddedI18nConfig& row : rows)
        for (const std::string& locale : LocaleConfigManager::SupportedLocales()) {
            const std::string& text = row.GetI18nString(locale);
            if (text.empty()) {
                Log::Info("新增多语言 错误: {0},{1}", locale, row.Key);
                continue;
            }
            Log::Info("新增多语言: {0},{1},{2}", locale, row.Key, text);
            localeConfigs[locale][row.Key] = text;
        }
}

}
