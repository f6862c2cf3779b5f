#pragma once
// What the open orders ask for at this moment. The simple player looks at it before it merges, produces or sells.
#include <map>

#include "debug/player/Belongings.h"

namespace Game {

class Wishes {
public:
    Wishes();

    bool CanSpare(int itemId, int count) const;  // the orders still find enough of the item without so many
    bool LeadsToOne(int itemId) const;           // the item is asked for, or can be merged into one that is
    bool IsShortOf(int itemId) const;            // it leads to one, and the player has too little of its line
    bool IsUrgent(int itemId) const;             // the same, for an order that an event makes important

private:
    struct Line {
        int topLevel = 0;
        int missingPieces = 0;  // counted in items of the first level
        bool isUrgent = false;
    };
    Amounts asked;
    std::map<int, Line> lines;
};

}
