#include "decoration/world/ui/DecoProgressUI.h"

#include "decoration/world/model/DecoManager.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizeText.h"

namespace Game {

void DecoProgressUI::OnCreate() {
    GiftBar::OnCreate();
    Child<Slider>("Slider").SetValue(0);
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
    Child<Slider>("Slider").SetValue(ShareOf(current, required));
    if (required > 0) return ShowCounts(current, required);
    auto [owned, total] = deco.GetNodeStageProgress(&decoNode);
    ShowCounts(owned, total);
}

void DecoProgressUI::InitStageReward(int areaId) {
    const DecoTables::TableAreaRewarad* row = DecoManager::Instance().GetNextAreaRewardConfig(areaId);
    ShowRewards(row ? ResData::FromLists(row->rewardId, row->rewardNum) : ResList());
    SetRewardShow(false);
}

void DecoProgressUI::UpdateSlider(const DecoNode& decoNode, Callback<> endCall) {
    constexpr float seconds = 1;
    const DecoManager& deco = DecoManager::Instance();
    int areaId = deco.GetNodeAreaID(decoNode);
    if (areaId < 1) return endCall();
    int finished = deco.GetCurrentRewardFinishedNodeCount(areaId) + 1;
    int required = deco.GetNextRewardRequiredNodeCount(areaId);
    Child<Text>(FinishedCount).SetText(Utils::FormatNumber(finished));
    SetRewardShow(false);
    moving.Kill();
    moving = Tween::Value(Child<Slider>("Slider"), ShareOf(finished, required), seconds);
    moving.OnEnd({this, [=, this] {
                      if (required > 0) ShowCounts(finished, required);
                      endCall();
                  }});
}

}
