#include "services/localization/LocaleConfigManager.h"

#include <algorithm>
#include <utility>

#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Field.h"
#include "platform/data/Json.h"
#include "sdk/account/ChangeableConfig.h"
#include "services/localization/LanguageModel.h"
#include "services/localization/ReplaceLocalConfigManager.h"

namespace Game {

namespace {

struct LocaleItemConfig {
    Field<std::string> Key{"Key"}, Value{"Value"};
};

constexpr int DeepestReference = 8;  // texts that name each other in a circle come to an end

// Returns false, and changes nothing, if the text is no list of entries.
bool ReadTable(LocaleTables& tables, const std::string& locale, const std::string& text, const std::string& source) {
    std::vector<LocaleItemConfig> items;
    if (!ReadJson(text, items, {.source = source}) || items.empty()) return false;
    auto& table = tables[locale];
    for (LocaleItemConfig& item : items) {
        if (item.Key.empty())
            Log::Error("key is {0}  value is {1}", item.Key, item.Value);
        else
            table[item.Key] = std::move(item.Value);
    }
    return true;
}

}

const std::vector<std::string>& LocaleConfigManager::SupportedLocales() {
    static const std::vector<std::string> locales = {"en", "de", "fr", "jp", "zh", "kr", "es"};
    return locales;
}

void LocaleConfigManager::LoadBakLocale() {
    if (std::exchange(loadedFromApp, true)) return;
    for (const std::string& locale : SupportedLocales()) {
        std::string path = "Export/Configs/LocaleConfig/locale_loading_" + locale, remoteKey = "locale_" + locale;
        auto file = Assets::Load<TextAsset>(path);
        if (!file) continue;
        std::string remote = Sdk::ChangeableConfig::Instance().AddChangeableConfig(remoteKey, file->text);
        if (remote == file->text || !ReadTable(bakLocaleConfigs, locale, remote, remoteKey))
            ReadTable(bakLocaleConfigs, locale, file->text, path);
    }
}

void LocaleConfigManager::InitConfigs(bool isClear) {
    if (isClear) localeConfigs.clear();
    for (const std::string& locale : SupportedLocales()) {
        if (localeConfigs.contains(locale)) continue;
        std::string path = "Configs/LocaleConfig/locale_" + locale;
        if (auto file = Assets::Load<TextAsset>(path)) ReadTable(localeConfigs, locale, file->text, path);
    }
}

bool LocaleConfigManager::TryGetLocalString(std::string_view key, std::string_view locale, std::string& result) const {
    return Resolve(key, locale, result, 0);
}

bool LocaleConfigManager::Resolve(std::string_view key, std::string_view locale, std::string& result, int depth) const {
    const LocaleTables& overrides = ReplaceLocalConfigManager::Instance().GetLocaleConfigs();
    for (const LocaleTables* tables : {&overrides, &localeConfigs, &bakLocaleConfigs}) {
        auto table = tables->find(locale);
        const std::string* text = table == tables->end() ? nullptr : table->second.Find(key);
        if (!text) continue;
        result = *text;
        for (size_t open = 0; depth < DeepestReference && (open = result.find("%{", open)) != std::string::npos;) {
            size_t close = result.find('}', open + 3);
            if (close == std::string::npos) break;
            if (result.find('\n', open) < close) {  // a reference never spans lines
                open += 2;
                continue;
            }
            std::string inner;
            Resolve(result.substr(open + 2, close - open - 2), locale, inner, depth + 1);
            result.replace(open, close + 1 - open, inner);
            open += inner.size();
        }
        return true;
    }
    result = key;
    return false;
}

std::string LocaleConfigManager::AllConfigs(int index, int total) const {
    constexpr const char* sep = " = ";
    std::string page = "\n";
    if (auto table = localeConfigs.find(LanguageModel::Instance().GetLocale());
        table != localeConfigs.end() && total > 0) {
        size_t count = table->second.Count(), pages = size_t(total), number = size_t(std::clamp(index, 1, total));
        for (size_t line = std::max<size_t>(count * (number - 1) / pages, 1); line <= count * number / pages; ++line) {
            const auto& [key, text] = table->second.At(line - 1);
            page += key + sep + text + "\n";
        }
    }
    return "<start>" + page + "</end>";
}

}

template class Framework::Manager<Game::LocaleConfigManager>;
