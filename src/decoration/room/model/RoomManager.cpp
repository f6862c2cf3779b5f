#include "decoration/room/model/RoomManager.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "config/NewWorld.h"
#include "config/room/TableConfigManage.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/Presence.h"
#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "game/economy/UserData.h"
#include "home/window/UIHomeMainController.h"
#include "platform/assets/AtlasConfigController.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/PathManager.h"
#include "sdk/asset/RoomResSystem.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "services/abtest/ABTestManager.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

using Config::TableConfigManage;

// The shipped settings list these atlases too, except for a room that is newer than the program.
void UpdateAtlasPathNodeList(int resId) {
    AtlasConfigController& settings = AtlasConfigController::Instance();
    auto add = [&](const std::string& name, const char* hd, const char* sd) {
        if (settings.GetAtlasPath(name)) return;
        AtlasPathNode& node = settings.AtlasPathNodeList.emplace_back();
        node.AtlasName = name;
        node.HdPath = Format(hd, resId, resId) + "/" + name;
        node.SdPath = Format(sd, resId, resId) + "/" + name;
    };
    add(std::to_string(resId), PathManager::ROOM_ATLAS_HD, PathManager::ROOM_ATLAS_SD);
    add(Format("Icon{0}", resId), PathManager::ROOM_ICONATLAS_HD, PathManager::ROOM_ICONATLAS_SD);
}

void CelebrateUnlock() {
    UIHomeMainController::PlayUnLockRoomEffect(/*delay=*/0);
    RoomScreens::Get().UpdateBubble();
    RoomScreens::Get().ShowHideBubbles(true);
    AudioManager::PlaySound(SoundId::RoomRefurnished);
    UIHomeMainController::UpdateRoomBubbles();
    UIManager::Instance().CloseWindow(UINameConst::UIChooseRoom, CloseMode::Destroy);
}

void OnEntryStoryFinished(bool /*played*/) {
    UIHomeMainController::ShowUI(HomeMotion::Animated);
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::EnterRoom);
    SceneHooks::Instance().homeGuideDue.Raise();
}

}

void RoomMapScreens::ShowRoomView(int roomId, Callback<> entered) {
    RoomManager::Instance().EnterRoom(roomId, Unowned([entered](bool isSuccess) {
                                          if (isSuccess) entered();
                                      }));
}

// --- The chapter

void RoomManager::FirstRoomABAdapt() {
    if (SavedHome().isFirstLogin) return;
    EnsureABTestConfigExists();
    SyncABTestToCommonStorage();
    ApplyRoomChapterBasedOnABTest();
}

void RoomManager::EnsureABTestConfigExists() {
    SavedHome().abTestConfig.TryAdd(AbKey, ABTest::ABTestManager::IsOpenFirstRoomAsmr(1) ? "1" : "0");
}

void RoomManager::SyncABTestToCommonStorage() {
    SavedCommon().abtests.TryAdd(AbKey, SavedHome().abTestConfig.Get(AbKey));
}

void RoomManager::ApplyRoomChapterBasedOnABTest() {
    StorageHome& home = SavedHome();
    home.roomChapterId = home.abTestConfig.Get(AbKey) == "1" ? RoomChapterIdB : RoomChapterIdA;
    home.curRoomId = -1;
    UpdateRoomChapterStorage();
}

void RoomManager::UpdateRoomChapterStorage() {
    StorageHome& home = SavedHome();
    if (home.roomChapterId < 1) home.roomChapterId = DefaultChapter;
    curChapterId = home.roomChapterId;
    hasChapter = true;
    if (!CurRoomChapter()) return;
    if (home.curRoomId < 1) {
        SetCurRoomId(GetFirstRoomId());
        SaveUnLockStorageRoom(GetFirstRoomId());
    }
    SaveUnLockStorageRoom(GetActivityRoomId());
}

// The row is looked up each time, because the tables may be loaded again.
const Config::TableRoomChapter* RoomManager::CurRoomChapter() const {
    const Config::TableRoomChapter* chapter = nullptr;
    if (hasChapter)
        for (const Config::TableRoomChapter& row : TableConfigManage::GetRoomChapters())
            if (!chapter || row.id == curChapterId) chapter = &row;
    return chapter;
}

// --- Its rooms

const Config::Ints& RoomManager::RoomIds() const {
    static const Config::Ints none;
    const Config::TableRoomChapter* chapter = CurRoomChapter();
    return chapter ? chapter->roomIds : none;
}

