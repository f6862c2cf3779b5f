// Registers the map and the windows around a room's unlock and download.
#include "decoration/room/map/RoomMapItem.h"
#include "decoration/room/map/RoomMapModel.h"
#include "decoration/room/map/UIRoomMapController.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/UIChooseRoomController.h"
#include "decoration/room/windows/UIPopupChangeRoomController.h"
#include "decoration/room/windows/UIPopupDescriptionController.h"
#include "decoration/room/windows/UIPopupDownLoadController.h"
#include "decoration/room/windows/UIPopupRommReturnController.h"
#include "decoration/room/windows/UIUnlockRoomController.h"
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "platform/data/JsonValue.h"
#include "platform/scene/Node.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

UIRoomMapController* OpenedMap() {
    return UIManager::Opened<UIRoomMapController>();
}

class MapForRooms : public RoomMapScreens {
    bool IsUnlockNewMapItem(int roomId) const override { return RoomMapModel::Instance().IsUnlockNewMapItem(roomId); }
    bool IsOldUserLimit(int roomId) const override { return RoomMapModel::Instance().IsOldUserLimit(roomId); }
    void OpenUnlockRoomWindow(int roomId) override { UIUnlockRoomController::OpenUnlockRoomWindow(roomId); }

    void ShowRoomView(int roomId, Callback<> entered) override {
        RoomMapModel::Instance().ShowRoomView(roomId, std::move(entered));
    }

    void UnlockOnMap(int roomId, int finishedRoomId) override {
        // The player may leave the map before the house opens, and come into the room from the board.
        const RoomMapModel& map = RoomMapModel::Instance();
        StorySubSystem& stories = StorySubSystem::Instance();
        stories.Owe(StoryTrigger::MapRoomUnlock, std::to_string(map.GetMapItemId(roomId)));
        if (!map.IsOldUserLimit(roomId)) stories.Owe(StoryTrigger::EnterRoom, std::to_string(roomId));
        UIManager::Open<UIRoomMapController>({.unLockRoomID = roomId, .finishRoomID = finishedRoomId});
    }

    bool HideMapWidgets() override {
        if (OpenedMap()) OpenedMap()->SetAllRoomItemsVisible(false, /*playAnimation=*/false);
        return OpenedMap() != nullptr;
    }

    void PlayCarAnimation() override {
        if (OpenedMap()) OpenedMap()->PlayCarAni();
    }
};

// One is still locked.
ChangeRoomArgs ShowSisterRooms() {
    for (int index : {0, 1}) {
        RoomManager& rooms = RoomManager::Instance();
        rooms.SaveUnLockStorageRoom(rooms.GetRoomIdByChapterIndex(index));
    }
    return {.rooms = {0, 1, 2}};
}

// Returns the state of the house that holds a room, or nothing while the map is closed.
std::string ReadHouseState(int roomId) {
    constexpr const char* names[] = {"none",       "normal", "download",  "waiting", "finished",
                                     "decorating", "coming", "unlocking", "locked"};
    if (OpenedMap())
        for (const RoomMapItem* house : OpenedMap()->GetNode().GetInChildren<RoomMapItem>())
            if (house->Holds(roomId)) return names[static_cast<int>(house->State())];
    return {};
}

}

void AddRoomMap(Feature& feature) {
    constexpr RoomArgs sample{.roomId = 804};
    feature.Provide<MapForRooms>();
    feature.Window<UIRoomMapController>(UINameConst::UIRoomMap);
    feature.Window<UIChooseRoomController>(UINameConst::UIChooseRoom);
    feature.Window<UIPopupChangeRoomController>(UINameConst::UIPopupChangeRoom, ShowSisterRooms);
    feature.Window<UIUnlockRoomController>(UINameConst::UIPopupUnlockRoom, sample);
    feature.Window<UIPopupRommReturnController>(UINameConst::UIPopupRommReturn, sample);
    feature.Window<UIPopupDescriptionController>(UINameConst::UIPopupDescription, sample);
    const RoomDownloadArgs download{.roomId = sample.roomId, .enter = Unowned([] {})};
    feature.Window<UIPopupDownLoadController>(UINameConst::UIPopupDownLoad, download);
    feature.Window<UIPopupDownLoadFinishController>(UINameConst::UIPopupDownLoadFinish, download);
    feature.Window<UIPopupDownLoadFailController>(UINameConst::UIPopupDownLoadFail);
    SceneHooks::Instance().homeEntered.Add(HomeStep::OldUserRoom, [] { RoomMapModel::Instance().WriteOldUserRoom(); });
    feature.ScriptKey("house", ReadHouseState);
}

}
