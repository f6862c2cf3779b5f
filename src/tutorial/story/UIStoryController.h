#pragma once
#include <string>

#include "tutorial/story/StoryWindow.h"

namespace Game {

// The older dialogue window: two figures face each other, and one line at a time is typed out below them.
class UIStoryController : public StoryWindow {
public:
    static bool OpenStory(const Config::TableStory& firstLine);  // returns whether the window opened
    static void ExitStory(Callback<> onExit);                    // calls back first, then closes

    void OnClickNext();
    void OnClickSkip();
    void OnClickContinue();

    void PrivateAwake() override;
    bool OnBack() override;
    void OnCloseWindow(bool destroy) override;

private:
    void OnOpen() override;
    void StartStory(const Config::TableStory& line);
    void ShowDialog(const Config::TableStory& line);
    Routine TypewriterEffect();
    void ShowText(std::string_view text);
    void End();

    std::string fullText;
    RoutineHandle typing;
    int readySides = 0;
};

}
