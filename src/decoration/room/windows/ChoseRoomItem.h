#pragma once
#include <array>

#include "decoration/room/windows/RoomItemData.h"
#include "platform/scene/Component.h"

namespace Game {

// A row of the room list. It shows the look that fits its room and downloads the room on request. The list reuses
// rows, so a new room cancels the download of the one before.
class ChoseRoomItem : public Component {
public:
    ChoseRoomItem() = default;
    ChoseRoomItem(const ChoseRoomItem&) = delete;

    void InitData(int room, int roomToDownload);
    void UpdateUI();
    void CheckDownLoad();
    void OnClickDownLoad();
    void ShowRoomView();

    void OnCreate() override;
    void OnDestroy() override;

private:
    enum class Download { None, Offered, Running };
    void ShowDownload(Download download);
    void OnDownloading(float rate);
    void OnDownloadFailed();
    void OnDownloadFinished();

    int roomId = -1, downLoadRoomId = -1;
    std::array<RoomItemData, 4> itemGroup;  // by RoomGroupType
    RoomGroupType groupType = RoomGroupType::None;
};

}
