#pragma once
// Plays the story's dialogues, each at most once per save.
//
//   StorySubSystem::Instance().Trigger(StoryTrigger::DecoItemSuccess, "101101", {this, [this](bool) { GoOn(); }});
//
// The callback always runs exactly once: with true when the dialogue has ended, or at once with false if none is due.
#include <functional>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "framework/SubSystem.h"
#include "platform/core/Callback.h"

namespace Config {
struct TableStory;
}

namespace Game {

enum class StoryTrigger : int {
    CgEnd = 1,
    MapRoomUnlock,
    EnterRoom,
    RoomProgress,
    RoomFinish,
    AreaUnlock,
    DecoItemSuccess,
    AfterDecoItem,
    OpenAni,
};

class StorySubSystem : public GlobalSystem<StorySubSystem> {
public:
    // Returns whether a dialogue started. If none did, both callbacks get false; otherwise only the first one runs.
    bool Trigger(StoryTrigger position, std::string_view param, Callback<bool> onStoryFinish = {},
                 Callback<bool> onGuideTriggered = {});
    // Shows the dialogue that begins with `row`, finished or not. Fails while another one is showing.
    bool StartDialog(const Config::TableStory* row, Callback<> onDialogExit = {}, Callback<bool> onGuideTriggered = {});
    // Notes a dialogue when play earns it, until Trigger tells it. TellOwed catches up on those that the player has not
    // seen, because the game ended before or something was in the way. It returns whether one has started.
    void Owe(StoryTrigger position, std::string_view param);
    bool TellOwed(const std::function<bool(const Config::TableStory&)>& mayTell, Callback<bool> onStoryFinish);
    void ExitStory();  // the dialogue windows call this when they end
    bool IsShowing() const { return dialogue->isShowing; }
    void SendBI() const;  // sends the event that the first line of the latest dialogue names

    // Dialogues are known by the id of their first line.
    std::vector<int> StoryFinishedList() const;
    bool IsStoryFinished(int id) const;
    void MarkStoryAsFinished(int id);

private:
    struct Dialogue {
        bool isShowing = false;
        Callback<> onExit;
        Callback<bool> onGuideTriggered;
    };

    const Config::TableStory* currentStoryConfig = nullptr;
    OfPlayer<Dialogue> dialogue;  // Nobody goes on with the story of a player who has left.
};

}

extern template class Framework::Singleton<Game::StorySubSystem>;
