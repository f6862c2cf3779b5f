#include "events/errands/harvest_list/UICoinCollectMainController.h"

#include <string>

#include "events/errands/harvest_list/CoinCollectModel.h"
#include "events/errands/harvest_list/CoinCollectTaskItem.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/Prize.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"

namespace Game {

void UICoinCollectMainController::PrivateAwake() {
    BindClick("Root/Button", [this] {
        AnimCloseWindow({&Owner<CoinCollectModel>(), &CoinCollectModel::CollectFinalReward});
    });
}

void UICoinCollectMainController::OnOpen() {
    const auto& model = Owner<CoinCollectModel>();
    Child("Root/Button").SetActive(model.CanCollect());
    Child("Root/Host").SetActive(!model.CanCollect());
    const ResData prize = WhatArrives(CoinCollectModel::FinialRewards()).front();
    Child<Image>("Root/Slider/Icon").SetSprite(UserData::GetResourceIcon(prize.id));
    Child<Text>("Root/Slider/Amount").SetText(AmountText(prize));
    Child<Text>("Root/Slider/Text").SetText(Format("{0:N0}/{1:N0}", model.Level(), CoinCollectModel::MaxLevel()));
    auto& basket = Child<Slider>("Root/Slider");
    basket.SetMax(static_cast<float>(CoinCollectModel::MaxLevel()));
    basket.SetValue(static_cast<float>(model.Level()));
    ShowTasks();
}

// What is done comes last.
void UICoinCollectMainController::ShowTasks() {
    Node* pattern = FindObj("Root/Scroll View/Viewport/Content/Task");
    if (!pattern) return;
    Node& list = *pattern->Parent();
    pattern->SetActive(false);
    for (bool areDone : {false, true})
        for (const CoinCollectModel::Task& task : CoinCollectModel::Tasks()) {
            if (Owner<CoinCollectModel>().IsDone(task) != areDone) continue;
            const std::string name = "Task" + std::to_string(task.Id);
            Node* row = list.Find(name);
            if (!row) row = Node::Copy(*pattern, &list);
            row->SetName(name);
            row->SetActive(true);
            row->SetLastSibling();
            row->Require<CoinCollectTaskItem>()->Init(task);
        }
    list.SetAnchoredPosition({});
}

}
