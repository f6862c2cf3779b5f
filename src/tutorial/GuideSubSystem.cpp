#include "tutorial/GuideSubSystem.h"

#include <algorithm>

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "common/text/Texts.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "framework/DebugSwitches.h"
#include "framework/Registry.h"
#include "platform/core/Clock.h"
#include "platform/core/Number.h"
#include "platform/input/Input.h"
#include "platform/time/Timers.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideBoard.h"
#include "tutorial/LessonBoard.h"
#include "tutorial/Lessons.h"
#include "tutorial/UIGuidePortraitController.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

using StringExtension::IsEmptyString;

constexpr int LastLevelForWeakSteps = 2;
constexpr float WeakDelay = 0.5f, DefaultWaitTime = 0.3f;
constexpr double SuspiciousWait = 5;  // seconds without a target
constexpr int64_t LessonRest = 20 * 60'000;

int CurrentStepSet() {
    constexpr int mainSet = 0;
    for (const LessonBoard& board : Registry<LessonBoard>::All())
        if (UIManager::Instance().GetOpenedWindowByPath(board.window)) return board.guideType;
    return mainSet;
}

StorageDictionary<std::string, std::string>& SavedSteps() {
    return SavedHome().guide->guideFinished;
}

const Config::TableGuide* FindStep(int id) {
    return Config::GlobalConfigManager::GetGuides().Find(id);
}

GuideTargetType TargetTypeOf(const Config::TableGuide& row) {
    return static_cast<GuideTargetType>(int(row.targetType));
}

std::string_view TargetKey(std::string_view param) {
    return param.empty() ? GuideSubSystem::TARGET_DEFAULT_KEY : param;
}

void SendStepEvent(const std::string& name) {
    if (IsEmptyString(name)) return;
    Protocol::GameEventType type{};
    if (GameBIManager::TryParseGameEventType(name, type)) GameBIManager::Instance().SendGameEvent(type);
}

void CloseGuideWindow() {
    UIManager::Instance().CloseWindow(UINameConst::UIGuidePortrait);
}

// Returns null if only the board or the home screen shows. Messages that come and go do not count.
const Node* WindowInFront() {
    const Node* front = nullptr;
    for (const UIWindow* window : UIManager::Instance().ShownWindows())
        if (window->LiesOverScreen() && window->uiWindowLayer == UIWindowLayer::Normal &&
            window->WindowName() != UINameConst::UIGuidePortrait)
            front = &window->GetNode();
    return front;
}

std::vector<Node*> LivingNodes(const std::vector<Ref<Node>>& nodes) {
    std::vector<Node*> living;
    for (const Ref<Node>& node : nodes)
        if (node) living.push_back(node.Get());
    return living;
}

}

// --- Matching

std::vector<const Config::TableGuide*> GuideSubSystem::RowsOf(GuideTriggerPosition position,
                                                              std::string_view param) const {
    std::vector<const Row*> rows = Config::GlobalConfigManager::GetGuidesByPosition(static_cast<int>(position));
    if (rows.empty()) return rows;
    int stepSet = CurrentStepSet();
    std::erase_if(rows, [&](const Row* row) {
        return row->guideType != stepSet || (!IsEmptyString(param) && row->triggerParam != param);
    });
    return rows;
}

// A preFinish row waits for the row above it. The first two rows of the table never wait.
bool GuideSubSystem::IsHeldBack(const Row& row) const {
    if (!row.preFinish) return false;
    const Row* above = nullptr;
    int place = 0;
    for (const Row& other : Config::GlobalConfigManager::GetGuides()) {
        if (&other == &row) return place >= 2 && !isFinished(above->id);
        above = &other;
        ++place;
    }
    return false;
}

// A player who has just learned one event is spared the next one's lesson.
bool GuideSubSystem::WaitsItsTurn(const Row& row) const {
    if (row.lesson == 0 || latestLesson->number == 0 || row.lesson == latestLesson->number) return false;
    int64_t rested = Clock::DeviceMs() - latestLesson->shownAt;
    return rested >= 0 && rested < LessonRest;
}

const Config::TableGuide* GuideSubSystem::findMatchConfig(GuideTriggerPosition position, std::string_view param) const {
    for (const Row* row : RowsOf(position, param)) {
        if (!IsEmptyString(row->triggerParam) && row->triggerParam != param) continue;
        if (!isFinished(row->id) && !IsHeldBack(*row)) return row;
    }
    return nullptr;
}

