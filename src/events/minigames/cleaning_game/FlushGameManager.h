#pragma once
// Starts and leaves the levels of the cleaning game, and knows the steps of the one being played. The game grants
// nothing itself: whoever starts a level gives a callback, which buys the room's node when the level is finished.
#include <vector>

#include "events/minigames/cleaning_game/FlushGameConfigManager.h"
#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Callback.h"

namespace Game {

enum class EGameBackToHomeType { None, NotFinish };  // None stands for a finished or skipped level

class FlushGameManager : public Singleton<FlushGameManager> {
public:
    static constexpr auto ToolAtlas = "FlushGameAtlas", PictureAtlas = "FlushRoomAtlas";

    void InitAsmrGame(int levelId, Callback<> finishAction);
    void ExitGame(EGameBackToHomeType backToHomeType);
    void BuildLevel(int levelId);  // chooses the level and its steps without opening the window

    // The level. All of these return null if there is no such row.
    int CurLevelId() const { return curLevelId; }
    const Config::FlushGameLevel* CurFlushGameLevel() const { return curFlushGameLevel; }
    const std::vector<const Config::FlushGameClickStep*>& GetClickSteps() const { return clickSteps; }
    int GetClickStepCount() const { return static_cast<int>(clickSteps.size()); }
    const Config::FlushGameClickStep* GetClickStep(int index) const;
    int GetFlushStepCount() const { return static_cast<int>(flushSteps.size()); }
    const Config::FlushGameStep* GetFlushStep(int index) const;
    const Config::FlushGameStep* GetCurLevelInfoTab(int stepId) const;
    static const Config::FlushGameResouse* GetGameResouseConfig(int id);

    // The record of finished levels.
    void OnSaveStorage();
    bool OnCheckCurLevelIsFinish() const;
    void SaveCurrentLevel();
    bool isFinished = false;  // leaving the level records it

private:
    int curLevelId = 1;
    const Config::FlushGameLevel* curFlushGameLevel = nullptr;
    Callback<> finishAction;
    std::vector<const Config::FlushGameClickStep*> clickSteps;
    std::vector<const Config::FlushGameStep*> flushSteps;
};

}
