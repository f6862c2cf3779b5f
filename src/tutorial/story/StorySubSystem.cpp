#include "tutorial/story/StorySubSystem.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/StoryTables.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "services/abtest/ABTestManager.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/story/UINewStoryController.h"
#include "tutorial/story/UIStoryController.h"

namespace Game {

namespace {

const char* NameOf(StoryTrigger position) {
    constexpr const char* names[] = {"CgEnd",      "MapRoomUnlock",   "EnterRoom",     "RoomProgress", "RoomFinish",
                                     "AreaUnlock", "DecoItemSuccess", "AfterDecoItem", "OpenAni"};
    size_t index = static_cast<size_t>(position) - 1;
    return index < std::size(names) ? names[index] : "?";
}

}

bool StorySubSystem::Trigger(StoryTrigger position, std::string_view param, Callback<bool> onStoryFinish,
                             Callback<bool> onGuide) {
    const Config::TableStory* row = Config::GlobalConfigManager::GetTableStory(static_cast<int>(position), param);
    if (!row) Log::Info("Failed to find story config for position: {0}, param: {1}", NameOf(position), param);
    if (row && !IsStoryFinished(row->id) &&
        StartDialog(row, {this, [onStoryFinish] { onStoryFinish(true); }}, onGuide)) {
        MarkStoryAsFinished(row->id);
        return true;
    }
    onStoryFinish(false);
    onGuide(false);
    return false;
}

void StorySubSystem::Owe(StoryTrigger position, std::string_view param) {
    const Config::TableStory* row = Config::GlobalConfigManager::GetTableStory(static_cast<int>(position), param);
    auto& owed = SavedHome().storyData->owedDialog;
    if (row && !IsStoryFinished(row->id) && !owed.Contains(row->id)) owed.Add(row->id);
}

bool StorySubSystem::TellOwed(const std::function<bool(const Config::TableStory&)>& mayTell,
                              Callback<bool> onStoryFinish) {
    for (int id : SavedHome().storyData->owedDialog.Copy()) {
        // One without a row waits: the tables may have lost it only for a while.
        const Config::TableStory* row = Config::GlobalConfigManager::GetTableStory(id);
        if (row && mayTell(*row))
            return Trigger(StoryTrigger(int{row->triggerPosition}), std::string(row->triggerParam),
                           std::move(onStoryFinish));
    }
    return false;
}

bool StorySubSystem::StartDialog(const Config::TableStory* row, Callback<> onExit, Callback<bool> onGuide) {
    if (!row) {
        Log::Error("Cannot start dialog with null config");
        return false;
    }
    if (dialogue->isShowing) {
        Log::Info("Attempting to start a new story while another is showing");
        return false;
    }
    currentStoryConfig = row;
    *dialogue = {.isShowing = true, .onExit = std::move(onExit), .onGuideTriggered = std::move(onGuide)};
    bool usesNewWindow = ABTest::ABTestManager::IsABTestNewRole() || ABTest::ABTestManager::IsABTestNewWorld();
    if (usesNewWindow ? UINewStoryController::StartStory(*row) : UIStoryController::OpenStory(*row)) return true;
    *dialogue = {};
    return false;
}

void StorySubSystem::ExitStory() {
    if (!currentStoryConfig) return Log::Info("Attempting to exit story but no story is active");
    std::exchange(*dialogue, {}).onExit();
}

void StorySubSystem::SendBI() const {
    if (!currentStoryConfig || currentStoryConfig->bi.empty()) return;
    const std::string& name = currentStoryConfig->bi;
    Protocol::GameEventType type{};
    if (!GameBIManager::TryParseGameEventType(name, type))
        return Log::Error("Failed to parse BI event type: {0}", name);
    GameBIManager::Instance().SendGameEvent(type);
}

std::vector<int> StorySubSystem::StoryFinishedList() const {
    const auto& finished = SavedHome().storyData->finishedDialog;
    return {finished.begin(), finished.end()};
}

bool StorySubSystem::IsStoryFinished(int id) const {
    return SavedHome().storyData->finishedDialog.Contains(id);
}

void StorySubSystem::MarkStoryAsFinished(int id) {
    StorageStory& story = *SavedHome().storyData;
    story.owedDialog.Remove(id);
    if (!IsStoryFinished(id)) story.finishedDialog.Add(id);
}

}

template class Framework::Singleton<Game::StorySubSystem>;
