#include "events/offers/streak/UIThreeDayStreakDealBuyAllController.h"

#include <algorithm>

#include "events/kit/packs/OfferButton.h"
#include "events/offers/streak/ContinueRechargeModel.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void UIThreeDayStreakDealBuyAllController::OnOpen() {
    auto& model = ContinueRechargeModel::Instance();
    Deal deal = model.BuyAllDeal();
    deal.round = model.RunOfRecord();
    auto& button = Child<OfferButton>("Root/Button");
    button.Show(OfferButton::State::Open, deal.shopId);
    button.clicked = {this, [&model, deal] { model.Sell(deal); }};
    Child<Text>("Root/MiddleGroup/Item2/TagGroup/Text")
        .SetText(Localized("three_mornings_more", Format("{0}%", int(model.Storage().allBuyDiscout))));

    // What the main tray has no room for lies on a second one.
    constexpr ptrdiff_t normalRewardCountMax = 3;
    const ResList& rewards = deal.goods;
    auto extra = rewards.begin() + std::min(std::ssize(rewards), normalRewardCountMax);
    Child<RewardRow>("Root/MiddleGroup/Item2/Rewards")
        .Show({rewards.begin(), extra}, {.info = PrizeInfo::Source, .isForSale = true});
    Child<RewardRow>("Root/MiddleGroup/Item1/Rewards")
        .Show({extra, rewards.end()}, {.info = PrizeInfo::Source, .isForSale = true});
    Child("Root/MiddleGroup/Item1").SetActive(extra != rewards.end());
}

}
