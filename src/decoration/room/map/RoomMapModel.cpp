#include "decoration/room/map/RoomMapModel.h"

#include <algorithm>
#include <string>

#include "config/NewWorld.h"
#include "config/room/TableConfigManage.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/RoomWindowUtils.h"
#include "framework/SceneHooks.h"
#include "home/window/UIHomeMainController.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// The house's id; 0 until it is decided, and -1 for everybody else.
auto& OldUserHouse() {
    return SavedHome().storyData->oldUserRoomID;
}

void OnRoomStoryEnded(bool /*played*/) {
    UIHomeMainController::ShowUI(HomeMotion::Animated);
    SceneHooks::Instance().homeGuideDue.Raise();
}

}

std::vector<const Config::TableRoomMap*> RoomMapModel::Houses() const {
    return Config::TableConfigManage::GetRoomMap(SavedHome().roomChapterId);
}

// --- The rooms of one house

bool RoomMapModel::IsUnlock(const RoomIds& roomIds) const {
    return std::ranges::any_of(roomIds, [](int id) { return RoomManager::Instance().IsUnLock(id); });
}

bool RoomMapModel::IsComingSoon(const RoomIds& roomIds) const {
    const auto* room = roomIds.empty() ? nullptr : Config::TableConfigManage::GetTableRoom(roomIds.front());
    return room && room->isComingSoon;
}

bool RoomMapModel::IsFinish(const RoomIds& roomIds) const {
    return !roomIds.empty() &&
           std::ranges::all_of(roomIds, [](int id) { return RoomManager::Instance().IsFinish(id); });
}

float RoomMapModel::GetProgress(const RoomIds& roomIds) const {
    float sum = 0;
    for (int id : roomIds) sum += RoomManager::Instance().GetRoomDecorationRate(id);
    return roomIds.empty() ? 0 : sum / static_cast<float>(roomIds.size());
}

bool RoomMapModel::IsResReady(const RoomIds& roomIds) const {
    return !roomIds.empty() && std::ranges::all_of(roomIds, &RoomWindowUtils::IsOnDevice);
}

bool RoomMapModel::IsCurrentRoom(const RoomIds& roomIds) const {
    return std::ranges::count(roomIds, RoomManager::Instance().GetLastRoomId()) > 0;
}

bool RoomMapModel::IsWaitingForEvent(const RoomIds& roomIds) const {
    return !roomIds.empty() && RoomManager::Instance().IsActivityRoom(roomIds.front()) &&
           !RoomMapEvent::Get().IsRunning() && GetProgress(roomIds) <= 0;
}

// --- The house of one room

const Config::TableRoomMap* RoomMapModel::HouseOf(int roomId) const {
    for (const Config::TableRoomMap* house : Houses())
        if (std::ranges::count(house->roomIds, roomId) > 0) return house;
    return nullptr;
}

int RoomMapModel::GetMapItemId(int roomId) const {
    const Config::TableRoomMap* house = HouseOf(roomId);
    return house ? house->id : 0;
}

bool RoomMapModel::IsUnlockNewMapItem(int nextRoomID) const {
    const Config::TableRoomMap* house = HouseOf(nextRoomID);
    return house && house->roomIds.front() == nextRoomID;
}

bool RoomMapModel::IsOldUserLimit(int roomId) const {
    int house = OldUserHouse();
    return house > 0 && house == GetMapItemId(roomId);
}

void RoomMapModel::WriteOldUserRoom() {
    if (OldUserHouse() != 0) return;
    int roomId = RoomManager::Instance().GetLastUnLockRoomId();
    OldUserHouse() = RoomManager::Instance().GetRoomDecorationRate(roomId) > 0 ? GetMapItemId(roomId) : -1;
}

// --- Entering

void RoomMapModel::ShowRoomView(int roomId, Callback<> callBack) {
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::RoomMap);
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::ThemeDecorationEnterActivityRoom);
    auto arrive = [this, roomId] {
        UIManager::Instance().CloseWindow(UINameConst::UIRoomMap, CloseMode::Destroy);
        TriggerStory(roomId);
    };
    if (roomId == RoomManager::Instance().GetRoomId()) return arrive();
    RoomWindowUtils::Enter(roomId, {this, arrive}, std::move(callBack));
}

void RoomMapModel::TriggerStory(int roomId) {
    if (Config::isNewWorld()) return;  // on the lane, entering a room tells it
    if (RoomManager::Instance().IsFinish(roomId) || IsOldUserLimit(roomId)) return;
    if (StorySubSystem::Instance().Trigger(StoryTrigger::EnterRoom, std::to_string(roomId), &OnRoomStoryEnded))
        UIHomeMainController::HideUI(HomeMotion::Animated);
}

}
