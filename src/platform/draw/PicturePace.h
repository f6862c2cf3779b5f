#pragma once
// Decides how often the window shows a picture. While everything creeps, as when figures only breathe, the game runs
// two or three frames for each picture and sleeps that much longer, so a resting screen costs little. Anything quicker
// brings the full rate back with the next picture, and an input does so at once.
#include <vector>

#include "platform/draw/DrawList.h"

namespace Platform {

class PicturePace {
public:
    int FramesPerPicture() const { return frames; }
    // Compares a picture with the one before it. Call it before the screen draws it and forgets which textures changed.
    void Compare(const DrawList& list);
    void Wake() { frames = 1; }

private:
    // Of the last picture. The textures are only compared, never read.
    std::vector<DrawVertex> vertices;
    std::vector<const Texture*> textures;
    int frames = 1;
};

}
