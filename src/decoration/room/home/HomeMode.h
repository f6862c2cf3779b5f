#pragma once

namespace Game {

// Whether the player's home is the lane or the rooms. The server's A/B test says so for a new player, and the answer
// goes into the save: a late or missing answer, or another device, must not move anybody to the other home.
class HomeMode {
public:
    static bool IsWorld();
    static void Decide();  // at the login; without an answer, the player gets the lane
    static void MoveToRooms();
};

}
