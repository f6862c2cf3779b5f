#include "events/offers/streak/UIThreeDayStreakDealController.h"

#include <iterator>

#include "events/offers/OfferEvents.h"
#include "events/offers/streak/ContinueRechargeModel.h"
#include "events/offers/streak/ThreeDayStreakDealItem.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Slider.h"

namespace Game {

UIThreeDayStreakDealController* UIThreeDayStreakDealController::Open() {
    return ContinueRechargeModel::Instance().IsOnOffer() ? UIManager::Open<UIThreeDayStreakDealController>() : nullptr;
}

void UIThreeDayStreakDealController::PrivateAwake() {
    EventEnum::CONTINUE_RECHARGE_PURCHASE_REFRESH.Listen({this, &UIThreeDayStreakDealController::OnPackCollected});
}

void UIThreeDayStreakDealController::OnOpen() {
    const auto& packs = ContinueRechargeModel::Instance().GetContinueRechargeResources();
    for (size_t i = 0; i < Config::ContinueRechargeConfigManager::MostPacks; ++i) {
        Node& tray = Child(Format("Root/MiddleGroup/Item{0}", i + 1));
        tray.SetActive(i < packs.size());
        if (i < packs.size()) tray.Require<ThreeDayStreakDealItem>()->Init(*packs[i], static_cast<int>(i));
    }
    Child<Slider>("Root/MiddleGroup/Slider").SetValue(Progress());
}

void UIThreeDayStreakDealController::OnPackCollected() {
    constexpr float seconds = 0.2f;
    Tween::Value(Child<Slider>("Root/MiddleGroup/Slider"), Progress(), seconds);
}

float UIThreeDayStreakDealController::Progress() {
    constexpr float besideTray[] = {0, 0.4f, 0.8f};
    int index = ContinueRechargeModel::Instance().GetCurIndex();
    return index >= 0 && index < std::ssize(besideTray) ? besideTray[index] : 1;
}

}
