#pragma once
#include <string>
#include <string_view>

namespace Game {

// The server's text with which an event was played last, kept on this device. So a run has its own sheets again after a
// restart, even if the schedule lists it no more or brings a text that is of no use.
struct RunText {
    std::string run, text;

    static RunText Read(std::string_view event);  // empty if there is none
    // Another text of the same run may change and add rows, but the player's save may name any that this one has.
    bool KeepsRowsOf(const RunText& last) const;
    void Write(std::string_view event) const;  // soon, without waiting for the disk
    static void Forget(std::string_view event);
};

}
