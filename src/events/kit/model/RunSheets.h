#pragma once
#include <string>
#include <string_view>

namespace Game {

// The sheets with which the player's last run of an event was played, kept on this device. That run goes on with them
// after a restart or another player, even if the schedule lists it no more, the server's are of no use or the built-in
// ones have lost a part.
struct RunSheets {
    std::string run, text;   // as JSON
    bool isBuiltIn = false;  // the server has sent none

    static RunSheets Read(std::string_view event);  // empty if there is none
    // The sheets that follow in the same run may change and add rows, but the player's save may name any of the last.
    bool KeepsRowsOf(const RunSheets& last) const;
    void Write(std::string_view event) const;  // soon, without waiting for the disk
};

}
