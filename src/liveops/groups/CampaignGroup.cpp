#include "liveops/groups/CampaignGroup.h"

#include "common/text/Texts.h"
#include "liveops/groups/sheets/AdLocalConfigManager.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/records/Common.h"

namespace Game {

namespace {

// The referrer holds a second JSON object as a string, whose quotes may be escaped twice.
std::string GetCampaignGroupNameFB(const std::string& referrer) {
    if (StringExtension::IsEmptyString(referrer)) return "";
    JsonValue outer, inner;
    if (ReadJson(referrer, outer, {.source = "the install referrer"})) {
        auto text = outer["fb_install_referrer"].As<std::string>();
        for (size_t at = 0; (at = text.find("\\\"", at)) != std::string::npos;) text.erase(at++, 1);
        if (ReadJson(text, inner, {.source = "the install referrer"}))
            return inner["campaign_group_name"].As<std::string>();
    }
    Log::Error("fb找Campaign报错 the referrer is no JSON");
    return "";
}

bool MatchesAnyKey(std::string_view keys, std::string_view name) {
    for (;;) {
        size_t comma = keys.find(',');
        std::string key = ToLower(keys.substr(0, comma));
        if (key == "-1" || name.find(key) != std::string_view::npos) return true;
        if (comma == std::string_view::npos) return false;
        keys.remove_prefix(comma + 1);
    }
}

}

std::optional<int> FindCampaignGroup(const StorageMarketing& marketing) {
    const std::string network = ToLower(marketing.network), campaign = ToLower(marketing.campaign);
    const std::string socialCampaign = ToLower(GetCampaignGroupNameFB(marketing.fbInstallReferrer));
    for (const Ad::CampaignInto& row : AdLocalConfigManager::Instance().CampaignIntoList) {
        if (!MatchesAnyKey(row.NetworkKey, network)) continue;
        if (MatchesAnyKey(row.CampaignKey, campaign) ||
            (!StringExtension::IsEmptyString(socialCampaign) && MatchesAnyKey(row.CampaignKey, socialCampaign)))
            return int(row.GroupId);
    }
    return std::nullopt;
}

}
