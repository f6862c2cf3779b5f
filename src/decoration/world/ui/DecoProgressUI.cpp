#include "decoration/world/ui/DecoProgressUI.h"

#include "common/view/ShieldButtonOnClick.h"
#include "decoration/world/model/DecoManager.h"
#include "game/rewards/Prize.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizeText.h"

namespace Game {

namespace {

constexpr auto CountText = "Slider/DecorationIcon/Text", TotalText = "Slider/Icon/count/Text";

float BarShare(int count, int required) {
    return required < 1 ? 1 : static_cast<float>(count) / static_cast<float>(required);
}

}

void DecoProgressUI::OnCreate() {
    Child<Button>("Slider/Icon").clicked.Add({this, &DecoProgressUI::OnClickReward});
    CommonUtils::SetShieldButUnEnable(&Child("Slider/Icon"));
    Child<Slider>("Slider").SetValue(0);
    SetRewardShow(false);
}

void DecoProgressUI::ShowSlider(const DecoNode& decoNode) {
    const DecoManager& deco = DecoManager::Instance();
    int areaId = deco.GetNodeAreaID(decoNode);
    InitStageReward(areaId);
    if (areaId < 1) return;
    Child("Title").Require<LocalizeText>()->SetTerm(decoNode.Area().Config().areaName);
    int current = deco.GetCurrentRewardFinishedNodeCount(areaId),
        required = deco.GetNextRewardRequiredNodeCount(areaId);
    moving.Kill();
    Child<Slider>("Slider").SetValue(BarShare(current, required));
    if (required > 0) return ShowCounts(current, required);
    auto [owned, total] = deco.GetNodeStageProgress(&decoNode);
    ShowCounts(owned, total);
}

void DecoProgressUI::InitStageReward(int areaId) {
    const DecoTables::TableAreaRewarad* row = DecoManager::Instance().GetNextAreaRewardConfig(areaId);
    ResList rewards = row ? ResData::FromLists(row->rewardId, row->rewardNum) : ResList();
    size_t index = 0;
    for (const char* name : {"BubbleGroup/BubbleItem", "BubbleGroup/BubbleItem1", "BubbleGroup/BubbleItem2"}) {
        Child(name).SetActive(index < rewards.size());
        if (index < rewards.size()) ShowPrize(Child(name), rewards[index++]);
    }
    Child<Button>("Slider/Icon").SetInteractable(!rewards.empty());
    SetRewardShow(false);
}

void DecoProgressUI::ShowCounts(int count, int total) {
    Child<Text>(CountText).SetText(Utils::FormatNumber(count));
    Child<Text>(TotalText).SetText(Utils::FormatNumber(total));
}

void DecoProgressUI::UpdateSlider(const DecoNode& decoNode, Callback<> endCall) {
    constexpr float seconds = 1;
    const DecoManager& deco = DecoManager::Instance();
    int areaId = deco.GetNodeAreaID(decoNode);
    if (areaId < 1) return endCall();
    int finished = deco.GetCurrentRewardFinishedNodeCount(areaId) + 1;
    int required = deco.GetNextRewardRequiredNodeCount(areaId);
    Child<Text>(CountText).SetText(Utils::FormatNumber(finished));
    SetRewardShow(false);
    moving.Kill();
    moving = Tween::Value(Child<Slider>("Slider"), BarShare(finished, required), seconds);
    moving.OnEnd({this, [=, this] {
                      if (required > 0) ShowCounts(finished, required);
                      endCall();
                  }});
}

void DecoProgressUI::OnClickReward() {
    constexpr double seconds = 3;
    SetRewardShow(!isShowReward);
    if (isShowReward) autoClose = After(this, seconds, [this] { SetRewardShow(false); });
}

void DecoProgressUI::SetRewardShow(bool isShow) {
    autoClose.Cancel();
    isShowReward = isShow;
    Child("BubbleGroup").SetActive(isShow);
}

}
