#pragma once
// The made-up neighbours on one leader board. They play as people do, in a few short sittings a day, and keep their
// names and faces. Everything follows from the ids and the time, so nothing is stored.
#include <cstdint>
#include <string>
#include <vector>

namespace Protocol {
class LeaderboardEntry;
}

namespace Local {

struct Rivals {
    int64_t firstId = 0, count = 0;
    int64_t gathered = 0;           // the final score of the middle one
    int64_t entryScore = 0;         // with which the first player joined
    int64_t start = 0, length = 0;  // of the run, in milliseconds
    // Have the first faces in the game's table of heads. Each is on the board once, unless a player has taken the face.
    std::vector<std::string> neighbours;
    std::vector<int> playersHeads;

    // Fills in the id, score and card of the rival with that index, who is the stronger the lower it is.
    void Describe(int64_t index, int64_t now, Protocol::LeaderboardEntry& entry) const;
};

}
