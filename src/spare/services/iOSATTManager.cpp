#include "spare/services/iOSATTManager.h"

#include "platform/data/Preferences.h"
#include "platform/net/Http.h"
#include "plugins/Shorthands.h"
#include "sdk/native/SableNativeBridge.h"

namespace Bridgekit {

void iOSATTManager::AutoTracking() {
    if (Preferences::GetInt(KEY_ATT_FORBID) == 1) return Log::Debug("[iOSATTManager] alrady forbid.");
    if (GetNeedTrackingAuthorizationType() == NeedTrackingType::NEED)
        Sdk::SableNativeBridge::RequestTrackingAuthorization("");
}

void iOSATTManager::SetForbidAutoModeState(bool isForbidden) {
    Preferences::SetInt(KEY_ATT_FORBID, isForbidden ? 1 : 0);
}

void iOSATTManager::RequestATTState() {
    const std::string& url = PluginSettings::Get().attStateUrl;
    Log::Info("[iOSATTManager] Star Request {0}", url);
    auto keep = [](const HttpAnswer& answer) {
        if (!answer.IsGood()) return Log::Error("[iOSATTManager] Error : {0}", answer.Problem());
        if (answer.body.empty()) return Log::Error("[iOSATTManager] text is null");
        Preferences::SetText(KEY_ATT_STATE_VALUE, answer.body);
        Log::Debug("[iOSATTManager] State Value : {0}", answer.body);
    };
    Http::Send({.url = url}, {this, keep});
}

void iOSATTManager::OnATTAccepted(const std::string&) {
    Preferences::SetText(KEY_ATT_REQUEST_ALREADY, "1");
    Log::Debug("[iOSATTManager] OnATTAccepted");
}

void iOSATTManager::OnATTRefused(const std::string&) {
    Preferences::SetText(KEY_ATT_REQUEST_ALREADY, "1");
    Log::Debug("[iOSATTManager] OnATTRefused");
}

}
