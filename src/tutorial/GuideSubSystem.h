#pragma once
// Runs the tutorial, whose steps are the rows of the guide table. A view registers the node that a step may point at,
// and reports the moment at which the step may start:
//
//   GuideSubSystem& guide = GuideSubSystem::Instance();
//   guide.RegisterTarget(CandyPlay, &button, {.topLayers = {&button}});
//   guide.Trigger(CandyPlay);
//
// Both calls are harmless when no step matches. A press of the button ends the step of an event. One that wants more
// than a press points at a node inside the button, and the view reports with FinishCurrent that it is done. So do the
// views of the core game.
// A strong step dims the screen around its target; a weak step only shows a hand on the board. Events teach one at a
// time: while one is fresh, the steps of the others wait for a later report. So does any step while the player holds an
// item, which it would take out of their hand; the boards look again when it is let go.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "framework/SubSystem.h"
#include "platform/core/Callback.h"
#include "platform/scene/Node.h"
#include "platform/time/Routine.h"
#include "tutorial/GuideTypes.h"

namespace Config {
struct TableGuide;
}

namespace Game {

struct GuideTargetOptions {
    std::vector<Node*> moveTo = {};     // the hand drags from the target to these
    std::string param = {};             // tells several targets of one type apart; see Trigger's `targetParam`
    bool isReplace = true;              // false keeps an earlier registration under the same param
    std::vector<Node*> topLayers = {};  // are drawn, and can be touched, above the mask
};

enum class GuideFinish { Played, Skipped };
enum class GuideLimits { Keep, Lift };  // whether CanBackHome and CanProduct become true again

class GuideSubSystem : public GlobalSystem<GuideSubSystem> {
public:
    using Row = Config::TableGuide;
    static constexpr std::string_view TARGET_DEFAULT_KEY = "Empty";

    // --- Starting steps

    // Starts the first unfinished step of the position whose triggerParam is `param`. The step looks its target up
    // under `targetParam`. Returns whether a step now runs for this report.
    bool Trigger(GuideTriggerPosition position, std::string_view param = {}, std::string_view targetParam = {});
    bool Trigger(const Row* row, std::string_view targetParam = {});  // starts the row without any check
    bool TriggerCurrent();                                            // shows the current step anew
    const Row* findMatchConfig(GuideTriggerPosition position, std::string_view param = {}) const;

    // --- Finishing steps

    // Reports that the player acted on a target. The current step finishes if it waits for just that.
    void FinishCurrent(GuideTargetType target, std::string_view finishParam = {},
                       GuideFinish how = GuideFinish::Played);
    // Finishes the current step whatever its target is, then lets the boards look for the next one.
    void FinishCurrent(GuideFinish how);
    void ForceFinished(int id);  // finishes a step as if it had been played
    void OnItemLetGo();          // lets the boards look for a step that has waited for this
    // These save a step as finished without playing it.
    void SaveStorage(GuideTriggerPosition position, std::string_view param = {});
    void SaveCurrentStorage();

    // --- Dropping steps, which can then start again

    void CloseCurrent(GuideLimits limits = GuideLimits::Keep);
    void CloseWeakGuide();
    // Drops the current step if it points into this window, greets whoever opens it, or teaches its board. This happens
    // whenever a window closes, so a press that closes it must finish the step first.
    void CloseStepsOf(std::string_view window);
    void HideCurrent() {}  // the boards call this when a drag begins; the step stays on screen
    void CleanGuide();     // forgets all targets, and the finished steps that are not saved

    // --- What is finished

    bool isFinished(int id) const;
    // Of the steps that can start now, so it is true without any. The window of an event board has only its own steps.
    bool isFinished(GuideTriggerPosition position, std::string_view param = {}) const;
    bool HasLearned(GuideTriggerPosition position) const;                           // the same whatever window is open
    std::vector<std::string> GetActionParams(GuideTriggerPosition position) const;  // finishParam of unfinished steps
    std::vector<std::string> GetTargetParams(GuideTriggerPosition position) const;  // their triggerParam
    std::map<int, int>& CacheGuideFinished() { return cacheGuideFinished; }         // the steps finished in this run

    // --- The current step

    const Row* CurrentConfig() const { return currentConfig; }
    bool IsShowingGuide() const;  // pop-ups, the camera and side bars hold back while this is true
    bool IsShowingWeakGuide() const;
    bool IsTargetTypeGuide(GuideTargetType type) const;
    bool IsTargetParams(std::string_view param) const;
    bool IsActionParams(std::string_view param) const;
    std::string GetActionParams() const;
    int GetIntActionParams() const;  // -1 if it is not a number
    bool CanBackHome() const { return canBackHome; }
    bool CanProduct() const { return canProduct; }
    bool AutoChoose() const;
    bool ShieldDecoClose() const;
    // The cells of the merge that is being taught on the current board; -1 without such a step.
    int MergeStartIndex() const { return MergeIndexes().first; }
    int MergeEndIndex() const { return MergeIndexes().second; }
    void SetMergeIndexes(int start, int end);  // overrides the current row's cells for this run

    // --- Targets. A destroyed node reads as null.

    void RegisterTarget(GuideTargetType type, Node* target, const GuideTargetOptions& options = {});
    void ClearTarget(GuideTargetType type);  // its top layers stay
    Node* GetTarget(const Row& row, std::string_view param = {}) const;
    Node* CurrentTarget() const;
    std::vector<Node*> GetMoveTarget(GuideTargetType type) const;
    std::vector<Node*> GetTopLayers(GuideTargetType type, std::string_view param = {}) const;

    bool IsTriggerGuide = true;  // while false, no report starts a step
    bool InGuideChain = false;   // keeps IsShowingGuide true between two steps, such as across a change of screens
    // Raised at the end of FinishCurrent(GuideFinish), and by OnItemLetGo. The merge screen and event boards run their
    // checks here.
    CallbackList<> checksDue;

private:
    using Nodes = std::vector<Ref<Node>>;
    template <class T>
    using ByParam = std::map<std::string, T, std::less<>>;

    std::vector<const Row*> RowsOf(GuideTriggerPosition position, std::string_view param) const;
    bool IsHeldBack(const Row& row) const;
    bool WaitsItsTurn(const Row& row) const;
    Routine Show(std::string key);
    Routine ShowWeak(std::string key);
    void Leave();
    void LiftLimits() { canBackHome = canProduct = true; }
    std::pair<int, int> MergeIndexes() const;
    void setFinished(const Row* row);
    void IterationSave(const Row* row);

    struct Lesson {
        int number = 0;
        int64_t shownAt = 0;  // the start of its latest step
    };

    const Row* currentConfig = nullptr;
    OfPlayer<Lesson> latestLesson;
    std::string currentKey;
    Ref<const Node> greeted;  // the window in front when the player met the first of the steps that follow each other
    std::map<int, int> cacheGuideFinished;
    std::map<int, std::pair<int, int>> mergeIndexes;  // by step
    std::map<GuideTargetType, ByParam<Ref<Node>>> targets;
    std::map<GuideTargetType, Nodes> moveTargets;
    std::map<GuideTargetType, ByParam<Nodes>> topLayers;
    RoutineHandle showTask;
    bool isLockGuide = false, canBackHome = true, canProduct = true;
    bool waitsForHand = false;
};

}

extern template class Framework::Singleton<Game::GuideSubSystem>;
