#pragma once
// A registry row for a window that belongs to what the player is doing, such as an event's. UIManager does not open it
// while nobody is in the game. EventSetup adds the row for each of its windows.
//
//   feature.Add(PlayersWindow{std::string(UINameConst::UIPopupPiggyBank)});
#include <string>

namespace Game {

struct PlayersWindow {
    std::string path;
};

}
