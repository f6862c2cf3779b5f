#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Config {
struct TableRoles;
struct TableStory;
}

namespace Game {

class StorySkeletonItem;

// One side of the two-figure dialogue window. Its character stands in front while speaking, and behind otherwise.
class UIStoryItem : public Component {
public:
    enum class Side { Left, Right };
    // Calls back when the character stands there, which takes a moment if another one has to leave first.
    void SetData(const Config::TableStory* line, Side side, Callback<> onComplete);

private:
    Routine SetFigures(const Config::TableRoles* role, Callback<> onComplete);
    float PlayOnBoth(const char* state);  // returns its length in seconds
    void CreateFigures(const Config::TableRoles& role);
    void Apply(const Config::TableRoles& role);  // shows another character on the same figures
    void Place(const Config::TableRoles& role);

    int roleType = -1, roleId = -1;
    Ref<StorySkeletonItem> normalItem, behindItem;
};

}
