#pragma once
#include "game/merge/model/MergeTypes.h"

namespace Game {

// The size and name of a board. An event that brings a board registers a row: feature.Add(BoardKind{...}).
struct BoardKind {
    MergeBoardEnum id;
    const char* name;  // for analytics
    int width, height;
    const char* note;  // logged when the board is created
    bool scrolls = false;

    // Returns null for an unknown board.
    static const BoardKind* Find(MergeBoardEnum id);
};

}
