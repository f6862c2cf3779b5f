#pragma once
// The rows of the two reward ladders. A row looks passed, current or locked, depending on the ladder's position.
#include <string_view>

#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Game {

class RewardLadderRow : public Component {
public:
    enum class RewardType : int { None, Normal, Finish, Lock };
    int getIndex = 0;  // the position that the row stands for; the number at the end of its node's name
    RewardType rewardType = RewardType::None;

    void UpdateProgress(int progress);
    virtual void UpdateRewardType(int /*progress*/) {}
    void UpdateUI();
    void OnCreate() override;

protected:
    RewardLadderRow(std::string_view normalNumber, std::string_view lockNumber)
        : normalNumber(normalNumber), lockNumber(lockNumber) {}

private:
    std::string_view normalNumber, lockNumber;  // node paths
};

class UIPopupRVRewardItem : public RewardLadderRow {
public:
    UIPopupRVRewardItem() : RewardLadderRow("NumGroup/Normal", "NumGroup/Lock") {}
    void UpdateRewardType(int progress) override;
    void ShowUIBoubble();  // shows the tip for two seconds
    void RestUI();         // hides it now

private:
    TimerHandle hideTip;
};

class UIPopupGoldRewardItem : public RewardLadderRow {
public:
    UIPopupGoldRewardItem() : RewardLadderRow("NumGroup/Get", "NumGroup/Normal") {}
};

}
