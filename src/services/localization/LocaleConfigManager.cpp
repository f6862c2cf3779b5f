#include "services/localization/LocaleConfigManager.h"

#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Field.h"
#include "platform/data/Json.h"

namespace Game {

namespace {

struct LocaleItemConfig {
    Field<std::string> Key{"Key"}, Value{"Value"};
};

constexpr int DeepestReference = 8;  // texts that name each other in a circle come to an end

}

const std::vector<std::string>& LocaleConfigManager::SupportedLocales() {
    static const std::vector<std::string> locales = {"en", "de", "fr", "jp", "zh", "kr", "es"};
    return locales;
}

void LocaleConfigManager::Load(TableSet& set, const std::string& locale, const std::string& path) {
    auto file = Assets::Load<TextAsset>(path);
    std::vector<LocaleItemConfig> items;
    if (!file || !ReadJson(file->text, items, {.source = path}) || items.empty()) return;
    Table& table = set[locale];
    for (LocaleItemConfig& item : items) {
        if (item.Key.empty())
            Log::Error("key is {0}  value is {1}", item.Key, item.Value);
        else
            table[item.Key] = std::move(item.Value);
    }
}

void LocaleConfigManager::LoadBakLocale() {
    if (loadedFromApp) return;
    loadedFromApp = true;
    for (const std::string& locale : SupportedLocales())
        Load(builtInTexts, locale, "Export/Configs/LocaleConfig/locale_loading_" + locale);
}

void LocaleConfigManager::InitConfigs(bool isClear) {
    if (isClear) mainTexts.clear();
    for (const std::string& locale : SupportedLocales())
        if (!mainTexts.contains(locale)) Load(mainTexts, locale, "Configs/LocaleConfig/locale_" + locale);
}

void LocaleConfigManager::AddedI18nConfigs(const std::vector<AddedI18nConfig>& rows) {
    for (const AddedI18nConfig& row : rows)
        for (const std::string& locale : SupportedLocales()) {
            auto text = row.texts.find(locale);
            if (text == row.texts.end() || text->second.empty())
                Log::Info("新增多语言 错误: {0},{1}", locale, row.key);
            else
                overrides[locale][row.key] = text->second;
        }
}

bool LocaleConfigManager::TryGetLocalString(std::string_view key, std::string_view locale, std::string& result) const {
    return Resolve(key, locale, result, 0);
}

bool LocaleConfigManager::Resolve(std::string_view key, std::string_view locale, std::string& result, int depth) const {
    for (const TableSet* set : {&overrides, &mainTexts, &builtInTexts}) {
        auto table = set->find(locale);
        if (table == set->end()) continue;
        auto found = table->second.find(key);
        if (found == table->second.end()) continue;
        result = found->second;
        for (size_t open = 0; depth < DeepestReference && (open = result.find("%{", open)) != std::string::npos;) {
            size_t close = result.find('}', open + 3);
            if (close == std::string::npos) break;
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

}

template class Framework::Manager<Game::LocaleConfigManager>;
