#pragma once
// Plays the painting steps of a level, one at a time: a dirty picture lies over a clean one, and the player drags a
// tool over it until enough of the dirt is gone. The cleaning window attaches it to its painting area and talks to it
// through the event bus and two callbacks.
#include <optional>

#include "events/minigames/cleaning_game/CleaningTool.h"
#include "events/minigames/cleaning_game/DirtMask.h"
#include "platform/time/Routine.h"

namespace Game {

class InputCreateTexture : public Component {
public:
    // `initFinished` runs when the tool has entered. `progress` gets 1 or more when the step is done; an empty one
    // keeps the last.
    void SetCallBack(Callback<> initFinished, Callback<float> progress);
    void InitPicture(const Config::FlushGameStep& step);
    void InitGame(int stepId);
    void SetFlushGameFinished();

    bool IsWork() const { return phase == Phase::Painting && !isPaused; }
    const DirtMask* Mask() const { return mask ? &*mask : nullptr; }

    void OnCreate() override;
    void OnFrame() override;

private:
    enum class Phase { None, Entering, Painting, Finishing };

    void OnToolEntered();
    void StartGame();
    void SetWorkState() { isPaused = false; }
    void SetWorkStopState();
    void Draw(Vec2 pointer);
    void CheckFinish();
    void OnReturnTool();
    void ShowGuide(bool isShown);
    Routine PlayFinish();

    const Config::FlushGameStep* levelInfo = nullptr;
    Phase phase = Phase::None;
    bool isPaused = false;
    std::optional<DirtMask> mask;
    Ref<CleaningTool> tool;
    Ref<Node> finishEffect;
    int currentFrame = 0;  // counts the frames with the pointer held, over all steps
    double handShowTime = 0;
    Callback<> initFinished;
    Callback<float> progress;
    RoutineHandle finishing;
};

}
