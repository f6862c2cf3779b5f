#pragma once
#include <string>

#include "framework/Replaceable.h"
#include "sdk/core/OutsideServices.h"

namespace Sdk {

// The social network's record of real purchases. The plugin layer provides it once that network's SDK is initialised.
class SocialPurchaseLog : public Framework::Replaceable<SocialPurchaseLog> {
public:
    virtual void LogPurchase(double /*price*/, const std::string& /*currency*/, const TrackingParameters&) {}
};

}
