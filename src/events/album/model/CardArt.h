#pragma once
// The pictures and windows of each album. They do not ship: the game fetches them when their album is announced, in the
// size that the screen needs.
#include <map>
#include <string>

#include "decoration/world/downloads/AssetCheckManager.h"
#include "framework/Singleton.h"

namespace Game {

class CardArt : public Singleton<CardArt> {
public:
    // It is asked every second by everything that belongs to the album, so the answer is kept for a moment.
    bool IsResReady(int themeId);
    // Fetches what is missing. `finished` is called once, at once if nothing is missing; after false, ask again.
    // Several requests share their downloads.
    void TryDownloadRes(int themeId, Callback<float, const std::string&> progress, Callback<bool> finished);

private:
    struct Answer {
        bool isReady = false;
        double until = 0;  // real time
    };
    std::map<int, Answer> answers;
};

}
