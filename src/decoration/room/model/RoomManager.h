#pragma once
#include <map>
#include <memory>
#include <vector>

#include "config/room/RoomTables.h"
#include "decoration/room/model/Room.h"
#include "framework/SubSystem.h"
#include "platform/time/Timers.h"

namespace Game {

// The hub of the room mode. It knows the chapter, which rooms are unlocked and how far each is decorated, and it owns
// the rooms, of which one at a time is entered. Without a chapter, every question is answered with -1, 0 or false.
//
//   RoomManager::Instance().EnterRoom(802, {this, [this](bool entered) { ... }});
class RoomManager : public GlobalSystem<RoomManager> {
public:
    static constexpr const char* AbKey = "FIRST_ROOM_ASMR";
    static constexpr int DefaultChapter = 1001, RoomChapterIdA = 1004, RoomChapterIdB = 1006;
    static constexpr int ComingSoonRoomId = 9000;
    static constexpr int CurrentRoom = -1;  // as an argument

    // --- The chapter
    void FirstRoomABAdapt();  // chooses the chapter of a new player, in the three steps that follow
    void EnsureABTestConfigExists();
    void SyncABTestToCommonStorage();
    void ApplyRoomChapterBasedOnABTest();
    void UpdateRoomChapterStorage();
    int RoomChapter() const { return curChapterId; }
    const Config::TableRoomChapter* CurRoomChapter() const;

    // --- Its rooms
    int GetFirstRoomId() const { return GetRoomIdByChapterIndex(0); }
    int GetActivityRoomId() const;
    int GetIndexByRoomId(int roomId) const;
    int GetRoomIdByChapterIndex(int index) const;
    int GetCurrRoomIndex();  // 0 in a room that is no main room
    bool IsMainRoom(int roomId) const { return GetIndexByRoomId(roomId) >= 0; }
    bool IsActivityRoom(int roomId = CurrentRoom);
    bool IsDetailRoom(int roomId = CurrentRoom);
    int GetNextRoomChapter(int roomId) const;  // the next playable room
    int LastNodeId() const;                    // the last playable room
    bool IsFinishLastNode() const;
    int GetLastUnLockRoomId() const;
    int GetLastRoomId();  // the last unlocked room, else the current one

    // --- The current room
    int GetRoomId() const;  // of the entered room
    int GetStorageRoomId();
    int CurRoomId();  // of the entered room, else the saved one
    void SetCurRoomId(int roomId);

    // --- Entering and leaving
    // The callback gets false if the room cannot be built, and then nothing has changed; also if another entry
    // overtakes this one.
    using EnterCall = Callback<bool /*isSuccess*/>;
    void EnterRoom(int roomId, EnterCall enterCall = {}, Room::Furniture furniture = Room::Furniture::Saved);
    Room* GetRoom(int roomId);  // null if the table has no such room
    Room* CurrentInRoom() const { return currentInRoom; }
    void ExitRoom();
    void Release();
    void Show();
    void Hide();
    bool IsRoomReady = false;
    bool IsShowDetailRoom = false;

    // --- These pass the call to the entered room, if there is one.
    void PlayCleanRoomAnim(const Config::TableRoomNode* roomNode, Callback<> animEnd);
    void PlayEffect();
    void StopEffect();
    void GetRoomNode(int64_t id, ItemEntrance entrance = {});  // shows the node's saved choice
    void SetRoomNodeActive(int id, bool active);
    void PlayAnim(int nodeId);
    void ClearAllGraphic();
    void ShowAllOldItem();

    // --- Unlocking
    bool IsUnLock(int roomId) const;
    void SaveUnLockStorageRoom(int roomId);
    void UnLockRoom(int roomId);  // enters the room, or opens the map where it has to be downloaded or revealed
    enum class Offer { Silently, InWindow };
    int CanUnLockNewRoom(Offer offer = Offer::Silently);  // returns the room that is due, or -1

    // --- Progress
    struct Progress {
        int decNum = 0;  // decorated nodes, except those that cost a video
        int rvNum = 0;   // decorated nodes that cost a video
        int count = 0;   // nodes that the room needs
        float Rate() const;
    };
    Progress GetRoomProgress(int roomId) const;  // all zero for a room that is locked or was never entered
    float GetRoomDecorationRate(int roomId) const { return GetRoomProgress(roomId).Rate(); }
    int GetRoomDecorationCount(int roomId) const { return GetRoomProgress(roomId).count; }
    bool IsFinish(int roomId) const { return GetRoomDecorationRate(roomId) >= 1; }
    StorageRoom* GetStorageRoom() const;  // of the entered room
    StorageRoom* GetLastStorageRoom();
    int GetCanDecorationNodeNum();  // open nodes of the newest room that the player can pay for
    int CountAffordableNodes(int roomId) const;
    std::vector<const Config::TableRoomNode*> NodesForSale(int roomId) const;

    // --- Nodes of the event's room that the player was given as items
    void AddActivityNodes(int nodeId);
    void AddActivityNodes(const std::vector<int>& nodeIds);
    bool CanGetActivityNodes(int nodeId) const;
    int ActivityNodesCount() const;

    void PreviewNode(int nodeId) { previewNode = nodeId; }
    int previewNode = 0;

private:
    const Config::Ints& RoomIds() const;
    bool CanEnter(int roomId);
    void FinishEntry(bool isSuccess);
    void TriggerStory(int roomId);

    int curChapterId = DefaultChapter;
    bool hasChapter = false;
    std::map<int, std::unique_ptr<Room>> rooms;
    Room* currentInRoom = nullptr;
    TimerHandle entry;
    EnterCall pendingCall;
};

}

extern template class Framework::Singleton<Game::RoomManager>;