bool GuideSubSystem::isFinished(int id) const {
    if (const DebugSwitches& debug = DebugSwitches::Instance(); debug.isSetSkipGuideOpen) return debug.isSkipGuide;
    if (DebugSwitches::isFBVersion) return true;
    return cacheGuideFinished.contains(id) || SavedSteps().ContainsKey(std::to_string(id));
}

bool GuideSubSystem::isFinished(GuideTriggerPosition position, std::string_view param) const {
    return std::ranges::all_of(RowsOf(position, param), [this](const Row* row) { return isFinished(row->id); });
}

bool GuideSubSystem::HasLearned(GuideTriggerPosition position) const {
    return std::ranges::all_of(Config::GlobalConfigManager::GetGuidesByPosition(static_cast<int>(position)),
                               [this](const Row* row) { return isFinished(row->id); });
}

std::vector<std::string> GuideSubSystem::GetActionParams(GuideTriggerPosition position) const {
    std::vector<std::string> params;
    for (const Row* row : RowsOf(position, {}))
        if (!isFinished(row->id) && !IsEmptyString(row->finishParam)) params.push_back(row->finishParam);
    return params;
}

std::vector<std::string> GuideSubSystem::GetTargetParams(GuideTriggerPosition position) const {
    std::vector<std::string> params;
    for (const Row* row : RowsOf(position, {}))
        if (!isFinished(row->id) && !IsEmptyString(row->triggerParam)) params.push_back(row->triggerParam);
    return params;
}

// --- Starting

bool GuideSubSystem::Trigger(GuideTriggerPosition position, std::string_view param, std::string_view targetParam) {
    if (!IsTriggerGuide) return false;
    if (currentConfig && currentConfig->triggerPosition == static_cast<int>(position) &&
        (param.empty() || IsTargetParams(param)))
        return true;
    const Row* row = findMatchConfig(position, param);
    if (!row || WaitsItsTurn(*row)) return false;
    if (row->isWeak && (currentConfig || GuideBoard::Get().PlayerLevel() > LastLevelForWeakSteps)) return false;
    if (GuideBoard::Get().IsHandFull()) {
        waitsForHand = true;
        return false;
    }
    greeted = WindowInFront();
    return Trigger(row, targetParam);
}

void GuideSubSystem::OnItemLetGo() {
    if (std::exchange(waitsForHand, false)) checksDue.Raise();
}

bool GuideSubSystem::Trigger(const Row* row, std::string_view targetParam) {
    if (!row) return false;
    std::string key(TargetKey(targetParam));
    // The mask of a replaced step must not stay while the new one waits for its target.
    if (currentConfig && currentConfig != row) {
        Leave();
        LiftLimits();
    }
    currentConfig = row;
    currentKey = key;
    if (row->lesson != 0) *latestLesson = {row->lesson, Clock::DeviceMs()};
    Log::Info("Begin GuideId:{0}", int(row->id));
    showTask.Stop();
    showTask = StartShared(row->isWeak ? ShowWeak(key) : Show(key));
    SendStepEvent(row->tiggerBi);
    isLockGuide = row->lockTime > 0;
    return true;
}

bool GuideSubSystem::TriggerCurrent() {
    return Trigger(currentConfig, currentKey);
}

Routine GuideSubSystem::ShowWeak(std::string key) {
    co_await Seconds(WeakDelay);
    if (Node* target = GetTarget(*currentConfig, key)) GuideBoard::Get().ShowHand(*target);
    UIRoot::SetEnableEventSystem(true);
}

