#pragma once
#include "ui/windows/Window.h"

namespace Config {
struct TableStory;
}

namespace Game {

struct StoryArgs {
    const Config::TableStory* firstLine = nullptr;
};

// What both dialogue windows have in common: the line that is shown, and the reports about how the dialogue ended.
class StoryWindow : public Window<StoryArgs> {
protected:
    static constexpr const char* NextLineSound = "sxf_ui_common_dialogue";

    const Config::TableStory* NextLine() const;  // null after the last one
    void TakeFirstTap() const;                   // however soon it comes: it buys nothing here
    void ReportStart() const;
    void ReportSkip() const;
    void ReportContinue() const;

    const Config::TableStory* currentStoryConfig = nullptr;  // null once the dialogue is closing
};

}
