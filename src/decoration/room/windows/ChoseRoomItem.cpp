#include "decoration/room/windows/ChoseRoomItem.h"

#include "config/room/TableConfigManage.h"
#include "decoration/room/downloads/DownloadUtils.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/RoomWindowUtils.h"
#include "decoration/room/windows/UIChooseRoomController.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

RoomGroupType GroupTypeOf(int roomId) {
    const auto* room = Config::TableConfigManage::GetTableRoom(roomId);
    if (room && room->isComingSoon) return RoomGroupType::ComingSoon;
    if (!RoomManager::Instance().IsUnLock(roomId)) return RoomGroupType::Lock;
    return RoomManager::Instance().IsFinish(roomId) ? RoomGroupType::Finish : RoomGroupType::Normal;
}

}

void ChoseRoomItem::OnCreate() {
    constexpr const char* nameGroup[] = {"NormalGroup", "FinishGroup", "LockGroup", "ComingSoonGroup"};
    for (size_t i = 0; i < itemGroup.size(); ++i)
        itemGroup[i].InitData(Child(nameGroup[i]), static_cast<RoomGroupType>(i));
    Child<Button>("DwonButton").clicked.Add({this, &ChoseRoomItem::OnClickDownLoad});
}

void ChoseRoomItem::OnDestroy() {
    RoomWindowUtils::CancelDownload(this, roomId);
}

void ChoseRoomItem::InitData(int room, int roomToDownload) {
    RoomWindowUtils::CancelDownload(this, roomId);
    roomId = room;
    downLoadRoomId = roomToDownload;
    for (RoomItemData& group : itemGroup) group.InitRoomId(roomId);
    UpdateUI();
    ShowDownload(Download::None);
    bool isWanted = roomId == downLoadRoomId;
    if (isWanted || groupType == RoomGroupType::Normal || groupType == RoomGroupType::Finish) CheckDownLoad();
    // A room that is here already closes the window, which must not happen while the list is being filled.
    if (isWanted)
        After(this, 0, [this] {
            if (roomId == downLoadRoomId && !DownloadUtils::HasDownloadTask(roomId)) OnClickDownLoad();
        });
}

void ChoseRoomItem::UpdateUI() {
    groupType = GroupTypeOf(roomId);
    for (size_t i = 0; i < itemGroup.size(); ++i) {
        itemGroup[i].groupObj->SetActive(static_cast<RoomGroupType>(i) == groupType);
        itemGroup[i].UpdateUI();
    }
}

void ChoseRoomItem::ShowRoomView() {
    if (roomId == RoomManager::Instance().CurRoomId()) return UIManager::Close<UIChooseRoomController>();
    RoomManager::Instance().UnLockRoom(roomId);
    if (UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIRoomMap)) UIManager::Close<UIChooseRoomController>();
}

// --- Downloading

void ChoseRoomItem::ShowDownload(Download download) {
    Child("DwonButton").SetActive(download == Download::Offered);
    Child("DownLoadSlider").SetActive(download == Download::Running);
    for (RoomItemData& group : itemGroup) group.ShowHideDownLoad(download != Download::None);
}

void ChoseRoomItem::CheckDownLoad() {
    ShowDownload(RoomWindowUtils::IsOnDevice(roomId) ? Download::None : Download::Offered);
}

void ChoseRoomItem::OnClickDownLoad() {
    if (RoomWindowUtils::IsOnDevice(roomId)) return OnDownloadFinished();
    if (!RoomWindowUtils::RequireNetwork()) return;
    RoomWindowUtils::CancelDownload(this, roomId);
    DownloadUtils::DownloadRes({.owner = this,
                                .OnDownloadVersionFileFailed = {this, &ChoseRoomItem::OnDownloadFailed},
                                .OnDownloadResFailed = {this, &ChoseRoomItem::OnDownloadFailed},
                                .OnDownloadFinished = {this, &ChoseRoomItem::OnDownloadFinished},
                                .OnDownloading = {this, &ChoseRoomItem::OnDownloading}},
                               roomId);
    ShowDownload(Download::Running);
    OnDownloading(0);
}

void ChoseRoomItem::OnDownloading(float rate) {
    RoomWindowUtils::ShowRate(Child("DownLoadSlider"), rate);
}

void ChoseRoomItem::OnDownloadFailed() {
    RoomWindowUtils::ShowDownloadError();
    ShowDownload(Download::Offered);
}

void ChoseRoomItem::OnDownloadFinished() {
    ShowDownload(Download::None);
    if (roomId == downLoadRoomId) ShowRoomView();
}

}
