#include "home/popups/UIPopupRVRewardController.h"

#include "common/view/ScaleTweens.h"
#include "platform/widgets/ScrollView.h"
#include "sdk/storage/records/Home.h"
#include "services/player/CoolingTimeManager.h"

namespace Game {
namespace {

constexpr auto LadderContent = "Root/MiddleGroup/Scroll View/Viewport/Content";
constexpr float SliderLength = 400;

void PrepareLadder(UIWindow& window) {
    CommonUtils::TweenOpen(window.Child("Root"));
    Node& content = window.Child(LadderContent);
    for (RewardLadderRow* rowTemplate : content.GetInChildren<RewardLadderRow>())
        rowTemplate->GetNode().SetActive(false);
    Node& slider = content.Child("UISlider");
    slider.SetSize({slider.Size().x, SliderLength});
}

}

int UIPopupRVRewardController::RvRewardId() {
    if (!CoolingTimeManager::IsCooling(CoolingTimeManager::CDType::OtherDay, coolTimeKey)) SavedHome().rvRewardId = 0;
    return SavedHome().rvRewardId;
}

void UIPopupRVRewardController::SetRvRewardId(int position) {
    SavedHome().rvRewardId = position;
    CoolingTimeManager::UpdateCoolTime(CoolingTimeManager::CDType::OtherDay, coolTimeKey);
}

void UIPopupRVRewardController::PrivateAwake() {
    PrepareLadder(*this);
    auto hideTips = [this](Vec2 position) {
        if (position.y <= 0 || position.y >= 1) return;
        for (const Ref<UIPopupRVRewardItem>& row : rewardItems) row->RestUI();
    };
    Child<ScrollView>("Root/MiddleGroup/Scroll View").moved.Add({this, hideTips});
    RvRewardId();
    Node& content = Child(LadderContent);
    content.SetAnchoredPosition({content.AnchoredPosition().x, -50});
    BindClick("Root/ButtonGroup/ButtonWatch", [this] { OnWatchRv(); });
    UpdateUI();
}

void UIPopupGoldenRewardController::PrivateAwake() {
    PrepareLadder(*this);
}

}
