#pragma once
#include <vector>

#include "config/room/RoomTables.h"
#include "framework/Game.h"
#include "framework/Manager.h"
#include "framework/Replaceable.h"
#include "platform/core/Callback.h"

namespace Game {

// The event that owns a room provides this. Its house is boarded up until the event first runs.
class RoomMapEvent : public Replaceable<RoomMapEvent> {
public:
    virtual bool IsRunning() const { return false; }
};

// Answers questions about the houses of the map and leads into their rooms. It keeps no state of its own.
class RoomMapModel : public Manager<RoomMapModel> {
public:
    using RoomIds = Config::Ints;

    std::vector<const Config::TableRoomMap*> Houses() const;

    // --- The rooms of one house. Without rooms the answer is false or 0.
    bool IsUnlock(const RoomIds& roomIds) const;      // any of them
    bool IsComingSoon(const RoomIds& roomIds) const;  // the first
    bool IsFinish(const RoomIds& roomIds) const;      // all
    float GetProgress(const RoomIds& roomIds) const;
    bool IsResReady(const RoomIds& roomIds) const;
    bool IsCurrentRoom(const RoomIds& roomIds) const;
    bool IsWaitingForEvent(const RoomIds& roomIds) const;

    // --- The house of one room
    int GetMapItemId(int roomId) const;             // 0 without one
    bool IsUnlockNewMapItem(int nextRoomID) const;  // true for the first room of a house

    // A player who was decorating before the rooms had stories hears none in that house.
    bool IsOldUserLimit(int roomId) const;
    void WriteOldUserRoom();

    // Enters the room and closes the map. It calls back only if the room has changed.
    void ShowRoomView(int roomId, Callback<> callBack = {});
    void TriggerStory(int roomId);

private:
    const Config::TableRoomMap* HouseOf(int roomId) const;
};

}
