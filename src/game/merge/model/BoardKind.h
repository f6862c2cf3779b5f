#pragma once
#include <cstdint>

#include "game/merge/model/MergeTypes.h"

namespace Game {

// The size, name and look of a board. An event that brings a board registers a row: feature.Add(BoardKind{...}).
struct BoardKind {
    MergeBoardEnum id;
    const char* name;   // for analytics
    int width, height;  // in cells, which share the space of the view's node "Main/Content"
    const char* note;   // logged when the board is created
    bool scrolls = false;

    // A board with a cover colour closes its cells with the crates and webs of the cover view, tinted so.
    uint32_t coverColor = 0;
    const char* coverView = "Prefabs/Merge/Item1Cover";

    float hoeSeconds = 0;      // how long a hit on a mine takes; 0 on boards without mines
    bool hitAlsoTaps = false;  // after a hit, the mine is tapped like any other item

    bool HasMines() const { return hoeSeconds > 0; }

    // Returns null for an unknown board.
    static const BoardKind* Find(MergeBoardEnum id);
};

}
