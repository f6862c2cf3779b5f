#pragma once

namespace Game {

// Whether the player's home is the lane or the rooms. The server's A/B test says so for a new player, and an answer
// without that test means the rooms. It goes into the save: a late answer, or another device, must not move anybody to
// the other home.
class HomeMode {
public:
    static bool IsWorld();
    static void Decide();  // at the login; without any answer, the player gets the lane
    static void MoveToRooms();
};

}
