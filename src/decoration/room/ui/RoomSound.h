#pragma once
#include "framework/Game.h"

namespace Game {

// A sound from the entered room's own bundle. The music pauses while it plays.
struct RoomSound {
    static RoomSound Play(int soundId);
    void Stop() const;  // also resumes the music

    int voice = -1;
    double length = -1;  // seconds; negative if the room has no such sound
};

}