// Whoever ends or replaces the step stops this routine, which also releases its input lock.
Routine GuideSubSystem::Show(std::string key) {
    const Row* row = currentConfig;
    double warnAt = Clock::GameTime() + SuspiciousWait;
    for (bool hasWarned = false; row->targetType > 0 && !GetTarget(*row, key);) {
        if (Clock::GameTime() > warnAt && !std::exchange(hasWarned, true))
            Log::Warning("Tutorial step {0} still waits for its target {1}/{2}", int(row->id), int(row->targetType),
                         key);
        co_await EndOfFrame();
    }
    InputLock lock(this, "a tutorial step opens");
    float delay = row->waitTime == 0 ? DefaultWaitTime : float(row->waitTime);
    // A step that is on screen already is refreshed at once, or the delay would swallow the player's tap.
    bool isOnScreen = UIManager::Opened<UIGuidePortraitController>() != nullptr;
    if (!row->isImmedShow && !isOnScreen && delay > 0) co_await Seconds(delay);

    canBackHome = row->canBackHome;
    canProduct = row->canProduct;
    UIManager::Open<UIGuidePortraitController>({.row = row, .targetKey = key});
    if (TargetTypeOf(*row) != GuideTargetType::CloseItemInfo && TargetTypeOf(*row) != GuideTargetType::InfoDes)
        for (const char* path : {"Merge/UIPopupMergeInformation", "Merge/UIPopupMergeInformationExplain"})
            UIManager::Instance().CloseWindow(path, CloseMode::Destroy);
    UIRoot::SetEnableEventSystem(true);
}

// --- Finishing and dropping

// Takes the current step off the screen.
void GuideSubSystem::Leave() {
    showTask.Stop();
    CloseGuideWindow();
    if (IsShowingWeakGuide()) GuideBoard::Get().HideHand();
    currentConfig = nullptr;
}

void GuideSubSystem::FinishCurrent(GuideTargetType target, std::string_view finishParam, GuideFinish how) {
    const Row* row = currentConfig;
    if (!row) return;
    if (isLockGuide) {
        After(this, row->lockTime, [this] { isLockGuide = false; });
        return;
    }
    bool isSkip = how == GuideFinish::Skipped;
    if (target != TargetTypeOf(*row) || !(isSkip || IsEmptyString(row->finishParam) || IsActionParams(finishParam)))
        return;

    SavedHome().isBackGame = false;
    Leave();
    LiftLimits();
    SendStepEvent(row->finishBi);
    setFinished(row);
    if (isSkip) {
        for (const Row* skipped : Lessons::SkippedWith(*row)) {
            SendStepEvent(skipped->finishBi);
            setFinished(skipped);
            if (currentConfig == skipped) CloseCurrent();
        }
        LiftLimits();
    }
    Lessons::KeepLearned();
}

void GuideSubSystem::FinishCurrent(GuideFinish how) {
    if (!currentConfig) return;
    FinishCurrent(TargetTypeOf(*currentConfig), {}, how);
    if (how == GuideFinish::Skipped) {
        // A step that has started in the wake of the skipped one would never get its window, so it is dropped.
        if (showTask.IsRunning()) CloseCurrent();
        UIRoot::SetEnableEventSystem(true);
    }
    checksDue.Raise();
}

void GuideSubSystem::ForceFinished(int id) {
    setFinished(FindStep(id));
    Lessons::KeepLearned();
}

// The listeners, the GuideEnd report and the chained row may each start a step inside this call.
void GuideSubSystem::setFinished(const Row* row) {
    if (!row) return;
    int id = row->id;
    Log::Info("{0} finish guide id = {1}.", "GuideSubSystem", id);
    cacheGuideFinished[id] = id;
    if (row->saveFlag) IterationSave(row);
    EventEnum::GuideFinish.Raise(*row);
    Trigger(GuideTriggerPosition::GuideEnd, std::to_string(id));
    const Row* next = row->nextGuideid >= 1 ? FindStep(row->nextGuideid) : nullptr;
    if (next && (!next->checkEmptyGrid || GuideBoard::Get().HasEmptyCell())) Trigger(next);
}

// Ids that are saved already are not followed again, which also ends cycles.
void GuideSubSystem::IterationSave(const Row* row) {
    if (!row) return;
    std::string key = std::to_string(row->id);
    SavedSteps().TryAdd(key, key);
    for (int id : row->saveGuideIds)
        if (!SavedSteps().ContainsKey(std::to_string(id))) IterationSave(FindStep(id));
}

void GuideSubSystem::SaveStorage(GuideTriggerPosition position, std::string_view param) {
    IterationSave(findMatchConfig(position, param));
}

void GuideSubSystem::SaveCurrentStorage() {
    IterationSave(currentConfig);
}

void GuideSubSystem::CloseCurrent(GuideLimits limits) {
    Leave();
    isLockGuide = false;
    SavedHome().isBackGame = false;
    if (limits == GuideLimits::Lift) LiftLimits();
}

void GuideSubSystem::CloseWeakGuide() {
    if (IsShowingWeakGuide()) CloseCurrent();
}

