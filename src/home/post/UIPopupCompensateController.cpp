#include "home/post/UIPopupCompensateController.h"

#include <utility>

#include "game/economy/UserData.h"
#include "game/rewards/Prize.h"
#include "home/post/GiftItems.h"
#include "platform/scene/Node.h"

namespace Game {

void UIPopupCompensateController::PrivateAwake() {
    constexpr size_t slotCount = 2;
    BindClick("Root/ButtonClaim", [this] { Claim(); });
    auto entries = GiftItems::Configured("compensate_item");
    entries.resize(slotCount);
    for (size_t i = 0; i < slotCount; ++i) {
        Node& slot = Child(Format("Root/RewardGroup/Reward{0}", i + 1));
        slot.SetActive(entries[i].has_value());
        if (!entries[i]) continue;
        ShowPrize(slot, *entries[i]);
        rewardDatas.push_back(*entries[i]);
    }
}

void UIPopupCompensateController::Claim() {
    UserData::Instance().AddRes(std::exchange(rewardDatas, {}), {});
    CloseNow();
}

}
