#pragma once
#include "tutorial/story/StoryWindow.h"

namespace Config {
struct TableRoles;
}

namespace Game {

// Shows a dialogue as a list that grows by a line every three seconds, or on a tap. At the end the player may scroll
// back, and leaves with the continue button.
class UINewStoryController : public StoryWindow {
public:
    static bool StartStory(const Config::TableStory& firstLine);  // returns whether the window opened
    static void ExitStory(Callback<> onExit);                     // calls back when the window has gone

    void PrivateAwake() override;
    bool OnBack() override;  // moves on like a tap, so that the key cannot lose the story
    void OnCloseWindow(bool destroy) override;

private:
    void OnOpen() override;
    void StartLine(const Config::TableStory& line);
    void AddLine(const Config::TableStory& line, const Config::TableRoles& role);
    Routine ShowFullPicture(const Config::TableRoles* role);
    Routine AdvanceLater();
    void TryNext();
    void Skip();
    void Continue();
    void End();
    void BeginClosing(Callback<> onExit);
    Routine Disappear();

    float dialogHeight = 0;  // of all lines so far
    bool isClosing = false, hasEnded = false;
    Callback<> onClosed;
};

}
