#include "services/localization/LocalizationManager.h"

#include <algorithm>
#include <cctype>

#include "platform/core/Log.h"
#include "platform/core/NumberSigns.h"
#include "platform/device/DeviceFacts.h"
#include "platform/draw/Font.h"
#include "sdk/storage/records/Common.h"
#include "services/localization/LocaleConfigManager.h"
#include "services/localization/LocaleFonts.h"

namespace Game {

namespace {

// Numbers follow the player's language until the run ends.
struct NumberLanguage : Singleton<NumberLanguage> {
    ~NumberLanguage() { Set("en"); }
    void Set(std::string_view locale) { SetNumberLanguage(locale); }
};

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    size_t from = text.find_first_not_of(blanks);
    return from == text.npos ? std::string_view() : text.substr(from, text.find_last_not_of(blanks) + 1 - from);
}

// What the key says without its mark and the character behind that.
std::string_view Bare(std::string_view key) {
    key = Trim(key);
    return key.starts_with("&key") ? key.substr(std::min<size_t>(5, key.size())) : key;
}

// Where the system's codes are not the usual ones.
constexpr std::pair<std::string_view, std::string_view> ownCodes[] = {{"ja", "jp"}, {"ko", "kr"}};

constexpr std::pair<std::string_view, int> analyticsNumbers[] = {
    {"en", 1},  {"zh", 2},  {"de", 3},  {"fr", 4},   {"kr", 5},  {"jp", 6},  {"pt", 7},
    {"es", 8},  {"ru", 9},  {"it", 10}, {"nl", 11},  {"tr", 12}, {"id", 13}, {"th", 14},
    {"vi", 15}, {"hi", 16}, {"ms", 17}, {"zht", 18}, {"ar", 19},
};

std::string FontName(std::string_view locale) {
    return "LocaleFont_" + LocalizationManager::Local2Suffix(locale) + " SDF";
}

std::string MaterialName(std::string_view locale, std::string_view suffix) {
    return FontName(locale).append(" ").append(suffix);
}

}

bool LocalizationManager::LookUp(std::string_view key, std::string_view locale, std::string& result) const {
    key = Bare(key);
    result = key;
    return key.empty() || isForceShowKey || LocaleConfigManager::Instance().TryGetLocalString(key, locale, result);
}

bool LocalizationManager::TryGetLocalizedString(std::string_view key, std::string& result) const {
    return LookUp(key, current_locale, result);
}

std::string LocalizationManager::GetLocalizedString(std::string_view key, std::string_view givenLocale) const {
    std::string result;
    if (!LookUp(key, givenLocale, result))
        Log::Error("GetLocalString error, key = {0}, locale = {1}", key, givenLocale);
    return result;
}

std::string LocalizationManager::FormatCSharp(std::string_view text, std::span<const FormatArg> values) {
    std::string filled = FormatForPlayer(text, values);
    if (filled == text && text.find_first_of("{}") != text.npos) Log::Error("FormatCSharp string error : {0}", text);
    return filled;
}

std::string LocalizationManager::Format(std::string_view text, const std::vector<std::string>& values) {
    std::string built;
    size_t copied = 0, next = 0;
    for (size_t at = 0; at + 1 < text.size() && next < values.size(); ++at) {
        if (text[at] != '%') continue;
        if (text[++at] != 's' && text[at] != 'S') continue;
        built.append(text.substr(copied, at - 1 - copied)).append(values[next++]);
        copied = at + 1;
    }
    return built.append(text.substr(copied));
}

void LocalizationManager::MatchLanguage() {
    auto& common = SavedCommon();
    const auto& supported = LocaleConfigManager::SupportedLocales();
    if (std::find(supported.begin(), supported.end(), common.locale.Get()) == supported.end()) {
        common.locale = GetSystemLanguage();
        common.origLocale = common.locale.Get();
    }
    SetCurrentLocale(common.locale.Get());
}

bool LocalizationManager::SetCurrentLocale(std::string_view locale) {
    if (locale.empty() || locale == current_locale || GetLocal(locale) != locale) return false;
    current_locale = locale;
    SavedCommon().locale = current_locale;
    Font::SetLanguage(current_locale);
    NumberLanguage::Instance().Set(current_locale);
    return true;
}

std::string LocalizationManager::GetSystemLanguage() {
    const DeviceFacts& device = DeviceFacts::Get();
    std::string_view code = device.language;
    for (const auto& [usual, own] : ownCodes)
        if (code == usual) code = own;
    if (code == "zh" && (device.region == "TW" || device.region == "HK" || device.region == "MO")) code = "zht";
    return GetLocal(code);
}

std::string LocalizationManager::GetLocal(std::string_view code) {
    const auto& supported = LocaleConfigManager::SupportedLocales();
    return std::find(supported.begin(), supported.end(), code) == supported.end() ? "en" : std::string(code);
}

std::string LocalizationManager::Local2Suffix(std::string_view code) {
    std::string suffix(code);
    if (!suffix.empty()) suffix[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(suffix[0])));
    return suffix;
}

const std::string* LocalizationManager::GetLocaleFont() const {
    return LocaleFonts::Instance().settings.fonts.Find(FontName(current_locale));
}

const LocaleMaterial* LocalizationManager::GetLocaleMaterial(std::string_view suffix) const {
    const auto& materials = LocaleFonts::Instance().settings.materials;
    const LocaleMaterial* own = materials.Find(MaterialName(current_locale, suffix));
    return own ? own : materials.Find(suffix);
}

LabelSettingParam LocalizationManager::GetLocaleParam(std::string_view suffix) const {
    const auto& spacings = LocaleFonts::Instance().settings.labelSettings;
    if (const LabelSettingParam* found = spacings.Find(MaterialName(current_locale, suffix))) return *found;
    Log::Warning("{0} ### GetSettingParam Error ### {1}", current_locale, suffix);
    return {};
}

int LocalizationManager::GetLocaleBIValue(std::string_view code) {
    for (const auto& [known, number] : analyticsNumbers)
        if (code == known) return number;
    return 0;
}

}

template class Framework::Singleton<Game::LocalizationManager>;
