#pragma once
#include <string>

#include "ui/windows/Window.h"

namespace Game {

struct BoardPrompt {
    std::string content;
    Vec3 position;  // in the world
    float scale = 1;
};

// Shows a few words that float over the board and fade by themselves.
class MergeBoardFullController : public Window<BoardPrompt> {
    void OnOpen() override;
    void OpenWindowAudio() override {}
};

}
