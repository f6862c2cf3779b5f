#pragma once
// Types out the opening story, line by line, for a new player of the room mode. The room map lies behind it.
#include "platform/time/Routine.h"
#include "ui/windows/Window.h"

namespace Game {

class UIOpeningStoryController : public Window<> {
public:
    void PrivateAwake() override;
    void ClickUIMask() override {}
    bool OnBack() override;  // moves on like a tap, so that the key cannot lose the story

private:
    void OnOpen() override;
    void ShowCurrentLine();
    Routine Type(std::string line);
    void Next();
    void Skip();
    void Complete();

    size_t currentStoryIndex = 0;
    RoutineHandle typewriter;
};

}
