#pragma once
#include <string>
#include <string_view>

namespace Game {

// The text with which the player's last run of an event was played, kept on this device. So that run has its own sheets
// again after a restart or another player, even if the schedule lists it no more, the server's text is of no use or the
// built-in one has lost a part.
struct RunText {
    std::string run, text;
    bool isBuiltIn = false;  // the server has sent none

    static RunText Read(std::string_view event);  // empty if there is none
    // Another text of the same run may change and add rows, but the player's save may name any that this one has.
    bool KeepsRowsOf(const RunText& last) const;
    void Write(std::string_view event) const;  // soon, without waiting for the disk
};

}
