#pragma once
// The events that the SDK itself raises through EventManager. Those of higher storeys (store, ads, plugins) stand
// beside whoever raises them.
#include <cstdint>
#include <functional>
#include <string>

namespace Sdk {

// Account.
struct LoginEvent {};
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
struct ProfileResolvedEvent {
    bool server = false;  // the server's copy was taken
};
struct NativeVersionChanged {
    std::string oldVersion, newVersion;
};

// Versions, resources and downloads.
enum class AppUpdateResult { Newest, Suggested, Force };
struct CheckUpdateEvent {
    AppUpdateResult updateResult = AppUpdateResult::Newest;
};
struct DownloadFileEvent {
    std::string name;
    std::string stage;  // "finish", "DiskFullException" or "IOException"
    int64_t bytesDownloaded = 0;
};
struct AssetCheckClearEvent {};
struct ConfigHubUpdatedEvent {};
struct ConfirmWindowEvent {
    std::string descString;
    std::string okButtonText, cancelButtonText;
    std::function<void()> okCallback, cancelCallback;
    bool hasOkButton = true, hasCancelButton = false, hasCloseButton = true;
};

}
