#include "liveops/groups/sheets/ServerSheets.h"

#include "platform/data/Preferences.h"
#include "protocol/others.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/AssetConfigController.h"
#include "sdk/core/Utils.h"

namespace Game {

std::string ServerSheets::Route() const {
    return routePrefix + AssetConfigController::Instance().RootVersion;
}

std::string ServerSheets::CacheKey() const {
    return cacheKeyPrefix + AssetConfigController::Instance().RootVersion;
}

void ServerSheets::Request(const Object* owner, Callback<const std::string&> onNewText) const {
    Protocol::CGetConfig request;
    request.set_route(Route());
    // Rows are never freed, so the periodic refresh must not read the same text again and again.
    auto onAnswer = [sheets = *this, onNewText](const Protocol::SGetConfig& answer) {
        const std::string& text = answer.config().json();
        if (!text.empty() && text != sheets.ReadCache()) onNewText(text);
    };
    APIManager::Instance().Send<Protocol::CGetConfig, Protocol::SGetConfig>(request, {owner, onAnswer});
}

bool ServerSheets::IsCached() const {
    return Preferences::Has(CacheKey());
}

std::string ServerSheets::ReadCache() const {
    return Utils::ReadFromLocal(CacheKey());
}

void ServerSheets::WriteCache(const std::string& text) const {
    Utils::SaveToLocal(CacheKey(), text);
}

}
