#pragma once
#include "events/offers/streak/ContinueRechargeModel.h"
#include "platform/scene/Component.h"

namespace Game {

// The tray of one day pack. Behind its window it is night while the pack is locked, and the sun rises when it unlocks.
// It asks the model for its state every second.
class ThreeDayStreakDealItem : public Component {
public:
    void OnCreate() override;
    void Init(const ContinueRechargeModel::Pack& pack, int packIndex);
    void InitBtnState();

private:
    void ShowState(ResourceState state);
    void ShowLockedTip();

    const ContinueRechargeModel::Pack* row = nullptr;
    int index = -1;
    ResourceState shownState = ResourceState::None;
    bool isUnlocking = false;  // taps and refreshes wait for the sunrise
};

}
