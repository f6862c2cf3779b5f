#include "sdk/storage/StorageManager.h"

#include <algorithm>
#include <string>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/DiskTime.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/storage/ProfileServer.h"
#include "sdk/storage/SaveFile.h"
#include "sdk/storage/StorageDocument.h"

namespace Sdk {

using Platform::Clock;
namespace Log = Platform::Log;

namespace {

// A later start may well read what this one could not. The notice asks the player to start the game again at once, so
// only time tells that nobody can read the save any more. The player must not wait for ever.
bool IsUnreadableForLong(bool isUnreadable) {
    constexpr auto key = "SaveUnreadableSince";
    constexpr int64_t patience = 5 * 60'000;
    const int64_t now = Clock::DeviceMs();
    const auto since = Platform::ParseNumber<int64_t>(Platform::Preferences::GetText(key));
    const bool isLong = isUnreadable && since && now - *since >= patience;
    if (!isUnreadable || isLong)
        Platform::Preferences::Delete(key);
    else if (!since || *since > now)
        Platform::Preferences::SetText(key, std::to_string(now));
    Platform::Preferences::Flush();
    return isLong;
}

}

StorageManager::StorageManager() : document(std::make_unique<StorageDocument>()) {}
StorageManager::~StorageManager() = default;

template <>
StorageCommon& StorageManager::GetStorage<StorageCommon>() {
    return *Instance().document->common;
}
template <>
StorageHome& StorageManager::GetStorage<StorageHome>() {
    return *Instance().document->home;
}
template <>
StorageGame& StorageManager::GetStorage<StorageGame>() {
    return *Instance().document->game;
}
template <>
StorageOrder& StorageManager::GetStorage<StorageOrder>() {
    return *Instance().document->order;
}
template <>
Decoration::StorageDecoration& StorageManager::GetStorage<Decoration::StorageDecoration>() {
    return *Instance().document->decoration;
}

void StorageManager::Init(const std::string& folder) {
    if (inited) return;
    if (!RijndaelManager().HasKey())
        return Log::Error("[storage] this build has no key for the save; nothing is read or written");
    inited = true;
    file = std::make_unique<SaveFile>(folder);
    ReadFromLocal();
    Platform::App::LastWrites().Add({this, &StorageManager::Release});
}

StorageCommon& SavedCommon() {
    return StorageManager::GetStorage<StorageCommon>();
}
StorageHome& SavedHome() {
    return StorageManager::GetStorage<StorageHome>();
}
StorageGame& SavedGame() {
    return StorageManager::GetStorage<StorageGame>();
}
StorageOrder& SavedOrders() {
    return StorageManager::GetStorage<StorageOrder>();
}
Decoration::StorageDecoration& SavedDecoration() {
    return StorageManager::GetStorage<Decoration::StorageDecoration>();
}

// A disk that fails now and then gets some more chances, since what is not written now is lost.
void StorageManager::Release() {
    if (!inited) return;
    for (int i = 0; i < SaveFile::Attempts; ++i) {
        if (i > 0) Platform::GiveDiskTime();
        SaveToLocal();
        lastSaveFailed = !file->Wait();
        if (!lastSaveFailed || problem == Problem::Unreadable) break;
    }
    inited = false;
}

void StorageManager::Reload() {
    if (inited || !file) return;
    inited = true;
    Clear();
    ReadFromLocal();
}

void StorageManager::Clear() {
    StorageBase::Clear(*document);
    document->ForgetLater();
    // After a deletion nobody is logged in, and the versions say nothing about the next player's copy.
    if (server && !server->HasLogin()) remoteVersionAck = remoteVersionSyn = 0;
    storageChanges.syncForce = storageChanges.syncForceRemote = true;  // as the common root's members ask
}

void StorageManager::ClearAll() {
    Platform::Preferences::DeleteAll();
    Clear();
    OnServerProfileConflict({.json = ToJson(), .force = true}, nullptr);
}

std::string StorageManager::ToJson() const {
    std::string json;
    document->AppendTo(json);
    return json;
}

bool StorageManager::FromJson(std::string_view json) {
    constexpr auto source = "the server's copy";
    if (!StorageDocument().FromJson(json, source) || !document->FromJson(json, source)) return false;
    onRebuild.Raise();
    return true;
}

bool StorageManager::RunOnce(const std::function<void()>& action) {
    if (Platform::Preferences::Has(runOnceKey)) return false;
    action();
    Platform::Preferences::SetText(runOnceKey, "True");
    Platform::Preferences::Flush();
    return true;
}

void StorageManager::ReadFromLocal() {
    remoteVersionAck = remoteVersionSyn = 0;
    unconfirmed.clear();
    uint64_t version = 0;
    SaveFile::Found found = file->Read([&](const SaveFile::State& state) {
        if (!document->FromJson(state.document, "the save")) {
            Clear();
            return false;
        }
        version = state.localVersion;
        remoteVersionAck = state.remoteVersionAck;
        remoteVersionSyn = state.remoteVersionSyn;
        unconfirmed = state.unconfirmed;
        return true;
    });
    // Without any version the server's copy, if there is one, is offered at the next login and never overwritten.
    storageChanges = {.localVersion = version};
    lastSavedVersion = version;
    profileOwner = document->common->playerId;
    const bool isUnreadable = found == SaveFile::Found::Unreadable, isLost = IsUnreadableForLong(isUnreadable);
    if (isLost) file->GiveUpUnreadable();
    LostSave::Instance().isNews = isLost || found == SaveFile::Found::Damaged;
    problem = isUnreadable && !isLost ? Problem::Unreadable : Problem::None;
    if (found == SaveFile::Found::Save)
        onRebuild.Raise();
    else
        Log::Info("No local storage data can read! ");
}

void StorageManager::SaveToLocal(std::string* copy, std::function<void(bool)> onWritten) {
    if (!inited) return;
    uint64_t version = LocalVersion();
    document->common->updatedAt = Clock::DeviceMs();
    if (copy) unconfirmed += UploadNote(version, document->common->updatedAt);

    SaveFile::State state{file->TakeBuffer(), version, remoteVersionAck, remoteVersionSyn, unconfirmed};
    document->AppendTo(state.document);
    storageChanges.localVersion = version;  // The stamp is no change.
    if (copy) *copy = state.document;
    file->Write(std::move(state), [self = Platform::Ref(this), onWritten](bool isOnDisk) {
        if (!self) return;
        if (self->problem != Problem::Unreadable) self->problem = isOnDisk ? Problem::None : Problem::Unwritable;
        if (onWritten) onWritten(isOnDisk);
    });
    lastSavedVersion = version;
}

bool StorageManager::SaveAndWait() {
    SaveToLocal();
    return inited && file->Wait();
}

void StorageManager::OnFrame() {
    if (!inited || !uploadEnable) return;
    double seconds = Clock::UnscaledFrameTime();
    localTickTime += seconds;
    // After a failure the next attempt comes within a second, and later ones less and less often.
    const int failures = file->FailuresInARow();
    const double interval = failures > 0 ? std::min<double>(failures, localInterval) : localInterval;
    if (storageChanges.syncForce || (localTickTime > interval && IsDirty())) {
        storageChanges.syncForce = false;
        localTickTime = 0;
        SaveToLocal();
    }
    StepUpload(seconds);

    refreshTick += seconds;
    // The outside services must hear of another player before the next purchase.
    const uint64_t player = document->common->playerId;
    if (refreshTick <= refreshInterval && player == refreshedPlayer) return;
    refreshedPlayer = player;
    refreshTick = 0;
    if (refreshInterval < 64) refreshInterval *= 2;
    UpdateStorageCommon();
}

// Whoever leaves may go on at another device in a minute, which must find all that has been played here. Who leaves
// during a video is not noticed.
void StorageManager::OnPause(bool paused) {
    if (!paused) return;
    if (uploadEnable) UploadProfile();
    if (IsDirty()) SaveToLocal();
}

void StorageManager::UpdateStorageCommon() {
    StorageCommon& common = *document->common;
    const Platform::DeviceFacts& device = Platform::DeviceFacts::Get();
    auto fill = [](auto& field, const std::string& value) {
        if (field.empty()) field = value;
    };
    common.platform = DeviceHelper::GetPlatform();
    fill(common.deviceType, device.type);
    fill(common.deviceModel, device.model);
    fill(common.deviceMemory, std::to_string(device.memoryMb));

    if (AttributionService* attribution = AttributionService::Find()) {
        fill(common.adjustId, attribution->GetTrackeeID());
        fill(common.inviteCode, attribution->GetInviteCode());
        fill(common.idfa, attribution->GetIdfa());
        if (common.playerId != 0u) attribution->SetSessionParameter("playerId", std::to_string(common.playerId));
        if (!common.firebaseInstanceId.empty()) attribution->SetPushToken(common.firebaseInstanceId);
        const AttributionService::Source source = attribution->GetSource();
        StorageMarketing& marketing = *common.marketing;
        fill(marketing.tracker, source.tracker);
        fill(marketing.network, source.network);
        fill(marketing.campaign, source.campaign);
        fill(marketing.adGroup, source.adGroup);
        fill(marketing.creative, source.creative);
        fill(marketing.clickLabel, source.clickLabel);
        fill(marketing.fbInstallReferrer, source.fbInstallReferrer);
    }

    std::string oldVersion = common.naviveVersion, newVersion = std::to_string(device.versionCode);
    common.naviveVersion = newVersion;
    if (oldVersion.empty() || oldVersion == newVersion) return;
    EventManager::Trigger(NativeVersionChanged{oldVersion, newVersion});
    Report(Protocol::COMMON_GAME_EVENT_TYPE_NATIVE_VERSION_CHANGED, {oldVersion, newVersion});
}

}

template class Framework::Manager<Sdk::StorageManager>;