int RoomManager::GetActivityRoomId() const {
    const Config::TableRoomChapter* chapter = CurRoomChapter();
    return chapter && !chapter->activityRoomIds.empty() ? chapter->activityRoomIds.front() : -1;
}

int RoomManager::GetIndexByRoomId(int roomId) const {
    const Config::Ints& ids = RoomIds();
    auto found = std::ranges::find(ids, roomId);
    return found == ids.end() ? -1 : static_cast<int>(found - ids.begin());
}

int RoomManager::GetRoomIdByChapterIndex(int index) const {
    return index >= 0 && index < std::ssize(RoomIds()) ? RoomIds()[index] : -1;
}

int RoomManager::GetCurrRoomIndex() {
    return RoomIds().empty() ? -1 : std::max(0, GetIndexByRoomId(CurRoomId()));
}

bool RoomManager::IsActivityRoom(int roomId) {
    if (roomId < 0) roomId = CurRoomId();
    const Config::TableRoomChapter* chapter = CurRoomChapter();
    return chapter && std::ranges::count(chapter->activityRoomIds, roomId) > 0;
}

bool RoomManager::IsDetailRoom(int roomId) {
    if (roomId < 0) roomId = CurRoomId();
    return currentInRoom && roomId == GetRoomId() ? currentInRoom->IsDetailRoom()
                                                  : TableConfigManage::IsDetailRoom(roomId);
}

int RoomManager::GetNextRoomChapter(int roomId) const {
    int index = GetIndexByRoomId(roomId);
    if (index < 0) return -1;
    while (++index < std::ssize(RoomIds()))
        if (const auto* row = TableConfigManage::GetTableRoom(RoomIds()[index]); row && !row->isComingSoon)
            return row->id;
    return -1;
}

int RoomManager::LastNodeId() const {
    const Config::Ints& ids = RoomIds();
    auto last = std::find_if(ids.rbegin(), ids.rend(), [](int id) { return id != ComingSoonRoomId; });
    return last == ids.rend() ? -1 : *last;
}

bool RoomManager::IsFinishLastNode() const {
    return LastNodeId() != -1 && IsFinish(LastNodeId());
}

int RoomManager::GetLastUnLockRoomId() const {
    const Config::Ints& ids = RoomIds();
    auto last = std::find_if(ids.rbegin(), ids.rend(), [this](int id) { return IsUnLock(id); });
    return last == ids.rend() ? GetRoomId() : *last;
}

int RoomManager::GetLastRoomId() {
    int current = CurRoomId(), last = GetLastUnLockRoomId();
    return last > 0 ? last : current;
}

// --- The current room

int RoomManager::GetRoomId() const {
    return currentInRoom ? currentInRoom->Id() : -1;
}

int RoomManager::GetStorageRoomId() {
    if (SavedHome().curRoomId < 1) UpdateRoomChapterStorage();
    return SavedHome().curRoomId;
}

int RoomManager::CurRoomId() {
    return currentInRoom ? GetRoomId() : GetStorageRoomId();
}

void RoomManager::SetCurRoomId(int roomId) {
    SavedHome().curRoomId = roomId;
}

// --- Entering and leaving

Room* RoomManager::GetRoom(int roomId) {
    if (!TableConfigManage::GetTableRoom(roomId)) return nullptr;
    std::unique_ptr<Room>& room = rooms[roomId];
    if (!room) room = std::make_unique<Room>(roomId, TableConfigManage::GetRoomResId(roomId));
    return room.get();
}

bool RoomManager::CanEnter(int roomId) {
    Room* room = GetRoom(roomId);
    if (!room) {
        Log::Error("_roomId:{0} GetRoomError is null ", roomId);
        return false;
    }
    UpdateAtlasPathNodeList(room->ResId());
    return room == currentInRoom || room->CanBuild();
}

