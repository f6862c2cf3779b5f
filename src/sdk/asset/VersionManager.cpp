#include "sdk/asset/VersionManager.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <filesystem>
#include <fstream>

#include "platform/assets/Assets.h"
#include "platform/assets/Bundle.h"
#include "platform/core/Clock.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/core/Threads.h"
#include "platform/data/BackgroundFiles.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "platform/net/Http.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/Names.h"
#include "protocol/error_code.pb.h"
#include "protocol/others.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/BIManager.h"
#include "sdk/asset/AssetConfigController.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/PathManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

namespace Log = Platform::Log;
using Platform::BackgroundFiles;
using Platform::Clock;
using Platform::Files;
using Platform::Preferences;

namespace {

constexpr double day = 86400, offlineAtLeast = 10, networkCheckInterval = 1;
constexpr int existInDownLoad = 1;  // the state of a download that still fits after an update of the program
constexpr auto storedName = "Version.txt", waitTimeKey = "CheckAppVersionWaitTime";

bool IsFresh(double since) {
    return since > 0 && Clock::RealTime() - since < day;
}

// Takes a bundle over from another list, and its group if that is new.
void PutBundle(VersionInfo& list, const std::string& groupName, const VersionItemInfo& group, const std::string& name,
               const AssetBundleInfo& info) {
    if (!list.ResGroups.Has(groupName)) {
        VersionItemInfo& added = list.ResGroups[groupName];
        added.Version = group.Version;
        added.UpdateWholeGroup = group.UpdateWholeGroup;
    }
    list.ResGroups[groupName].AssetBundles[name] = info;
}

template <class Value>
std::vector<std::string> NamesOf(const Platform::OrderedMap<std::string, Value>& entries) {
    std::vector<std::string> names;
    for (const auto& [name, value] : entries) names.push_back(name);
    return names;
}

// The first three numbers of "4.0.0b1".
std::array<int, 3> EngineVersion(std::string_view text) {
    std::array<int, 3> numbers{};
    for (int& number : numbers) {
        size_t end = std::min(text.find_first_of(".b"), text.size());
        number = Platform::ParseNumber<int>(text.substr(0, end)).value_or(0);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return numbers;
}

// The program may have ended after a file had changed and before the list was saved, which then tells of the file that
// was there before. Such a file has to show its digest. A time to come is of a clock that was wrong, and tells nothing.
void ForgetChangedFiles(VersionInfo& list) {
    constexpr auto tick = std::chrono::milliseconds(10);  // Some clocks of disks are as coarse as that.
    const auto now = std::filesystem::file_time_type::clock::now();
    std::error_code missing;
    const auto saved = std::filesystem::last_write_time(FilePathTools::GetBundleLoadPath(storedName), missing);
    for (auto& [groupName, group] : list.ResGroups)
        for (auto& [name, info] : group.AssetBundles) {
            const auto changed = std::filesystem::last_write_time(FilePathTools::GetBundleLoadPath(name), missing);
            if (!missing && changed > saved + tick && changed <= now) info.HashString.clear();
        }
}

// The update looks into each download. A worker fetches their beginnings from the disk while the server is asked, or a
// phone with many of them would stand still then.
void ReadDownloadsAhead(const VersionInfo& list) {
    std::vector<std::string> places;
    for (const auto& [groupName, group] : list.ResGroups)
        for (const auto& [name, info] : group.AssetBundles) places.push_back(FilePathTools::GetBundleLoadPath(name));
    Platform::RunOnWorker([places = std::move(places)] {
        for (const std::string& place : places) std::ifstream(place).peek();
    });
}

}

void VersionManager::InitImmediately() {
    constexpr auto path = "versionfile/Version";
    auto file = Platform::Assets::Load<Platform::TextAsset>(path);
    std::optional<VersionInfo> list = file ? VersionInfo::Read(file->text, path) : std::nullopt;
    if (!list) Log::Error("there is no built-in list of bundles");
    local = builtIn = std::move(list).value_or(VersionInfo());
    auto isAsListed = [self = Platform::Ref(this)](const std::string& bundle, const auto& path) -> std::optional<bool> {
        if (!self) return std::nullopt;
        const std::string digest = Platform::Hex(Platform::Md5OfFile(path).value_or(""));
        const VersionInfo held = self->ReadLocal();
        const VersionInfo* lists[] = {&held, &self->remote, &self->builtIn};
        for (const VersionInfo* list : lists)
            if (const AssetBundleInfo* info = list->Find(bundle); info && info->Md5 == digest) return true;
        // Events bring their bundles themselves, and the list does not tell which version that is.
        return held.Find(AssetBundleEnum::UI, bundle) ? std::optional(false) : std::nullopt;
    };
    Platform::Assets::SetDownloadCheck(isAsListed);
}

std::optional<VersionInfo> VersionManager::LoadVersionFileInDownloadPath() const {
    const std::string path = FilePathTools::GetBundleLoadPath(storedName), text = BackgroundFiles::Read(path);
    std::optional<VersionInfo> list = text.empty() ? std::nullopt : VersionInfo::Read(text, path);
    if (list) ForgetChangedFiles(*list);
    return list;
}

VersionInfo VersionManager::ReadLocal() const {
    return LoadVersionFileInDownloadPath().value_or(builtIn);
}

bool VersionManager::IsNeedCopyFilesToDownloadPath() const {
    std::optional<VersionInfo> stored = LoadVersionFileInDownloadPath();
    return !stored || builtIn.ResGroups.IsEmpty() || stored->Version != builtIn.Version;
}

void VersionManager::SaveInitialVersionFileToDownloadPath() const {
    BackgroundFiles::Write(FilePathTools::GetBundleLoadPath(storedName), Platform::WriteJson(builtIn) + "\n");
}

void VersionManager::SaveVersionFile() const {
    BackgroundFiles::Write(FilePathTools::GetBundleLoadPath(storedName), Platform::WriteJson(local) + "\n");
}

bool VersionManager::IsVersionInfoValid() const {
    return !remote.ResGroups.IsEmpty() && IsFresh(remoteFetchedAt);
}

void VersionManager::LoadVersionFile(Result onComplete) {
    if (IsVersionInfoValid()) {
        // The next player's save names what their other phone has.
        if (!isProtected) SavedCommon().resVersion = remote.Version;
        return onComplete(true);
    }
    local = ReadLocal();
    ReadDownloadsAhead(local);
    LoadRemoteVersionFile(onComplete);
}

void VersionManager::LoadRemoteVersionFile(Result onComplete) {
    if (offline) {
        remote = WhatIsHere();
        return onComplete(true);
    }
    std::string url = Platform::Format("{0}/Version.{1}.txt", FilePathTools::AssetBundleDownloadPath(),
                                       AssetConfigController::Instance().VersionCode);
    Platform::Http::Send({.url = url, .connectTimeout = 5, .timeout = 10},
                         {this, [=, this](const Platform::HttpAnswer& answer) {
                              std::optional<VersionInfo> offered;
                              if (answer.IsGood()) offered = VersionInfo::Read(answer.body, url);
                              bool success = offered && !offered->ResGroups.IsEmpty();
                              if (success) {
                                  remote = *std::move(offered);
                                  remoteFetchedAt = Clock::RealTime();
                                  SavedCommon().resVersion = remote.Version;
                              } else {
                                  Log::Error("no list of bundles from {0}: {1}", url, answer.Problem());
                                  // What was fetched earlier is still better than what is here.
                                  if (remoteFetchedAt < 0) remote = WhatIsHere();
                              }
                              onComplete(success);
                          }});
}

VersionInfo VersionManager::WhatIsHere() const {
    VersionInfo here = builtIn;
    for (const auto& [groupName, group] : local.ResGroups)
        for (const auto& [name, info] : group.AssetBundles)
            if (Platform::IsBundleDownloaded(name)) PutBundle(here, groupName, group, name, info);
    return here;
}

// What was downloaded is described by the local list, what was shipped by the built-in one.
bool VersionManager::IsHeld(const std::string& group, const std::string& bundle, bool checkHash) const {
    bool downloaded = Platform::IsBundleDownloaded(bundle);
    if (!downloaded && (Platform::Assets::IsWithheld(bundle) || !Files::Size(FilePathTools::ShippedPath(bundle))))
        return false;
    if (!checkHash) return true;
    if (!downloaded && Platform::IsShippedBundleDamaged(bundle)) return false;
    const AssetBundleInfo* held = (downloaded ? local : builtIn).Find(group, bundle);
    const AssetBundleInfo* offered = remote.Find(group, bundle);
    return held && offered && held->HashString == offered->HashString;
}

std::string VersionManager::ChooseAtlas(const std::string& group, std::string large, std::string small,
                                        AtlasSize wanted, bool checkHash) const {
    if (!Platform::Assets::PrefersLargeAtlases()) std::swap(large, small);
    auto isHere = [&](const std::string& path) { return IsHeld(group, Platform::ToLower(path) + ".ab", checkHash); };
    return wanted == AtlasSize::WhatIsHere && !isHere(large) && isHere(small) ? small : large;
}

VersionManager::UpdateFiles VersionManager::GetUpdateFilesDict(const std::string& groupName,
                                                               const std::string& bundle) const {
    UpdateFiles files;
    const VersionItemInfo* group = remote.ResGroups.Find(groupName);
    if (!group) {
        Log::Error("远端和本地的version文件都不包含:{0}", groupName);
        return files;
    }
    const VersionItemInfo* known = local.ResGroups.Find(groupName);
    bool whole = (known ? known : group)->UpdateWholeGroup;
    for (const auto& [name, info] : group->AssetBundles)
        if ((whole || name == bundle) && !Platform::Assets::IsBuiltIn(name) && !IsHeld(groupName, name, true))
            files[name] = info.Md5;
    return files;
}

std::vector<std::string> VersionManager::GetUpdateFiles(const std::string& group, const std::string& bundle) const {
    return NamesOf(GetUpdateFilesDict(group, bundle));
}

std::vector<std::string> VersionManager::GetFilesInGroup(const std::string& groupName) const {
    const VersionItemInfo* group = local.ResGroups.Find(groupName);
    if (!group) Log::Error("grounName {0}, Not Exsits!", groupName);
    return group ? NamesOf(group->AssetBundles) : std::vector<std::string>();
}

AssetBundleInfo VersionManager::GetAssetBundleInfo(const std::string& bundle) const {
    const AssetBundleInfo* info = local.Find(bundle);
    return info ? *info : AssetBundleInfo();
}

std::string VersionManager::GetRemoteAssetBundleUrl(const std::string& bundle) const {
    const AssetBundleInfo* info = remote.Find(bundle);
    if (!info) return "";
    if (!info->FromOutside) return FilePathTools::AssetBundleDownloadPath() + "/" + remote.Version + "/" + bundle;
    for (const ResPublicLibraryCommit& commit : remote.ResPublicLibraryCommits)
        if (commit.CustomName == info->AssetBundleNameOutside)
            return commit.GetResServerURL() + "/" + info->AssetBundlePathOutside;
    return "";
}

void VersionManager::RefreshRemoteToLocal(const std::vector<std::string>& bundles) {
    for (const auto& [groupName, group] : remote.ResGroups)
        for (const auto& [name, info] : group.AssetBundles)
            if (std::ranges::find(bundles, name) != bundles.end()) PutBundle(local, groupName, group, name, info);
    SaveVersionFile();
}

void VersionManager::RefreshRemoteToLocal(const std::string& groupName, const std::string& bundle) {
    VersionItemInfo* known = local.ResGroups.Find(groupName);
    const VersionItemInfo* offered = remote.ResGroups.Find(groupName);
    if (!known) return;
    if (offered && known->UpdateWholeGroup)
        known->AssetBundles = offered->AssetBundles;
    else if (const AssetBundleInfo* info = remote.Find(groupName, bundle))
        known->AssetBundles[bundle] = *info;
    else
        return Log::Error("远端没有资源:{0}", bundle);
    SaveVersionFile();
}

int VersionManager::GetVersionCode() {
    const std::string& text = AssetConfigController::Instance().VersionCode;
    const std::optional<int> code = Platform::ParseNumber<int>(text);
    if (!code) Log::Warning("version is not in proper format. err = {0}", text);
    return code.value_or(0);
}

std::string VersionManager::GetResDesplayVersion() const {
    std::string version = remote.Version;
    if (version.empty()) return "v0.0.0";
    std::ranges::replace(version, '_', '.');
    return version;
}

// The program's own version.

void VersionManager::CheckAppVersion(Platform::Callback<AppUpdateResult> onResult, double nextWaitTimeWhenForce) {
    AskForAppVersion(std::move(onResult), nextWaitTimeWhenForce);
}

void VersionManager::CheckAppVersionSync(Platform::Callback<AppUpdateResult> onResult) {
    AskForAppVersion(std::move(onResult), std::nullopt);
}

void VersionManager::AskForAppVersion(Platform::Callback<AppUpdateResult> onResult,
                                      std::optional<double> nextWaitTimeWhenForce) {
    if (offline || IsFresh(appCheckedAt)) return onResult(versionStatus);
    Log::Info("Start CheckAppVersion");
    appCheckedAt = Clock::RealTime();
    BIManager& analytics = BIManager::Instance();
    analytics.SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_CHECK_UPDATE_START);

