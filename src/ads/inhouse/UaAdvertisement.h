#pragma once
// The records of the in-house ad network's client.
#include <memory>
#include <string>

#include "platform/data/OrderedMap.h"

namespace Protocol {
class Advertisement;
}

namespace Brightwell::Ad::UA {

enum class UaAdvertisementType { RewardVideo, Interstitial, Banner };
enum class UaBannerPosition {
    TopLeft,
    TopCenter,
    TopRight,
    Centered,
    CenterLeft,
    CenterRight,
    BottomLeft,
    BottomCenter,
    BottomRight
};

struct UaAdvertisement {
    std::shared_ptr<const Protocol::Advertisement> Advertisement;  // as the server sent it
    std::string Id;                                                // the instance id towards all callers
    bool Loaded = false;                                           // the video is in the cache
    UaAdvertisementType Type = UaAdvertisementType::RewardVideo;
    std::string VideoName, AdUnitIdentifier;
    std::string ExtraData;  // JSON
};
using UaAdPtr = std::shared_ptr<UaAdvertisement>;

struct UaAdvertisementDownloadTask {
    UaAdPtr Advertisement;
    bool IsCompleted = false, IsFailed = false;
    bool IsDownloading = false;  // also during the wait between two attempts
};

using UaProperties = Platform::OrderedMap<std::string, std::string>;

// An ad as the listeners of UaSdkCallbacks see it. A missing property leaves its field empty.
struct UaAdInfo {
    explicit UaAdInfo(const UaProperties& properties = {});
    std::string ToString() const;

    std::string AdUnitIdentifier, AdFormat, NetworkName, NetworkPlacement, Placement;
    double Revenue = 0;
    std::string RevenuePrecision, CreativeIdentifier, AppUrl, ExtraData, InstanceId;
};

// These only mark the kind of a callback.
struct UaErrorInfo {
    std::string ToString() const { return "UaErrorInfo"; }
};
struct UaReward {
    std::string ToString() const { return "UaReward"; }
};
struct UASdkConfiguration {
    std::string ToString() const { return "UASdkConfiguration"; }
};

}
