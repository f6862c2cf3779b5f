#pragma once
#include <string>

#include "framework/Manager.h"

namespace Bridgekit {

enum class NeedTrackingType { NONE, NEED, ALREADY };

// Keeps the state of the prompt by which iOS asks whether the player may be tracked. Other platforms have no such
// prompt.
class iOSATTManager : public Framework::Manager<iOSATTManager> {
public:
    static constexpr const char *KEY_ATT_REQUEST_ALREADY = "ATTREQUESTALREADY",
                                *KEY_ATT_FORBID = "ATTFORBIDKeyVersion2", *KEY_ATT_STATE_VALUE = "ATTSTATEVALUE";

    void AutoTracking();  // shows the prompt if it is needed and not forbidden
    NeedTrackingType GetNeedTrackingAuthorizationType() const { return NeedTrackingType::NONE; }
    void SetForbidAutoModeState(bool isForbidden);
    void RequestATTState();  // fetches the remote state file into the preferences

    // The native prompt answers with one of these.
    void OnATTAccepted(const std::string& message);
    void OnATTRefused(const std::string& message);
};

}
