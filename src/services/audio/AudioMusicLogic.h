#pragma once
#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/time/Routine.h"

namespace Game {

// Plays the music of the lane, piece after piece, with a short silence between them: first that of the board, then what
// suits the hour. Whoever plays other music gives the lane its own back with PlayMusic().
class AudioMusicLogic : public Manager<AudioMusicLogic> {
public:
    void PlayMusic(bool isRest = true);  // from the first piece; without `isRest` only if the list is not under way
    void StopMusic();

private:
    Routine PlayList();

    RoutineHandle list;
};

}

extern template class Framework::Manager<Game::AudioMusicLogic>;
