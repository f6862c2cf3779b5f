#pragma once
#include "framework/Singleton.h"
#include "platform/device/services/DeepLinks.h"

namespace Bridgekit {

// Turns a link that opens the game into a DeepLinkEvent.
class DeepLinkPlugin : public Framework::Singleton<DeepLinkPlugin> {
public:
    // This preference keeps the last link's query, so that a coupon can be claimed after the login.
    static constexpr const char* RawQueryKey = "DeepLinkRawQueryString";

    void Init() { Platform::DeepLinks::Get().Listen({this, &DeepLinkPlugin::OnLinkActivated}); }

private:
    void OnLinkActivated(const Platform::DeepLinks::Link& link);
};

}