void RoomManager::EnterRoom(int roomId, EnterCall enterCall, Room::Furniture furniture) {
    if (!CanEnter(roomId)) return enterCall(false);
    if (Config::isNewWorld()) SaveUnLockStorageRoom(roomId);  // the place that led here is the only key
    if (!IsActivityRoom(roomId)) SetCurRoomId(roomId);
    DecoManager::Instance().TransToRoom();
    if (roomId == GetRoomId()) {
        IsRoomReady = true;
        return enterCall(true);
    }

    GameBIManager::Instance().SendDecoEvent_enter_room(roomId);
    ExitRoom();
    IsRoomReady = false;
    currentInRoom = GetRoom(roomId);
    currentInRoom->InitGraphic(furniture);
    pendingCall = std::move(enterCall);
    entry = After(this, 0, [this] { FinishEntry(true); });
    if (Config::isNewWorld()) TriggerStory(roomId);
}

void RoomManager::FinishEntry(bool isSuccess) {
    entry.Cancel();
    if (isSuccess) IsRoomReady = true;
    std::exchange(pendingCall, {})(isSuccess);
}

void RoomManager::TriggerStory(int roomId) {
    constexpr double delay = 1;  // seconds
    InputLock lock;
    // The way back from the board keeps the input locked for nearly as long, and ends with every lock released.
    if (SceneFsm::Current() != StatusType::Transition) lock = InputLock(Presence::Owner(), "a room's story is coming");
    // A pop-up would open first, and the story on top of it.
    auto tell = [this, roomId, lock, turn = std::make_shared<WindowTurn>()]() mutable {
        lock.Release();
        turn.reset();
        if (IsFinish(roomId) || roomId != GetRoomId()) return;
        if (StorySubSystem::Instance().Trigger(StoryTrigger::EnterRoom, std::to_string(roomId), &OnEntryStoryFinished))
            UIHomeMainController::HideUI(HomeMotion::Animated);
        else
            GuideSubSystem::Instance().Trigger(GuideTriggerPosition::EnterRoom);
    };
    After(Presence::Owner(), delay, tell, ClockKind::Real);
}

void RoomManager::ExitRoom() {
    FinishEntry(false);
    IsShowDetailRoom = false;
    if (Room* room = std::exchange(currentInRoom, nullptr)) room->ClearGraphic();
}

void RoomManager::Release() {
    ExitRoom();
    rooms.clear();
    IsRoomReady = false;
}

void RoomManager::Show() {
    if (currentInRoom) currentInRoom->Show();
}

void RoomManager::Hide() {
    if (currentInRoom) currentInRoom->Hide();
}

// --- The entered room

void RoomManager::PlayCleanRoomAnim(const Config::TableRoomNode* roomNode, Callback<> animEnd) {
    if (currentInRoom) currentInRoom->PlayCleanRoomAnim(roomNode, std::move(animEnd));
}

void RoomManager::PlayEffect() {
    if (currentInRoom) currentInRoom->PlayEffect();
}

void RoomManager::StopEffect() {
    if (currentInRoom) currentInRoom->StopEffect();
}

void RoomManager::GetRoomNode(int64_t id, ItemEntrance entrance) {
    if (currentInRoom) currentInRoom->GetItem(id, entrance);
}

void RoomManager::SetRoomNodeActive(int id, bool active) {
    if (currentInRoom) currentInRoom->SetNodeActive(id, active);
}

void RoomManager::PlayAnim(int nodeId) {
    if (currentInRoom) currentInRoom->PlayAnim(nodeId);
}

void RoomManager::ClearAllGraphic() {
    if (currentInRoom) currentInRoom->ClearAllGraphic();
}

void RoomManager::ShowAllOldItem() {
    if (currentInRoom) currentInRoom->ShowAllOldItem();
}

// --- Unlocking

bool RoomManager::IsUnLock(int roomId) const {
    return SavedHome().unLockRoom.ContainsKey(roomId);
}

void RoomManager::SaveUnLockStorageRoom(int roomId) {
    SavedHome().unLockRoom.TryAdd(roomId, roomId);
}

void RoomManager::UnLockRoom(int roomId) {
    if (roomId < 0) return Log::Error("当前地图完成了 找后续地图 没有后续地图");
    int previous = CurRoomId();
    RoomMapScreens& map = RoomMapScreens::Get();
    bool isRevealedOnMap = !Config::isNewWorld() && map.IsUnlockNewMapItem(roomId);  // the lane has no map of houses
    if (!isRevealedOnMap && RoomResSystem::IsRoomOnDevice(roomId)) {
        if (!CanEnter(roomId)) return RoomResSystem::TipDownLoadError();
        SaveUnLockStorageRoom(roomId);
        map.ShowRoomView(roomId, &CelebrateUnlock);
    } else if (!APIManager::Instance().HasNetwork() || VersionManager::Instance().OfflineMode()) {
        UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupDownLoadFail);
    } else if (Config::isNewWorld()) {
        RoomResSystem::TipDownLoadError();
    } else {
        SaveUnLockStorageRoom(roomId);
        UIHomeMainController::UpdateRoomBubbles();
        map.UnlockOnMap(roomId, previous);
    }
}

