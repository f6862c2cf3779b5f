#include "plugins/services/DeepLinkPlugin.h"

#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/PluginEvents.h"
#include "sdk/core/Utils.h"

namespace Bridgekit {

using namespace Platform;

void DeepLinkPlugin::OnLinkActivated(const DeepLinks::Link& link) {
    const auto query = Sdk::Utils::ParseQueryString("?" + link.rawQuery);
    Log::Debug("DeepLink New RawQueryString: {0}", link.rawQuery);
    Log::Debug("DeepLink New QueryString: {0}", WriteJson(query));
    Log::Debug("DeepLink New Uri: {0}", link.uri);
    if (link.rawQuery.empty()) return;
    Sdk::EventManager::Trigger(Sdk::DeepLinkEvent::Data(query));
    Preferences::SetText(RawQueryKey, link.rawQuery);
    Sdk::BIManager::Instance().SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_DEEP_LINK,
                                                   {link.uri, link.rawQuery});
}

}
