#pragma once
// Nesting Dolls is switched off. The schedule still opens and closes it, which decides whether dolls on the board can
// be moved. It has no sheets, saves nothing and shows nothing, and every other answer is fixed.
#include <string>
#include <string_view>
#include <vector>

#include "config/merge/GameConfigManager.h"
#include "events/kit/model/TimedEvent.h"
#include "game/merge/model/MergeTypes.h"

namespace Game {

class MatreshkasModel : public TimedEvent, public OneActivity<MatreshkasModel> {
public:
    MatreshkasModel()
        : TimedEvent({.key = "dolls", .type = "OPS_EVENT_TYPE_MATRESHKAS", .loadSheets = [](std::string_view) {
                          return true;
                      }}) {}

    // --- Nobody ever takes part

    bool CanShowJoin() const { return true; }  // no pop-up asks
    bool IsJoin() const { return false; }
    bool IsTimeEnd() const { return true; }
    std::string GetJoinEndTimeString() const { return ""; }
    void UpdateJoinTime() {}
    void CheckJoinEnd(bool /*isForce*/) {}

    // --- There are no stages

    int GetTotalStage() const { return -1; }
    void FinishCurrentStage() {}
    void InitEvent() {}  // nothing is listened for, so DeathProductItem has no caller
    void InitMergeItem(int /*itemId*/) {}
    void DeathProductItem(const TableMergeItem* producer) {
        constexpr int dollSubType = 1;
        if (producer && producer->subType == dollSubType) FinishCurrentStage();
    }

    // --- Dolls eat nothing and give nothing of their own

    int GenerateEatBuildId() const { return 0; }
    std::vector<int> GetProduceCost() const { return {}; }
    std::vector<int> GetMatreshkasPresetQueue(int /*index*/) const { return {}; }
    std::vector<int> GetAvailableItems(int /*minDifficulty*/, int /*maxDifficulty*/) const { return {}; }
    int RandomAvailableItem(int /*minDifficulty*/, int /*maxDifficulty*/) const { return 0; }

    void RestartRun() override {}

private:
    void BindRecord() override {}
    void SettleOtherRuns(std::string_view /*runId*/) override {}
    void SettleEndedRuns() override {}
};

}