    // The server or the timer, whoever comes first.
    auto answer = [this, pending = std::make_shared<decltype(onResult)>(onResult)] {
        std::exchange(*pending, nullptr)(versionStatus);
    };
    Protocol::CGetConfig request;
    request.set_route("minSupportAppVer");
    APIManager::Instance().Send<Protocol::CGetConfig, Protocol::SGetConfig>(
        request,
        {this,
         [=, this](const Protocol::SGetConfig& response) {
             OnAppVersion(response.config().json(), nextWaitTimeWhenForce);
             answer();
         }},
        {this, [=, this, &analytics](Protocol::ErrorCode error, const std::string& message, const auto*) {
             Log::Info("check version get config failed with errno = {0} errmsg = {1}", Protocol::NameOf(error),
                       message);
             versionStatus = AppUpdateResult::Newest;
             analytics.SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_CHECK_UPDATE_FAILURE,
                                           {Protocol::NameOf(error), message});
             answer();
         }});
    if (nextWaitTimeWhenForce)
        Platform::After(this, Preferences::GetFloat(waitTimeKey), answer, Platform::ClockKind::Real);
}

// {"google": 121, "force": {"google": true}}; "force" may stand in quotes.
void VersionManager::OnAppVersion(const std::string& json, std::optional<double> nextWaitTimeWhenForce) {
    Platform::JsonValue newest, force;
    if (!json.empty() && !Platform::ReadJson(json, newest, {.source = "minSupportAppVer"})) newest = {};
    force = newest["force"];
    if (auto text = force.As<std::string>();
        !text.empty() && !Platform::ReadJson(text, force, {.source = "minSupportAppVer"}))
        force = {};

    const int localCode = Platform::DeviceFacts::Get().versionCode, remoteCode = newest["google"].As<int>();
    Log::Info("localVersionCode : {0}   remoteVersionCode : {1}", localCode, remoteCode);
    bool isNewest = localCode >= remoteCode;
    bool mustBe = Platform::EqualIgnoringCase(force["google"].As<std::string>(), "true");
    versionStatus = isNewest ? AppUpdateResult::Newest : mustBe ? AppUpdateResult::Force : AppUpdateResult::Suggested;
    if (nextWaitTimeWhenForce)
        Preferences::SetFloat(waitTimeKey,
                              versionStatus == AppUpdateResult::Force ? static_cast<float>(*nextWaitTimeWhenForce) : 0);
    EventManager::Trigger(CheckUpdateEvent{.updateResult = versionStatus});
    constexpr const char* names[] = {"Newest", "Suggested", "Force"};
    BIManager::Instance().SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_CHECK_UPDATE_SUCCESS,
                                              {names[static_cast<int>(versionStatus)]});
}

