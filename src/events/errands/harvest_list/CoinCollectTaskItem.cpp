#include "events/errands/harvest_list/CoinCollectTaskItem.h"

#include <string>

#include "events/errands/harvest_list/CoinCollectModel.h"
#include "events/kit/model/PaidPrize.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/Prize.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizeText.h"

namespace Game {

void CoinCollectTaskItem::Init(const Config::CoinCollectTaskConfig& config) {
    task = config;
    const ResData prize = WhatArrives(ResData::FromLists(task.RewardId, task.RewardNum)).front();
    Child<Image>("Normal/RewardIcon").SetSprite(UserData::GetResourceIcon(prize.id));
    Child<Text>("Normal/RewardIcon/Num").SetText(AmountText(prize));
    int counted = task.CollectType == CoinCollectModel::AnyCoin ? UserData::Coin : int{task.CollectType};
    for (const char* state : {"Normal", "Complete"}) {
        const Node& face = Child(state);
        face.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(counted));
        face.Child("Text").Require<LocalizeText>()->SetTerm(task.LabelText);
    }
    RefreshView();
}

void CoinCollectTaskItem::RefreshView() {
    const CoinCollectModel& model = CoinCollectModel::Instance();
    bool isDone = model.IsDone(task);
    Child("Normal").SetActive(!isDone);
    Child("Complete").SetActive(isDone);
    ShowProgress(static_cast<float>(model.GetTaskCollectCount(task)));
}

void CoinCollectTaskItem::ShowProgress(float count) {
    Child<Text>("Normal/Slider/Text").SetText(Format("{0:N0}/{1:N0}", static_cast<int>(count), int{task.CollectCount}));
    Child<Slider>("Normal/Slider").SetValue(count / static_cast<float>(task.CollectCount));
}

Routine CoinCollectTaskItem::PerformCompletedTask(int oldValue, const PaidPrize& prize) {
    constexpr float fillSeconds = 0.5f;
    auto from = static_cast<float>(oldValue), to = static_cast<float>(task.CollectCount);
    Child("Normal").SetActive(true);
    Child("Complete").SetActive(false);
    ShowProgress(from);
    co_await Seconds(0.3);
    Tween::Float(from, to, fillSeconds, {this, &CoinCollectTaskItem::ShowProgress});
    co_await Seconds(fillSeconds);
    prize.FlyFrom(Child("Normal/RewardIcon").Position());
    co_await Seconds(0.5);
}

}
