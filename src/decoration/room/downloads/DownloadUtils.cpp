#include "decoration/room/downloads/DownloadUtils.h"

#include <algorithm>
#include <map>
#include <memory>
#include <vector>

#include "config/room/TableConfigManage.h"
#include "decoration/room/downloads/MapDownloadMgr.h"
#include "decoration/room/view_config/HomeViewConfig.h"
#include "framework/Singleton.h"
#include "platform/time/Timers.h"
#include "sdk/asset/RoomResSystem.h"
#include "sdk/asset/VersionManager.h"

namespace Game {

namespace {

// The download of one room. Its callbacks fall silent when it is cleared, so they never reach a later download.
class RoomDownload : public Object {
public:
    explicit RoomDownload(int roomId) : roomId(roomId) {
        After(this, 0, [this] { VersionManager::Instance().LoadVersionFile({this, &RoomDownload::OnVersionFile}); });
    }

    std::vector<DownloadingListener> listeners;

private:
    void OnVersionFile(bool success);
    void OnProgress(float progress);
    void OnFile(const DownloadInfo& file);
    void End(Callback<> DownloadingListener::*outcome);

    int roomId;
    std::vector<std::string> collected;
    size_t filesLeft = 0;
};

struct RoomDownloads : Singleton<RoomDownloads> {
    std::map<int, std::unique_ptr<RoomDownload>> byRoom;
};

void RoomDownload::OnVersionFile(bool success) {
    if (!success) return End(&DownloadingListener::OnDownloadVersionFileFailed);
    // A file that has arrived counts even if nobody waits for it any more.
    std::vector<DownloadManager::Download> downloads;
    if (auto files = RoomResSystem::GetRoomNeedDownloadRes(roomId, /*checkHash=*/true))
        for (const RoomResSystem::FileInfo& file : *files) {
            downloads.push_back(DownloadManager::Instance().Renew(file.key, file.md5));
            downloads.back()->onComplete.Add({this, &RoomDownload::OnFile});
        }
    filesLeft = downloads.size();
    if (filesLeft == 0) return End(&DownloadingListener::OnDownloadFinished);
    MapDownloadMgr::Instance().AddTask(std::to_string(roomId), std::move(downloads), {this, &RoomDownload::OnProgress});
}

void RoomDownload::OnProgress(float progress) {
    for (const DownloadingListener& listener : std::vector(listeners)) listener.OnDownloading(progress);
}

void RoomDownload::OnFile(const DownloadInfo& file) {
    if (file.result != DownloadResult::Success) return End(&DownloadingListener::OnDownloadResFailed);
    if (file.isOnlyCollected) collected.push_back(file.fileName);
    if (--filesLeft == 0) DownloadManager::PutInPlace(collected);
    HomeViewConfig::Forget(Config::TableConfigManage::GetRoomResId(roomId));
    if (filesLeft == 0) End(&DownloadingListener::OnDownloadFinished);
}

// The download is forgotten first, so that a listener can try again.
void RoomDownload::End(Callback<> DownloadingListener::*outcome) {
    auto self = RoomDownloads::Instance().byRoom.extract(roomId);
    MapDownloadMgr::Instance().RemoveTask(std::to_string(roomId));
    for (const DownloadingListener& listener : listeners) (listener.*outcome)();
}

}

void DownloadUtils::DownloadRes(DownloadingListener listener, int roomId) {
    std::unique_ptr<RoomDownload>& download = RoomDownloads::Instance().byRoom[roomId];
    if (!download) download = std::make_unique<RoomDownload>(roomId);
    if (listener.owner)
        std::erase_if(download->listeners, [&](const auto& known) { return known.owner == listener.owner; });
    download->listeners.push_back(std::move(listener));
}

bool DownloadUtils::HasDownloadTask(int roomId) {
    return RoomDownloads::Instance().byRoom.contains(roomId);
}

bool DownloadUtils::HasListeners(int roomId) {
    const auto& downloads = RoomDownloads::Instance().byRoom;
    auto found = downloads.find(roomId);
    return found != downloads.end() && !found->second->listeners.empty();
}

bool DownloadUtils::IsRoomResReady(int roomId) {
    return RoomResSystem::IsRoomResReady(roomId, /*checkHash=*/true);
}

DownloadUtils::Status DownloadUtils::GetStatus(int roomId) {
    if (IsRoomResReady(roomId)) return Status::Ready;
    return HasDownloadTask(roomId) ? Status::Downloading : Status::Missing;
}

void DownloadUtils::RemoveDownloadListeners(const Object* owner) {
    for (auto& [roomId, download] : RoomDownloads::Instance().byRoom)
        std::erase_if(download->listeners, [&](const auto& known) { return known.owner == owner; });
}

void DownloadUtils::ClearDownloadTask(int roomId) {
    RoomDownloads::Instance().byRoom.erase(roomId);
}

}
