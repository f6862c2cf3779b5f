#pragma once
// A resource family is a set of bundles apart from the main list, with its own folder on the server and its own
// version.
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/Letters.h"
#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"
#include "sdk/asset/PathManager.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/Settings.h"

namespace Sdk {

using Platform::Field;

struct BaseVersionFileItem {
    Field<std::string> batchName{"batchName"}, sourcePath{"sourcePath"}, targetPath{"targetPath"}, md5{"md5"};
    Field<int> versionCode{"versionCode"};
};

struct BaseFolderInfo {
    Field<std::string> Path{"Path"};
    Field<bool> InInitialPacket{"InInitialPacket"};
};

// Where one bundle of a family comes from, where it lies and what it needs. The addresses are empty while the family
// has no settings.
template <class Family>
struct BaseResFakeInfo {
    Field<std::string> DownloadABPath{"DownloadABPath"}, LocalABPath{"LocalABPath"};
    Field<bool> InInitialPacket{"InInitialPacket"};
    Field<int> VersionCode{"VersionCode"};
    Field<std::string> Md5{"Md5"}, Md5Ios{"Md5Ios"}, TargetPath{"TargetPath"};
    Field<std::vector<std::string>> DependenciesBundleNames{"DependenciesBundleNames"};

    std::string GetDownLoadUrl() const { return Family::Instance() ? UrlIn(Family::AssetBundleDownloadPath()) : ""; }
    std::string GetDownLoadUrlForInitial() const {
        const Family* family = Family::Instance();
        return family ? UrlIn(family->Res_Server_URL_Beta + PathManager::TargetName) : "";
    }
    const std::string& GetPlatformMd5() const { return Md5; }

protected:
    void Place(bool inInitialPacket, const std::string& localPath, const std::string& remotePath) {
        if (const Family* family = Family::Instance()) VersionCode = family->ResVersionCode;
        InInitialPacket = inInitialPacket;
        LocalABPath = localPath + ".ab";
        DownloadABPath = TargetPath = std::to_string(VersionCode) + "/" + remotePath + ".ab";
    }

private:
    std::string UrlIn(const std::string& folder) const { return folder + "/" + Platform::ToLower(DownloadABPath); }
};

// What the settings of all families share. `Family` derives from it and names its `AssetConfigPath`.
template <class Family, class FakeInfo>
struct ResFamily {
    Field<std::string> Res_Server_URL_Release{"Res_Server_URL_Release"}, Res_Server_URL_Beta{"Res_Server_URL_Beta"};
    Field<int> ResVersionCode{"ResVersionCode"};
    Field<std::vector<FakeInfo>> FakeVersionInfos{"FakeVersionInfos"};

    // Returns null while the build has no such settings, and looks again on each call.
    static Family* Instance() {
        Family& family = Settings<Family>(Family::AssetConfigPath);
        return SettingsOfRun<Family>::Instance().isRead ? &family : nullptr;
    }
    static std::string AssetBundleDownloadPath() {
        const Family* family = Instance();
        return family ? family->ResServerURL() + PathManager::TargetName : "";
    }
    const std::string& ResServerURL() const {
        return ConfigurationController::Instance().IsRelease() ? Res_Server_URL_Release : Res_Server_URL_Beta;
    }
    const FakeInfo* GetRoomResInfoByABPath(std::string_view abPath) const {
        for (const FakeInfo& info : FakeVersionInfos)
            if (Platform::EqualIgnoringCase(info.LocalABPath, abPath)) return &info;
        return nullptr;
    }
    void RefreshMd5(const Platform::OrderedMap<std::string, BaseVersionFileItem>& items, bool isIos) {
        for (FakeInfo& info : FakeVersionInfos)
            for (const auto& [name, item] : items)
                if (item.versionCode == info.VersionCode &&
                    Platform::EqualIgnoringCase(item.targetPath, info.TargetPath)) {
                    (isIos ? info.Md5Ios : info.Md5) = item.md5;
                    break;
                }
    }
};

}