int RoomManager::CanUnLockNewRoom(Offer offer) {
    int last = GetLastUnLockRoomId();
    if (!IsFinish(last)) return -1;
    int next = GetNextRoomChapter(last);
    if (next < 1) return -1;
    if (offer == Offer::InWindow) RoomMapScreens::Get().OpenUnlockRoomWindow(next);
    return next;
}

// --- Progress

float RoomManager::Progress::Rate() const {
    if (count == 0) return decNum > 0 ? 1 : 0;
    return static_cast<float>(decNum) / static_cast<float>(count);
}

RoomManager::Progress RoomManager::GetRoomProgress(int roomId) const {
    Progress progress;
    auto saved = SavedHome().roomData.Get(roomId);
    TableConfigManage::Nodes rows = TableConfigManage::GetTableRoomNode(roomId);
    if (!IsUnLock(roomId) || rows.empty() || !saved) return progress;

    const auto children = TableConfigManage::GetChildNodeConfigs(roomId);
    std::vector<int64_t> videoNodes;
    for (const Config::TableRoomNode* row : rows) {
        bool isChild = std::ranges::any_of(children, [&](const auto& pair) { return pair.value == row->id; });
        if (isChild || row->nodeBehaviour > 0) continue;
        if (row->isRvGet)
            videoNodes.push_back(row->id);
        else
            ++progress.count;
    }
    for (const auto& [id, node] : saved->roomNodes)
        if (node && node->status >= static_cast<int>(RoomItem::Status::Received))
            ++(std::ranges::count(videoNodes, id) ? progress.rvNum : progress.decNum);
    return progress;
}

StorageRoom* RoomManager::GetStorageRoom() const {
    return currentInRoom ? SavedHome().roomData.Get(GetRoomId()).get() : nullptr;
}

StorageRoom* RoomManager::GetLastStorageRoom() {
    return currentInRoom ? SavedHome().roomData.Get(GetLastRoomId()).get() : nullptr;
}

int RoomManager::GetCanDecorationNodeNum() {
    return GetLastStorageRoom() ? CountAffordableNodes(GetLastRoomId()) : 0;
}

int RoomManager::CountAffordableNodes(int roomId) const {
    const auto coins = UserData::Instance().GetRes(UserData::Coin);
    if (coins < 1) return 0;
    return static_cast<int>(std::ranges::count_if(
        NodesForSale(roomId), [coins](const Config::TableRoomNode* row) { return row->unLockPrice <= coins; }));
}

// A room that was never entered has no record yet.
std::vector<const Config::TableRoomNode*> RoomManager::NodesForSale(int roomId) const {
    const auto saved = SavedHome().roomData.Get(roomId);
    std::vector<const Config::TableRoomNode*> nodes;
    for (const Config::TableRoomNode* row : TableConfigManage::GetTableRoomNode(roomId)) {
        const auto node = saved ? saved->roomNodes.Get(row->id) : nullptr;
        const bool isOpen =
            saved ? node && node->status == static_cast<int>(RoomItem::Status::UnLock) : bool{row->isOpen};
        // The nodes that open and close the close-up stay open for good, and are not for sale.
        if (isOpen && !row->isRvGet && row->nodeBehaviour <= 0) nodes.push_back(row);
    }
    return nodes;
}

// --- Nodes of the event's room

void RoomManager::AddActivityNodes(int nodeId) {
    SavedHome().activityRoomNodes.TryAdd(nodeId, nodeId);
}

void RoomManager::AddActivityNodes(const std::vector<int>& nodeIds) {
    for (int nodeId : nodeIds) AddActivityNodes(nodeId);
}

bool RoomManager::CanGetActivityNodes(int nodeId) const {
    return SavedHome().activityRoomNodes.ContainsKey(nodeId);
}

int RoomManager::ActivityNodesCount() const {
    return static_cast<int>(SavedHome().activityRoomNodes.Count());
}

}

template class Framework::Singleton<Game::RoomManager>;
