#include "events/offers/piggy/UIPopupPigBoxController.h"

#include <algorithm>
#include <string>
#include <utility>

#include "events/offers/OfferEvents.h"
#include "events/offers/piggy/PigBankLook.h"
#include "events/offers/piggy/PigBankModel.h"
#include "liveops/groups/AdOfferTables.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "store/model/StoreModel.h"
#include "ui/widgets/Countdown.h"

namespace Game {

void UIPopupPigBoxController::PrivateAwake() {
    PigBankModel::Instance().UpdateActivityState();
    BindHelp(UINameConst::UIPigBoxHelp);
    BindClick("Root/ButtonBuy", [] { PigBankModel::Instance().Purchase(); });
    UpdateView();
    EventEnum::PIGBANK_PURCHASE_REFRESH.Listen({this, &UIPopupPigBoxController::PurchaseRefresh});
    EventEnum::PIGBANK_UI_REFRESH.Listen({this, &UIPopupPigBoxController::UpdateView});
}

// This countdown takes the place of the one that closes a window with its run.
void UIPopupPigBoxController::OnFirstFrame() {
    Child("Root/TimeGroup").Require<Countdown>()->Run({this, [this] { return Owner().PhaseTimeLeft(); }});
    Every(this, "NextRun", 1, 1, [this] {
        if (std::exchange(shownRun, Owner().ActivityId) != Owner().ActivityId) UpdateView();
    });
}

void UIPopupPigBoxController::UpdateView() {
    const PigBankModel& model = PigBankModel::Instance();
    const Ad::PigBank* bank = model.GetAdPigBankTable();
    if (!bank) return;
    shownShopId = bank->ShopId;
    const int collected = model.GetCurCollectValue();
    auto shareOf = [&](int gems) {
        return std::min(static_cast<float>(gems) / static_cast<float>(std::max<int>(bank->Stage_2, 1)), 1.f);
    };

    const float barWidth = Child("Root/Slider/Fill Area").Size().x;
    auto showThreshold = [&](Node& marker, int gems) {
        marker.Child<Text>("Text").SetText(Utils::FormatNumber(gems));
        marker.Child("Finish").SetActive(collected >= gems);
        Vec3 place = marker.LocalPosition();
        place.x = (shareOf(gems) - 0.5f) * barWidth;
        marker.SetLocalPosition(place);
    };
    showThreshold(Child("Root/Slider/RewardItem1"), bank->Stage_1);
    showThreshold(Child("Root/Slider/RewardItem2"), bank->Stage_2);
    Child<Slider>("Root/Slider").SetValue(shareOf(collected));
    Child<Slider>("Root/StrongboxImage/Belly").SetValue(shareOf(collected));
    Child<Text>("Root/BubbleGroup/RewardTextGroup/Text")
        .SetText(PigBankLook::UnlessFull(Utils::FormatNumber(collected)));
    PigBankLook::ShowCurrentPig(Child<Image>("Root/StrongboxImage"), PigBankLook::Picture::Window);
    UpdateBuyButton(collected >= bank->Stage_1);
}

void UIPopupPigBoxController::UpdateBuyButton(bool canBuy) {
    Node& button = Child("Root/ButtonBuy");
    button.Child<Button>("").SetInteractable(canBuy);
    button.Child<Image>("").SetSprite(Assets::FindSprite(canBuy ? "button-green" : "button-grey"));
    button.Child("Text").SetActive(canBuy);
    button.Child("TextGray").SetActive(!canBuy);
    if (!StoreModel::GetShopConfigById(shownShopId)) return;
    for (const char* label : {"Text", "TextGray"})
        button.Child<Text>(label).SetText(StoreModel::Instance().GetPrice(shownShopId));
}

void UIPopupPigBoxController::PurchaseRefresh(int, int shopId) {
    if (!PigBankModel::Instance().IsRunning()) return CloseNow();
    if (shopId == shownShopId) UpdateView();
}

}
