#include "events/minigames/cleaning_game/FlushGameManager.h"

#include <algorithm>
#include <utility>

#include "decoration/world/ui/UIPopupMaskController.h"
#include "events/kit/model/SheetRows.h"
#include "events/minigames/cleaning_game/UIFlushGameController.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/MiniGames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"

namespace Game {

namespace {

auto& FinishedLevels() {
    return SavedHome().flushGame->finishLevelIds;
}

}

// --- Starting and leaving

void FlushGameManager::InitAsmrGame(int levelId, Callback<> action) {
    UIManager::Close<UIFlushGameController>();
    finishAction = std::move(action);
    BuildLevel(levelId);
    UIManager::Open<UIFlushGameController>();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ASMR_LEVEL_ENTER, std::to_string(levelId));
}

void FlushGameManager::BuildLevel(int levelId) {
    const auto& config = Config::FlushGameConfigManager::Instance();
    curLevelId = levelId;
    isFinished = false;
    clickSteps.clear();
    flushSteps.clear();
    curFlushGameLevel = config.FlushGameLevelList.Find(levelId);
    if (!curFlushGameLevel) return;
    clickSteps = RowsNamed(config.FlushGameClickStepList, curFlushGameLevel->ClickStep);
    flushSteps = RowsNamed(config.FlushGameStepList, curFlushGameLevel->FlushStep);
}

void FlushGameManager::ExitGame(EGameBackToHomeType backToHomeType) {
    OnSaveStorage();
    AudioManager::StopAllSound();
    Callback<> finished = std::exchange(finishAction, {});  // A second exit must not buy the node again.
    if (backToHomeType == EGameBackToHomeType::None) finished();
    UIManager::Close<UIFlushGameController>();
    UIManager::Open<UIPopupMaskController>(
        {.targetScene = MaskArgs::Scene::World, .camera = Camera::Main(), .isPlayCameraAni = false});
}

// --- The level

const Config::FlushGameClickStep* FlushGameManager::GetClickStep(int index) const {
    return index >= 0 && index < GetClickStepCount() ? clickSteps[index] : nullptr;
}

const Config::FlushGameStep* FlushGameManager::GetFlushStep(int index) const {
    return index >= 0 && index < GetFlushStepCount() ? flushSteps[index] : nullptr;
}

const Config::FlushGameStep* FlushGameManager::GetCurLevelInfoTab(int stepId) const {
    auto found = std::ranges::find_if(flushSteps, [&](const auto* step) { return step->Id == stepId; });
    return found == flushSteps.end() ? nullptr : *found;
}

const Config::FlushGameResouse* FlushGameManager::GetGameResouseConfig(int id) {
    return Config::FlushGameConfigManager::Instance().FlushGameResouseList.Find(id);
}

// --- The record

void FlushGameManager::OnSaveStorage() {
    if (std::exchange(isFinished, false) && !OnCheckCurLevelIsFinish()) FinishedLevels().Add(curLevelId);
}

bool FlushGameManager::OnCheckCurLevelIsFinish() const {
    return FinishedLevels().Contains(curLevelId);
}

void FlushGameManager::SaveCurrentLevel() {
    if (curFlushGameLevel && !OnCheckCurLevelIsFinish()) FinishedLevels().Add(curLevelId);
}

}