void GuideSubSystem::CleanGuide() {
    cacheGuideFinished.clear();
    targets.clear();
    moveTargets.clear();
    topLayers.clear();
}

void GuideSubSystem::CloseStepsOf(std::string_view window) {
    const Node* subject = currentConfig && currentConfig->targetType == 0 ? greeted.Get() : CurrentTarget();
    const UIWindow* closed = UIManager::Instance().GetWindowByPath(window);
    const bool isInside = subject && closed && subject->IsDescendantOf(&closed->GetNode());
    const LessonBoard* board = Registry<LessonBoard>::Find(&LessonBoard::window, window);
    const bool isOfBoard = board && currentConfig && currentConfig->guideType == board->guideType;
    if (isInside || isOfBoard) CloseCurrent(GuideLimits::Lift);
}

// --- The current step

bool GuideSubSystem::IsShowingGuide() const {
    return InGuideChain || (currentConfig && !currentConfig->isWeak);
}

bool GuideSubSystem::IsShowingWeakGuide() const {
    return currentConfig && currentConfig->isWeak;
}

bool GuideSubSystem::IsTargetTypeGuide(GuideTargetType type) const {
    return currentConfig && TargetTypeOf(*currentConfig) == type;
}

bool GuideSubSystem::IsTargetParams(std::string_view param) const {
    return currentConfig && currentConfig->triggerParam == param;
}

bool GuideSubSystem::IsActionParams(std::string_view param) const {
    return !IsEmptyString(param) && GetActionParams() == param;
}

std::string GuideSubSystem::GetActionParams() const {
    return currentConfig ? std::string(currentConfig->finishParam) : std::string();
}

int GuideSubSystem::GetIntActionParams() const {
    return ParseNumber<int>(GetActionParams()).value_or(-1);
}

bool GuideSubSystem::AutoChoose() const {
    return IsShowingGuide() && currentConfig && currentConfig->autoChose;
}

bool GuideSubSystem::ShieldDecoClose() const {
    return IsShowingGuide() && currentConfig && currentConfig->shieldDecoClose;
}

std::pair<int, int> GuideSubSystem::MergeIndexes() const {
    if (!currentConfig || currentConfig->guideType != CurrentStepSet()) return {-1, -1};
    auto chosen = mergeIndexes.find(currentConfig->id);
    if (chosen != mergeIndexes.end()) return chosen->second;
    return {currentConfig->mergeStartIndex, currentConfig->mergeEndIndex};
}

void GuideSubSystem::SetMergeIndexes(int start, int end) {
    if (currentConfig) mergeIndexes[currentConfig->id] = {start, end};
}

// --- Targets

void GuideSubSystem::RegisterTarget(GuideTargetType type, Node* target, const GuideTargetOptions& options) {
    std::string key(TargetKey(options.param));
    if (options.isReplace || !targets[type].contains(key)) targets[type][key] = target;
    moveTargets[type].assign(options.moveTo.begin(), options.moveTo.end());
    if (options.isReplace || !topLayers[type].contains(key))
        topLayers[type][key].assign(options.topLayers.begin(), options.topLayers.end());
}

void GuideSubSystem::ClearTarget(GuideTargetType type) {
    targets.erase(type);
    moveTargets.erase(type);
}

Node* GuideSubSystem::GetTarget(const Row& row, std::string_view param) const {
    auto ofType = targets.find(TargetTypeOf(row));
    if (ofType == targets.end()) return nullptr;
    auto found = ofType->second.find(TargetKey(param));
    return found == ofType->second.end() ? nullptr : found->second.Get();
}

Node* GuideSubSystem::CurrentTarget() const {
    return currentConfig ? GetTarget(*currentConfig, currentKey) : nullptr;
}

std::vector<Node*> GuideSubSystem::GetMoveTarget(GuideTargetType type) const {
    auto found = moveTargets.find(type);
    return found == moveTargets.end() ? std::vector<Node*>() : LivingNodes(found->second);
}

std::vector<Node*> GuideSubSystem::GetTopLayers(GuideTargetType type, std::string_view param) const {
    auto ofType = topLayers.find(type);
    if (ofType == topLayers.end()) return {};
    auto found = ofType->second.find(TargetKey(param));
    return found == ofType->second.end() ? std::vector<Node*>() : LivingNodes(found->second);
}

}

template class Framework::Singleton<Game::GuideSubSystem>;
