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

void UIPopupSummerWatermelonGiftController::OnOpen() {
    MelonEvent& model = Owner<MelonEvent>();
    const MelonPackageConfig* package = model.GetCurrentPackage();
    if (!package) return;
    const MelonPackStep step = model.Sheets().StepsOf(*package).front();
    Child<RewardRow>("Root/Rewards").Show(step.rewards, {.info = PrizeInfo::Source, .alwaysCounts = true});
    Child<Text>("Root/TagGroup/Text").SetText(ValueText(*package));
    Child<PriceButton>("Root/BuyButton").SetText(StoreModel::Instance().GetPrice(step.shopId));
    BindClick("Root/BuyButton", [&model] { model.GiftBagSendOneGetReward(0); });
}

void UIPopupSummerWatermelonGiftController::OnFirstFrame() {
    Owner<MelonEvent>().packsChanged.Add({this, [this] { AnimCloseWindow(); }});
}

void UIPopupSummerWatermelonOneAndOneController::OnFirstFrame() {
    Owner<MelonEvent>().packsChanged.Add({this, &UIPopupSummerWatermelonOneAndOneController::Refresh});
}

// Once both are taken, the window closes.
void UIPopupSummerWatermelonOneAndOneController::Refresh() {
    MelonEvent& model = Owner<MelonEvent>();
    const MelonPackageConfig* package = model.GetCurrentPackage();
    if (!package) return AnimCloseWindow();
    auto steps = model.Sheets().StepsOf(*package);
    Child<Text>("Root/TagGroup/Text1").SetText(ValueText(*package));
    for (size_t i = 0; i < steps.size(); ++i) {
        Node* gift = FindObj(Format("Root/Gift{0}", i + 1));
        if (!gift) break;
        int index = static_cast<int>(i);
        gift->Child<RewardRow>("Rewards").Show(steps[i].rewards, {.info = PrizeInfo::Source});
        auto& button = gift->Child<OfferButton>("Buy");
        button.Show(OfferButton::StateOfStep(index, model.GetCurIndex()),
                    steps[i].shopId > 0 ? steps[i].shopId : OfferButton::Free);
        button.clicked = {this, [&model, index] { model.GiftBagSendOneGetReward(index); }};
    }
}

}
