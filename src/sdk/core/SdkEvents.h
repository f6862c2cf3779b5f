#pragma once
// The events that the SDK itself raises through EventManager. Those of the store stand beside the purchase client,
// those of ads and push messages in PluginEvents.h.
#include <cstdint>
#include <functional>
#include <string>

namespace Sdk {

// Account.
struct LoginEvent {};
struct ServerSilentEvent {};  // it has not answered the greeting that each game sends every minute
struct AccountLoginOtherDeviceEvent {};
struct ABTestRequestFinishEvent {
    bool success = false;
};
struct ReauthFacebookDataAccessPopEvent {};
struct ReauthFacebookDataAccessSuccessEvent {};
struct ReauthFacebookDataAccessFailureEvent {};
struct ReauthFacebookAccessTokenComfirmEvent {};
struct ReauthFacebookAccessTokenPopEvent {};
struct ReauthFacebookAccessTokenSuccessEvent {};
struct ReauthFacebookAccessTokenFailureEvent {};

// The saved player and its copy on the server.
struct ServerProfile {
    std::string json;
    uint64_t version = 0;
    bool force = false;  // replaces the local state without a choice
};
struct ProfileFetchedEvent {};
struct ProfileCreatedEvent {};
struct ProfileConflictEvent {  // somebody has to choose: StorageManager::ResolveProfileConfict
    const ServerProfile& serverProfile;
};
struct ProfileReplacedEvent {
    bool clear = false;  // the new state has no player yet
};
struct ProfileDiscardedEvent {  // the player keeps the local state, which is about to be saved and to replace this one
    const ServerProfile& serverProfile;
};
struct ProfileResolvedEvent {
    bool server = false;  // the server's copy was taken
};
struct NativeVersionChanged {
    std::string oldVersion, newVersion;
};

// Versions, resources and downloads.
enum class AppUpdateResult { Newest, Suggested, Force };
struct CheckUpdateEvent {
    enum class CheckUpdateEventType { Start, Finish, Failure };
    CheckUpdateEventType checkUpdateEventType = CheckUpdateEventType::Finish;
    AppUpdateResult updateResult = AppUpdateResult::Newest;
    std::string err_no;
};
struct ConnectResServerSuccessEvent {};
struct ConnectResServerFailEvent {
    std::string error;
};
struct DiskFullEvent {};
struct DownloadFileEvent {
    std::string name;
    std::string stage;  // "finish", "DiskFullException" or "IOException"
    int64_t bytesDownloaded = 0;
    std::string data;
};
struct AssetCheckClearEvent {};
struct ConfigHubUpdatedEvent {};
struct ConfirmWindowEvent {
    std::string descString;  // a text, or "&key." and the key of one
    std::string okButtonText, cancelButtonText;
    std::function<void()> okCallback, cancelCallback;
    bool hasOkButton = true, hasCancelButton = false, hasCloseButton = true;
};

}
