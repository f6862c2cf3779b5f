#pragma once
#include "framework/Game.h"
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"
#include "platform/time/Task.h"

namespace Game {

class SequenceLock;

// What follows the last node of a room: its box opens, the room plays its show, a story is told, and the next room is
// offered. The first step grants the contents and marks the box; everything after it only shows.
class RoomRewardBoxLogic {
public:
    // Ends, after `animEnd`, when the whole flow has. Without a box that is at once. A negative id is the current room.
    static Routine RoomDecorationBoxLogic(Callback<> animEnd = {}, int roomId = -1);
    static bool ValidateRoomState(int roomId);  // whether the box is due; after that it offers the next room
    static bool IsStepDone(int roomId);         // whether the room, or its area on the lane, has something to celebrate
    static bool IsBoxTaken(int roomId);
    // For a finished room that the player is not in. The game may have ended before its box opened.
    static bool IsBoxLeftOver(int roomId);
    static Routine OpenBoxLeftOver(int roomId);

protected:
    // Whose box it is: the room's own, or that of the lane's area to which the room belongs.
    struct Box {
        int roomId;
        int areaId = 0;
        bool IsOfArea() const { return areaId > 0; }
    };
    static bool IsComplete(int roomId);
    static Routine Open(Box box);
    static Routine PlayCompletionAnimations(Box box);

private:
    static void PrepareUIForReward();
    static Routine ShowRewardAnimation();
    static Routine HandleRewardDisplay(ResList rewards, Callback<> collected, SequenceLock* lock);
    static ResList DistributeRewards(Box box);  // returns what it has granted
    static void SendCompletionEvents(int roomId);
    static Task<> TellStory(int roomId);  // ends at once if it has been told
    static Routine HandleRoomUnlock(Box box, SequenceLock* lock);
    static void RestoreUI();
};

// The same for a room behind a door of the lane. Its box is the area's next reward, which may be due before the room is
// finished. A room without such a door, as an event has, keeps its own box.
class RoomRewardBoxLogicPlanB : public RoomRewardBoxLogic {
public:
    static Routine RoomDecorationBoxLogic(Callback<> animEnd = {}, int roomId = -1);
    static bool ValidateRoomState(int roomId) { return IsComplete(roomId); }
};

}
