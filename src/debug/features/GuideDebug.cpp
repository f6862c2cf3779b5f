// Script keys and options for the tutorial and the story, and how the simple player gets through both.
#include "ads/rules/AdSubSystem.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "config/global/StoryTables.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptHooks.h"
#include "debug/script/ScriptWorld.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "platform/input/Input.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/Lessons.h"
#include "tutorial/UIGuidePortraitController.h"
#include "tutorial/story/StorySubSystem.h"
#include "tutorial/story/UINewStoryController.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// Steps are saved as finished, not played, so that none of them starts the next.
bool FinishTutorial() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.CurrentConfig()) guide.CloseCurrent(GuideLimits::Lift);
    auto& saved = SavedHome().guide->guideFinished;
    for (const Config::TableGuide& row : Config::GlobalConfigManager::GetGuides())
        saved.TryAdd(std::to_string(row.id), std::to_string(row.id));
    return true;
}

void ResetTutorial() {
    GuideSubSystem::Instance().CloseCurrent(GuideLimits::Lift);
    for (const Config::TableGuide& row : Config::GlobalConfigManager::GetGuides()) Lessons::Forget(row.id);
}

bool FinishOpeningStory() {
    StorySubSystem& story = StorySubSystem::Instance();
    for (const char* part : {"1", "2"})
        if (auto* first = Config::GlobalConfigManager::GetTableStory(static_cast<int>(StoryTrigger::OpenAni), part))
            story.MarkStoryAsFinished(first->id);
    UINewStoryController::ExitStory([] { StorySubSystem::Instance().ExitStory(); });
    return !story.IsShowing();
}

void StartStoryById(int id) {
    const Config::TableStory* first = Config::GlobalConfigManager::GetTableStory(id);
    if (!first) return Log::Error("Failed to find story config for id: {0}", id);
    StorySubSystem::Instance().StartDialog(first);
}

// Returns the step whose mask the player sees, or null.
const Config::TableGuide* VisibleGuideStep() {
    auto* window = UIManager::Opened<UIGuidePortraitController>();
    return window && !window->IsAside() && !Input::IsLocked() ? GuideSubSystem::Instance().CurrentConfig() : nullptr;
}

// Place 0 is the current step's target, and 1 is where the hand drags it.
Vec2 LocateGuideTarget(int place) {
    const GuideSubSystem& guide = GuideSubSystem::Instance();
    const Node* target = guide.CurrentTarget();
    if (target && place > 0) {
        auto ends = guide.GetMoveTarget(static_cast<GuideTargetType>(int(guide.CurrentConfig()->targetType)));
        target = place <= std::ssize(ends) ? ends[static_cast<size_t>(place - 1)] : nullptr;
    }
    if (!target) throw ScriptFailure("the tutorial points at nothing");
    return ScriptWorld::Middle(*target);
}

bool FollowTutorial(SimplePlayer& player) {
    const GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.IsShowingGuide()) player.Wait(SimplePlayer::Patience);  // its window may still be opening
    const Config::TableGuide* step = VisibleGuideStep();
    if (!step) return false;
    if (step->blockAll)
        player.hands.press(ScriptWorld::Middle(UIManager::Opened<UIGuidePortraitController>()->GetNode()));
    else if (guide.CurrentTarget() &&
             guide.GetMoveTarget(static_cast<GuideTargetType>(int(step->targetType))).size() == 1)
        player.hands.drag(LocateGuideTarget(0), LocateGuideTarget(1));
    else if (guide.CurrentTarget())
        player.hands.press(LocateGuideTarget(0));
    return true;
}

bool ReadDialogue(SimplePlayer& player) {
    auto* window = UIManager::Opened<UINewStoryController>();
    if (!window || AdSubSystem::Instance().IsPlayingAd()) return false;  // an ad lies above it
    if (SimplePlayer::IsCovered(*window)) return false;                  // so does what a late payment brings
    const Node& button = window->Child("Dialog/BottomGroup/ContinueButton");
    player.hands.press(ScriptWorld::Middle(button.IsActive() ? button : window->GetNode()));
    return true;
}

}

void AddGuideDebug(Feature& feature) {
    feature.Add(BoardShortcut{BoardShortcut::Order::Tutorial, FinishTutorial});
    feature.Add(BoardShortcut{BoardShortcut::Order::Story, FinishOpeningStory});
    feature.Add(TouchTarget{"guide", LocateGuideTarget});
    feature.Add(PlayerDuty{"dialogue taps", ReadDialogue, [] { return StorySubSystem::Instance().IsShowing(); }});
    feature.Add(
        PlayerDuty{"tutorial steps", FollowTutorial, [] { return GuideSubSystem::Instance().IsShowingGuide(); }});
    // A step that greets the player at home prolongs the input lock of the return.
    feature.Add(PlayerShow{
        [] { return SceneFsm::Current() == StatusType::BackHome && GuideSubSystem::Instance().IsShowingGuide(); }});
    feature.Add(StayingWindow{UINameConst::UIGuidePortrait});
    feature.Add(StayingWindow{UINameConst::UINewStory});

    feature.ScriptKey("guide", [] { return VisibleGuideStep() ? int(VisibleGuideStep()->id) : 0; });
    feature.ScriptKey("guide-finished", [](int id) { return GuideSubSystem::Instance().isFinished(id); });
    feature.ScriptKey("story", [] { return StorySubSystem::Instance().IsShowing(); });
    // The events by which the operator sees how far newcomers get, in the order in which they were sent.
    feature.ScriptKey("funnel", [] {
        JsonValue sent(JsonValue::Kind::List);
        for (const auto& entry : SavedHome().biEvents) sent.Add(entry.key);
        return sent;
    });
    feature.Option({.name = "guide-finish", .label = "Finish the tutorial"}, [] { FinishTutorial(); });
    feature.Option({.name = "guide-reset", .label = "Start the tutorial over"}, ResetTutorial);
    feature.Option({.name = "guide-forget", .label = "Forget a tutorial step"}, Lessons::Forget);
    feature.Option({.name = "story", .label = "Play a dialogue (id of its first line)"}, StartStoryById);
}

}
