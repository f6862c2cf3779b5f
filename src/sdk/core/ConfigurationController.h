#pragma once
// What is chosen when the game is built: its servers, secrets and keys. A release build reads its values from files of
// its own; those in assets/settings are for development.
#include <string>

#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"

namespace Sdk {

enum class VersionStatus { Release, Debug, Local };

class ConfigurationController {
    template <class T>
    using Field = Platform::Field<T>;

public:
    // Read when first asked for, and again while it is missing.
    static ConfigurationController& Instance();
    static ConfigurationController AsShipped();  // without the changes that local servers and tests make

    Field<VersionStatus> version{"version", VersionStatus::Debug};
    Field<std::string> API_Config_Class_Name{
        "API_Config_Class_Name"};  // the one group of routes beside the common ones
    Field<std::string> API_Server_URL_Release{"API_Server_URL_Release"};
    Field<std::string> API_Server_Secret_Release{"API_Server_Secret_Release"};
    Field<int> API_Server_Timeout_Release{"API_Server_Timeout_Release", 15};
    Field<std::string> API_Server_URL_Beta{"API_Server_URL_Beta"};
    Field<std::string> API_Server_Secret_Beta{"API_Server_Secret_Beta"};
    Field<int> API_Server_Timeout_Beta{"API_Server_Timeout_Beta", 15};
    Field<std::string> Res_Server_URL_Release{"Res_Server_URL_Release"};
    Field<std::string> Res_Server_URL_Beta{"Res_Server_URL_Beta"};
    Field<std::string> RijndaelKey{
        "RijndaelKey"};  // 32 characters; with the next it ciphers what lies on the device, for ever
    Field<std::string> RijndaelIV{"RijndaelIV"};          // 16 characters
    Field<std::string> TextKey{"TextKey"};                // 16 characters, for texts that ship ciphered
    Field<std::string> PatchPublicKey{"PatchPublicKey"};  // Base64; without one no patch is applied
    Field<std::string> PrivacyPolicyURL{"PrivacyPolicyURL"};
    Field<std::string> TermsOfServiceURL{"TermsOfServiceURL"};
    Field<std::string> _AesKey{"_AesKey"};  // 16, 24 or 32 characters, for AESUtils
    // The attribution service's token for each tracked event name. It hears only of events that have one.
    Field<Platform::OrderedMap<std::string, std::string>> AdjustEventTokens{"AdjustEventTokens"};

    // The login at the social network asks for these permissions.
    Field<bool> kUserPermissionLoginToken{"kUserPermissionLoginToken", true};
    Field<bool> kUserPermissionBasicInfo{"kUserPermissionBasicInfo", true};
    Field<bool> kUserPermissionPublish{"kUserPermissionPublish"};
    Field<bool> kUserPermissionFriendList{"kUserPermissionFriendList", true};

    // These belong to outside services and to packaging for phones. The game does not read them.
    Field<bool> Realtime_Enabled{"Realtime_Enabled"};
    Field<std::string> Chat_App_Id_Release{"Chat_App_Id_Release"}, Chat_App_Id_Beta{"Chat_App_Id_Beta"};
    Field<std::string> _RC4Key{"_RC4Key"}, UPDATE_URL{"UPDATE_URL"};
    Field<bool> DebugBuildAppBundle{"DebugBuildAppBundle"}, ReleaseBuildAppBundle{"ReleaseBuildAppBundle"};

    // The values of this build.
    bool IsRelease() const { return version == VersionStatus::Release; }
    bool IsDebug() const { return version == VersionStatus::Debug; }
    const std::string& APIServerURL() const { return IsRelease() ? API_Server_URL_Release : API_Server_URL_Beta; }
    const std::string& APIServerSecret() const {
        return IsRelease() ? API_Server_Secret_Release : API_Server_Secret_Beta;
    }
    int APIServerTimeout() const {
        return IsRelease() ? API_Server_Timeout_Release : API_Server_Timeout_Beta;
    }  // seconds
    const std::string& ResServerURL() const { return IsRelease() ? Res_Server_URL_Release : Res_Server_URL_Beta; }
    const std::string& ChatAppId() const { return IsRelease() ? Chat_App_Id_Release : Chat_App_Id_Beta; }
    bool BuildAppBundle() const { return IsRelease() ? ReleaseBuildAppBundle : DebugBuildAppBundle; }
    const std::string& APIConfigClassName() const { return API_Config_Class_Name; }
    bool SocketIOEnabled() const { return Realtime_Enabled; }
};

struct DebugConfigController {
    static const DebugConfigController& Instance();
    Platform::Field<int> _maxEnergy{"_maxEnergy", 5};
};

}
