#pragma once
// HTTP during a Lockstep: requests are made in order at the start of the next frame and answered in that frame. A body
// that is taken in pieces needs more frames.

namespace Platform {

// A server that wants to be late answers at once and names the milliseconds in this header.
// Headers are sent in the order of their names, so this one arrives even before a broken Content-Length.
inline constexpr const char* LateByHeader = "Answer-Late-By";

void StepHttpInLockstep();   // for the frame loop
void AbortHttpInLockstep();  // when the game ends: its servers end too

}
