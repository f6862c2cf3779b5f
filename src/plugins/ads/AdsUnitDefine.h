#pragma once
#include <memory>
#include <string>

#include "platform/core/Callback.h"

namespace Bridgekit {

enum class AD_Type { Unknown, Interstitial, RewardVideo, CrossPromotion, Banner, OfferWall, Mrec, Count };
enum class AD_PlayingProgress { Idle, Playing, Rewarded };
enum class AD_Event_Type { Impression, Click };

const char* NameOf(AD_Type type);

// One loaded ad, as its provider reports it and as the ads manager ranks and plays it.
struct AdsUnitDefine {
    std::string m_PluginParam, m_PluginName, m_Placement, m_NetworkName;
    AD_Type m_Type = AD_Type::Unknown;
    bool m_DestorySelf = true;   // the unit plays once and then leaves the ready list
    double m_EcpmFloor = 0;      // the revenue of the ad, by which units are ranked
    int m_Weight = 0;            // decides between equal revenues
    bool m_Need_Reward = false;  // the player has earned the reward

    // Only offer walls use these.
    Platform::Callback<bool> show_pre_callback, show_post_callback;
    int m_wait_request_millisecond = 0;

    std::string m_AdUnitIdentifier, m_NetworkPlacement, m_CreativeIdentifier, m_RevenuePrecision, m_DspName,
        m_InstanceId;

    // The key is built at the first call and does not follow later changes.
    const std::string& GetKey() {
        if (key.empty()) key = m_PluginParam + '@' + m_PluginName;
        return key;
    }
    std::string key;
};

using AdsUnitPtr = std::shared_ptr<AdsUnitDefine>;  // units are compared by identity

}
