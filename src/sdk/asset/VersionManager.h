#pragma once
// Knows which asset bundles this device holds and which the resource server offers, and so what is to be downloaded. A
// bundle counts as held once its download has been merged. Bundles that were shipped are used where they lie.
//
// It also asks whether the program itself is new enough, and lets the game run without a network.
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "sdk/asset/VersionInfo.h"
#include "sdk/core/SdkEvents.h"

namespace Sdk {

class VersionManager : public Framework::Manager<VersionManager> {
public:
    using Result = Platform::Callback<bool>;
    using UpdateFiles = Platform::OrderedMap<std::string, std::string>;  // MD5 by bundle name

    // Both lists: this device's and the server's. The latter holds for a day; false when it could not be had.
    void LoadVersionFile(Result onComplete);
    void LoadRemoteVersionFile(Result onComplete);
    // It may have been taken back: the next loading asks again. Until there is an answer, the old one is used.
    void DoubtRemoteVersion() { remoteFetchedAt = 0; }

    // What has to be downloaded of a group: all that is new or missing, or of groups by piece the named bundle.
    UpdateFiles GetUpdateFilesDict(const std::string& group, const std::string& bundle = "") const;
    std::vector<std::string> GetUpdateFiles(const std::string& group, const std::string& bundle = "") const;
    bool IsHeld(const std::string& group, const std::string& bundle, bool checkHash) const;
    std::string GetRemoteAssetBundleUrl(const std::string& bundle) const;  // empty when the server does not offer it
    // These were downloaded: some bundles, or all of a group. Of groups by piece it is the named bundle.
    void RefreshRemoteToLocal(const std::vector<std::string>& bundles);
    void RefreshRemoteToLocal(const std::string& group, const std::string& bundle);

    // Atlases come in a large and a small size, and the game can show either on any screen. Returns the path of the one
    // that fits the screen, or with WhatIsHere that of the other one if only that is here.
    enum class AtlasSize { WhatIsHere, ForScreen };
    std::string ChooseAtlas(const std::string& group, std::string large, std::string small, AtlasSize wanted,
                            bool checkHash) const;

    const VersionInfo& GetLocalVersion() const { return local; }
    const VersionInfo& GetRemoteVersion() const { return remote; }  // empty before the first loading
    void SetRemoteVersion(VersionInfo list) { remote = std::move(list); }
    double GetLastDownloadRemoteVersionTime() const { return remoteFetchedAt; }
    std::vector<std::string> GetFilesInGroup(const std::string& group) const;  // by this device's list
    AssetBundleInfo GetAssetBundleInfo(const std::string& bundle) const;       // the same; empty if it is unknown
    std::string GetResRootVersion() const { return remote.Version; }           // "v1_0_0"
    std::string GetResDesplayVersion() const;                                  // "v1.0.0"
    static int GetVersionCode();  // of the resources that this program asks for

    // Whether there is a newer program, and whether it must be used. A second question within a day is answered at
    // once; so is one that the server takes too long for.
    void CheckAppVersion(Platform::Callback<AppUpdateResult> onResult, double nextWaitTimeWhenForce);
    void CheckAppVersionSync(Platform::Callback<AppUpdateResult> onResult);  // waits as long as the server takes
    AppUpdateResult AppStatus() const { return versionStatus; }              // what the server has said so far
    bool IsAppInReview() const { return false; }
    int GetIOSVersionCodeOnline() const { return -1; }

    // The game goes on with what it has until the network is back, at least ten seconds.
    void StartOfflineMode();
    bool OfflineMode() const { return offline; }

    // After a first start or an update of the program, downloads that do not fit this build go.
    bool IsFirstInstall() const;
    bool IsNeedPatchVersionAfterOverLayInstall() const;
    void PatchVersionAfterOverLayInstall();
    // A first run asks no server: the player begins to play at once.
    void StartProtect();
    // Like StartProtect, but it keeps the bundles of an earlier list that the built-in one does not know.
    void StartProtectAndMergeDownloadedVersions(const VersionInfo* downloaded);
    void EndProtect();
    bool ProtectMode() const { return isProtected; }

    // The list that lies in the download folder.
    void SaveInitialVersionFileToDownloadPath() const;
    std::optional<VersionInfo> LoadVersionFileInDownloadPath() const;
    bool IsNeedCopyFilesToDownloadPath() const;  // it is missing, or of another release than the built-in one

    void InitImmediately() override;

private:
    VersionInfo ReadLocal() const;
    // Stands in for the server's list until there is one: the bundles on this device count as current.
    VersionInfo WhatIsHere() const;
    void SaveVersionFile() const;
    bool IsVersionInfoValid() const;
    // Without a waiting time, no timer answers and none is stored.
    void AskForAppVersion(Platform::Callback<AppUpdateResult> onResult, std::optional<double> nextWaitTimeWhenForce);
    void OnAppVersion(const std::string& json, std::optional<double> nextWaitTimeWhenForce);

    VersionInfo builtIn, local, remote;
    double appCheckedAt = -1, remoteFetchedAt = -1;  // real time; -1: never
    AppUpdateResult versionStatus = AppUpdateResult::Newest;
    bool offline = false, isProtected = false;
};

}

extern template class Framework::Manager<Sdk::VersionManager>;
