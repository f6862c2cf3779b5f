#pragma once

namespace Game {

// What a drop leads to. A rule that has nothing to do with it passes it on to the next.
enum class Drop {
    Pass,
    Home,    // the held item goes back to its cell
    Move,    // it goes to the new cell; what lay there takes the old one
    Done,    // it was used; the cell dropped on is the one to select
    Merged,  // the same, with the joy of a merge
    NoRoom,  // home, with the words that the board is full
    // The player is asked first. Until then the held item stays where it was dropped.
    AskRaise,
    AskCopy,
    AskSplit,
    AskSpeedUp,
};

}
