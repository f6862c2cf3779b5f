#pragma once
// A level on the track of the main window: what is free on its left, what is golden on its right.
#include "events/passes/BattlePassModel.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Game {

class BattlePassItem : public Component {
public:
    // The list lends the row to one level after another.
    void InitData(BattlePassModel& owner, const TableBattlePassReward& shown);

    enum class Motion { Still, Reached };
    void UpdateUI(Motion motion = Motion::Still);

    void OnCopied(const CopyMap&) override { season = nullptr; }

private:
    void Bind();
    void ShowPrizes(PassSide side);
    void Claim(PassSide side);
    void ShowTips(PassSide side);
    void HideTips();
    Node& Side(PassSide side) const { return Child(side == PassSide::Normal ? "Free" : "Vip"); }

    Ref<BattlePassModel> season;
    const TableBattlePassReward* level = nullptr;
    TimerHandle tip;
};

}