// Without a network.

void VersionManager::StartOfflineMode() {
    offline = true;
    Platform::CancelEvery(this, "network");
    Platform::Every(this, "network", offlineAtLeast, networkCheckInterval, [this] {
        if (!APIManager::Instance().HasNetwork()) return;
        offline = false;
        Platform::CancelEvery(this, "network");
    });
}

// A first start, and a program that was updated.

bool VersionManager::IsFirstInstall() const {
    return BackgroundFiles::Read(FilePathTools::GetBundleLoadPath(storedName)).empty();
}

bool VersionManager::IsNeedPatchVersionAfterOverLayInstall() const {
    std::optional<VersionInfo> stored = LoadVersionFileInDownloadPath();
    return !stored || stored->UniqueID != builtIn.UniqueID;
}

void VersionManager::PatchVersionAfterOverLayInstall() {
    // Without a readable list nothing is known of the downloads, so each has to show its digest. The list that a first
    // run has just written does not tell about them either.
    VersionInfo unknown = builtIn;
    unknown.ResGroups.Clear();
    const VersionInfo stored = isProtected ? unknown : LoadVersionFileInDownloadPath().value_or(unknown);
    constexpr std::array newFormat{3, 3, 34};
    auto before = EngineVersion(stored.EngineVersion), now = EngineVersion(builtIn.EngineVersion);
    std::string patchLog;
    auto report = [&](const std::string& line) {
        Log::Info("PatchVersionAfterOverLayInstall {0}", line);
        patchLog += "PatchVersionAfterOverLayInstall " + line + "\n";
    };
    report(Platform::Format("download big {0} middle {1} min {2}", before[0], before[1], before[2]));
    report(Platform::Format("local big {0} middle {1} min {2}", now[0], now[1], now[2]));
    if (stored.UniqueID.empty() || before[0] != now[0] || (before < newFormat && now >= newFormat)) {
        report("clear downloadedAssetsPath because overlayinstall in old version.");
        Files::Delete(FilePathTools::GetBundleLoadPath());
    }
    local = builtIn;
    for (auto& [groupName, group] : local.ResGroups)
        for (auto& [name, info] : group.AssetBundles) {
            std::string path = FilePathTools::GetBundleLoadPath(name);
            Platform::Assets::Forget(name);  // it may have been read from a file that is deleted here
            if (!Files::Size(path)) continue;
            const AssetBundleInfo* old = stored.Find(groupName, name);
            bool fits = old && !old->HashString.empty()
                            ? old->HashString == info.HashString
                            : Platform::Hex(Platform::Md5OfFile(path).value_or("")) == info.Md5;
            if (fits) {
                info.State = existInDownLoad;
                Log::Info("PatchVersionAfterOverLayInstall sync : {0} group : {1}", name, groupName);
            } else if (Files::Delete(path)) {
                Log::Info("PatchVersionAfterOverLayInstall delete : {0} group : {1} ,because with different md5", name,
                          groupName);
            }
        }
    SaveVersionFile();
    auto isAnotherAtTop = [](const std::string& file) { return file.find('/') == file.npos && file != storedName; };
    if (std::ranges::none_of(Files::List(FilePathTools::GetBundleLoadPath()), isAnotherAtTop))
        report("only Version.txt exist.");
    Files::Write(FilePathTools::GetBundleLoadPath("PatchLog.txt"), patchLog);
}

void VersionManager::StartProtect() {
    StartProtectAndMergeDownloadedVersions(nullptr);
}

void VersionManager::StartProtectAndMergeDownloadedVersions(const VersionInfo* downloaded) {
    appCheckedAt = remoteFetchedAt = std::max(Clock::RealTime(), 1e-3);
    VersionInfo merged = builtIn;
    if (downloaded)
        for (const auto& [groupName, group] : downloaded->ResGroups) {
            if (!merged.ResGroups.Has(groupName)) merged.ResGroups[groupName] = group;
            auto& bundles = merged.ResGroups[groupName].AssetBundles;
            for (const auto& [name, info] : group.AssetBundles)
                if (!bundles.Has(name)) bundles[name] = info;
        }
    local = remote = merged;
    isProtected = true;
    SaveVersionFile();
}

void VersionManager::EndProtect() {
    appCheckedAt = remoteFetchedAt = -1;
    offline = isProtected = false;
}

}

template class Framework::Manager<Sdk::VersionManager>;
