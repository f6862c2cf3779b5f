#include "game/rewards/UIPopupActivityUnCollectRewardController.h"

#include <algorithm>
#include <utility>

#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void UIPopupActivityUnCollectRewardController::PrivateAwake() {
    BindClick("Root/Button", [this] { Collect(); });
}

void UIPopupActivityUnCollectRewardController::OnOpen() {
    debts.push_back(args);
    ResList all;
    for (const UncollectedRewards& debt : debts)
        for (const ResData& reward : debt.grant == Grant::Arrived ? debt.rewards : WhatArrives(debt.rewards))
            all.push_back(reward);
    const bool isOfOne = !args.event.empty() &&
                         std::ranges::all_of(debts, [this](const auto& debt) { return debt.event == args.event; });
    Child<Text>("Root/BgPopupBoand/Text")
        .SetText(!isOfOne            ? Localized("UI_uncollected_text")
                 : args.isOfLastTime ? Localized("UI_uncollected_last", args.event)
                                     : Localized("UI_uncollected_named", args.event));
    Child<RewardRow>("Root/Scroll View/Content").Show(all, {.info = PrizeInfo::Source, .isForSale = true});
    CentreFewPrizes();
}

// A list that does not fill its room stands in the middle of it.
void UIPopupActivityUnCollectRewardController::CentreFewPrizes() {
    auto& grid = Child<GridLayout>("Root/Scroll View/Content");
    LayoutGroup::Rules rules = grid.GetRules();
    const int columns = std::max(rules.columns, 1);
    const int count = static_cast<int>(Child<RewardRow>("Root/Scroll View/Content").Slots().size());
    const int lines = (count + columns - 1) / columns;
    const float height = static_cast<float>(lines) * (rules.cellSize.y + rules.spacing.y) - rules.spacing.y;
    rules.padding.top =
        std::max(rules.padding.bottom, static_cast<int>(Child("Root/Scroll View").Size().y - height) / 2);
    grid.SetRules(rules);
}

bool UIPopupActivityUnCollectRewardController::OnBack() {
    Collect();
    return true;
}

// The prizes fly from where they are listed.
void UIPopupActivityUnCollectRewardController::Collect() {
    if (debts.empty()) return;
    const std::vector<UncollectedRewards> told = std::exchange(debts, {});
    for (const UncollectedRewards& debt : told) {
        if (debt.grant == Grant::Now) UserData::Instance().AddRes(debt.rewards, debt.reason);
        debt.collected();
    }
    FlyObjectManager::Instance().FlyObject(Child<RewardRow>("Root/Scroll View/Content").Slots(), nullptr);
    AnimCloseWindow({&CommonRewardManager::Instance(), [told] {
                         for (const UncollectedRewards& debt : told) debt.landed();
                     }});
}

}
