#pragma once
#include <cstdint>

namespace Game {

// What opens by itself, outside the turns of the pop-up queue. Each kind also waits for all that those before it wait
// for. Whoever may not open yet asks again soon.
enum class Unasked : uint8_t {
    Answer,      // to what the player has just done: no window, lesson or dialogue is shown, and no finger is down
    News,        // the player rests from the board
    Invitation,  // and has not seen enough windows since their last merge
};
bool MayOpen(Unasked what);

}
