#pragma once
// The one way of analytics events to the game server. Anybody hands in a message; it waits in a queue that survives a
// restart and leaves in batches, together with who and what the player is at that moment.
//
//   BIManager::Instance().SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_LOGIN_START);
//   BIManager::Instance().SendEvent(fernholdEvent);
#include <deque>
#include <exception>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/Manager.h"
#include "framework/Replaceable.h"
#include "platform/core/Callback.h"
#include "platform/data/Field.h"
#include "sdk/core/OutsideServices.h"

namespace google::protobuf {
class Message;
}
namespace Protocol {
class BiEventCommon;
class BiEventCommon_ErrorEvent;
class CSendEvents;
enum BiEventCommon_CommonMonetizationAdEventPlacement : int;
enum CommonGameEventType : int;
enum CommonOpsEventAction : int;
enum CommonMonetizationAdEventType : int;
enum CommonMonetizationAdEventFailedReason : int;
enum CommonMonetizationIAPEventType : int;
enum CommonMonetizationIAPEventFailedReason : int;
}

namespace Sdk {

// Which outside services hear of an event, too.
struct ThirdPartyTrackingConfig {
    std::string eventName;
    bool enableAdjust = false, enableFirebase = false, enableFacebook = false;
    std::string adjustEventToken;  // The attribution service hears only of events that have one.
};

// The player's groups, which every event names unless somebody has set others.
class BIExtras : public Framework::Replaceable<BIExtras> {
public:
    virtual std::map<std::string, std::string> UserGroups() const { return {}; }
};

class BIManager : public Framework::Manager<BIManager> {
public:
    using Texts = std::map<std::string, std::string>;

    void SendEvent(const google::protobuf::Message& event);
    void SendEvent(std::string payloadType, std::string payload);
    void SendCommonEvent(const Protocol::BiEventCommon& event);
    void SendCommonGameEvent(Protocol::CommonGameEventType type, std::vector<std::string> params = {},
                             const Texts& extras = {});
    void SendCommonOpsEvent(const std::string& type, const std::string& id, Protocol::CommonOpsEventAction action,
                            std::vector<std::string> params = {});
    void SendCommonMonetizationAdEvent(Protocol::CommonMonetizationAdEventType type, const std::string& placement,
                                       Protocol::CommonMonetizationAdEventFailedReason reason = {},
                                       std::vector<std::string> params = {});
    void SendCommonMonetizationAdEvent(Protocol::CommonMonetizationAdEventType type,
                                       Protocol::BiEventCommon_CommonMonetizationAdEventPlacement placement,
                                       Protocol::CommonMonetizationAdEventFailedReason reason = {},
                                       std::vector<std::string> params = {});
    void SendCommonMonetizationIAPEvent(Protocol::CommonMonetizationIAPEventType type, const std::string& placement,
                                        Protocol::CommonMonetizationIAPEventFailedReason reason,
                                        const std::string& productId, const std::string& transactionId,
                                        std::vector<std::string> params = {});
    void SendDebugEvent(const Texts& infos);
    // At most eleven in ten seconds.
    void SendErrorEvent(const Protocol::BiEventCommon_ErrorEvent& error);
    // Logs and reports an exception and up to four nested ones. `protocol` names the request that it belongs to.
    void SendException(const std::exception& exception, int depth = 0, const std::string& protocol = "");

    void AddThirdPartyTrackingConfig(ThirdPartyTrackingConfig config);
    const ThirdPartyTrackingConfig* GetThirdPartyTrackingConfig(std::string_view eventName) const;  // or null
    void ThirdPartyTrack(const std::string& eventName, const TrackingParameters& parameters);
    void onThirdPartyTracking(const std::string& eventName) { ThirdPartyTrack(eventName, {}); }
    // The player's spending grew by `revenue` cents: told to the outside services while the install is younger than
    // `days`, from `threshold` cents in total on.
    void TrackIAPLTV(const std::string& eventName, uint64_t revenue, uint64_t threshold, int days);

    // What is said of the player with every event, from the next batch on.
    void SetUserGroupDic(Texts groups) { userGroupDic = std::move(groups); }
    void SetCommonExtraFiller(Platform::Callback<Texts&> filler) {
        if (filler) extraCommonFiller = std::move(filler);
    }

    void LocalBackupImmediately();
    // For the moment before another player takes over: a batch describes whoever plays when it leaves.
    void SendAll();

    void InitImmediately() override;
    void OnFrame() override;
    void OnFocus(bool hasFocus) override;
    void OnPause(bool paused) override;
    void OnQuit() override;

private:
    struct Event {
        std::string type, payload;  // class name and bytes of the message
    };
    struct SessionState {
        Platform::Field<uint64_t> sessionStartTime{"sessionStartTime"},
            lastTickTime{"lastTickTime"};  // device milliseconds
    };
    using Batch = std::shared_ptr<Protocol::CSendEvents>;

    void Restore();
    void TickSession();
    Batch TakeBatch();
    void SendBatch(Batch batch, int attempt);

    std::deque<Event> queue;
    SessionState session;
    std::map<std::string, ThirdPartyTrackingConfig> trackingConfigs;
    std::optional<Texts> userGroupDic;
    Platform::Callback<Texts&> extraCommonFiller;
    bool queueDirty = false;
    double sessionTimer = 0, backupTimer = 0, sendTimer = 0;
    uint64_t sequence = 0, errorWindow = 0, errorsInWindow = 0;
};

}

extern template class Framework::Manager<Sdk::BIManager>;
