#pragma once
#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Game {

// The tutorial answers this. While it shows a step, no window opens by itself.
class GuideState : public Replaceable<GuideState> {
public:
    virtual bool IsShowingGuide() const { return false; }
};

// The story answers this. While a dialogue is shown, the pop-ups wait.
class StoryState : public Replaceable<StoryState> {
public:
    virtual bool IsShowingStory() const { return false; }
};

}
