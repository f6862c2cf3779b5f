#include "events/melon/MelonPackWindows.h"

#include <cmath>

#include "events/kit/packs/OfferButton.h"
#include "game/rewards/RewardRow.h"
#include "game/widgets/PriceButton.h"
#include "platform/core/Format.h"
#include "platform/widgets/Text.h"
#include "store/model/StoreModel.h"

namespace Game {

namespace {

std::string ValueText(const MelonPackageConfig& package) {
    return NumberText(std::round(package.LabelNum * 10'000.0) / 100) + "%";
}

}

void MelonPackWindow::OnOpen() {
    const MelonEvent& model = Owner<MelonEvent>();
    package = model.GetCurrentPackage();
    if (!package) return;
    deal = model.DealOf(*package);
    if (model.GetCurIndex(package->Id) == 1) deal.gifts = model.GetGift();
    ShowPack();
}

void MelonPackWindow::OnFirstFrame() {
    Owner<MelonEvent>().packsChanged.Add({this, [this] { OnPacksChanged(); }});
}

void UIPopupSummerWatermelonGiftController::ShowPack() {
    Child<RewardRow>("Root/Rewards")
        .Show(deal.goods, {.info = PrizeInfo::Source, .alwaysCounts = true, .isForSale = true});
    Child<Text>("Root/TagGroup/Text").SetText(ValueText(*package));
    Child<PriceButton>("Root/BuyButton").SetText(StoreModel::Instance().GetPrice(deal.shopId));
    BindClick("Root/BuyButton", [this] { Owner<MelonEvent>().GiftBagSendOneGetReward(0, deal); });
}

void UIPopupSummerWatermelonOneAndOneController::ShowPack() {
    Child<Text>("Root/TagGroup/Text1").SetText(ValueText(*package));
    const int current = Owner<MelonEvent>().GetCurIndex(package->Id);
    for (int index : {0, 1}) {
        Node& gift = Child(Format("Root/Gift{0}", index + 1));
        gift.Child<RewardRow>("Rewards").Show(index == 0 ? deal.goods : deal.gifts,
                                              {.info = PrizeInfo::Source, .isForSale = true});
        auto& button = gift.Child<OfferButton>("Buy");
        button.Show(OfferButton::StateOfStep(index, current), index == 0 ? deal.shopId : OfferButton::Free);
        button.clicked = {this, [this, index] { Owner<MelonEvent>().GiftBagSendOneGetReward(index, deal); }};
    }
}

// Once the free step has been taken, the window closes, whatever is on sale next.
void UIPopupSummerWatermelonOneAndOneController::OnPacksChanged() {
    if (package && Owner<MelonEvent>().GetCurIndex(package->Id) == 1) return ShowPack();
    AnimCloseWindow();
}

}
