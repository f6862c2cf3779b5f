#include "game/post/ContactUsConfigManager.h"

#include <optional>

#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "protocol/others.pb.h"
#include "sdk/api/APIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

struct FaqDocument {
    Field<std::optional<std::vector<ContactUsFaqConfig>>> faq{"faq"};
    Field<std::optional<std::vector<ContactUsI18nConfig>>> i18n{"i18n"};
};

}

const std::string& ContactUsI18nConfig::In(std::string_view locale) const {
    const std::pair<std::string_view, const std::string&> texts[] = {
        {"en", En}, {"fr", Fr}, {"de", De}, {"pt", Pt}, {"jp", Jp}, {"kr", Kr}, {"zh", Zh}, {"zht", Zht},
        {"es", Es}, {"it", It}, {"id", Id}, {"ru", Ru}, {"vi", Vi}, {"tr", Tr}, {"th", Th}, {"nl", Nl}};
    for (const auto& [code, text] : texts)
        if (code == locale && !text.empty()) return text;
    return En;
}

void ContactUsConfigManager::InitConfigs() {
    auto builtIn = Assets::Load<TextAsset>(BuiltInPath);
    if (!builtIn || builtIn->text.empty()) return Log::Error("Load contactus config error!");
    InitConfigForString(builtIn->text);
    GetServerConfig();
}

bool ContactUsConfigManager::InitConfigForString(std::string_view jsStr) {
    FaqDocument document;
    if (!ReadJson(jsStr, document, {.anyCase = true, .source = ServerRoute})) return false;
    if (!document.faq.has_value() || !document.i18n.has_value()) return false;
    faqs.Clear();
    textsByKey.Clear();
    for (const ContactUsFaqConfig& row : document.faq.value()) faqs.Add(row.Id, row);
    for (const ContactUsI18nConfig& row : document.i18n.value()) textsByKey.Add(row.Key, row);
    return true;
}

void ContactUsConfigManager::GetServerConfig() {
    Protocol::CGetConfig request;
    request.set_route(ServerRoute);
    APIManager::Instance().Send<Protocol::CGetConfig, Protocol::SGetConfig>(
        request, {this, [this](const Protocol::SGetConfig& response) { LoadRemoteConfig(response.config().json()); }});
}

void ContactUsConfigManager::LoadRemoteConfig(const std::string& json) {
    if (json.empty()) return Log::Warning("config_faq 服务器配置为空！");
    InitConfigForString(json);
}

std::string ContactUsConfigManager::GetQuestion(int id) const {
    const ContactUsFaqConfig* entry = GetEntry(id);
    return entry ? GetText(entry->Question) : "";
}

std::string ContactUsConfigManager::GetAnswer(int id) const {
    const ContactUsFaqConfig* entry = GetEntry(id);
    return entry ? GetText(entry->Answer) : "";
}

std::vector<const ContactUsFaqConfig*> ContactUsConfigManager::GetQuestions(int id) const {
    std::vector<const ContactUsFaqConfig*> rows;
    if (const ContactUsFaqConfig* entry = GetEntry(id))
        for (int questionId : entry->AndroidQuestionList)
            if (const ContactUsFaqConfig* row = GetEntry(questionId)) rows.push_back(row);
    return rows;
}

std::string ContactUsConfigManager::GetText(const std::string& key) const {
    const ContactUsI18nConfig* row = textsByKey.Find(key);
    return row ? row->In(LocalizationManager::Instance().GetCurrentLocale()) : "";
}

}
