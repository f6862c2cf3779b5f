#include "events/offers/one_or_all/UIPopupThreeGiftController.h"

#include "events/offers/OfferEvents.h"
#include "events/offers/one_or_all/OneOrAllDeal.h"
#include "events/offers/one_or_all/ThreeGiftItem.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "store/model/StoreModel.h"

namespace Game {

void UIPopupThreeGiftController::PrivateAwake() {
    EventEnum::THREE_GIFT_PURCHASE_SUCCESS.Listen({this, [this] { AnimCloseWindow(); }});
    BindClick("Root/Button", [this] {
        auto& deal = Owner<OneOrAllDeal>();
        if (level) deal.Buy(deal.DealOf(*level));
    });
    // Another run may bring other packs while the window is open.
    Every(this, "CheckDeal", 1, 1, [this] {
        if (level != Owner<OneOrAllDeal>().ThreeGiftLevelConfigList()) OnOpen();
    });
}

// The album may end before the deal does, and take packs with cards off the shelf.
int64_t UIPopupThreeGiftController::TimeLeft() const {
    const auto& deal = Owner<OneOrAllDeal>();
    return deal.HasPacks() || deal.Storage().isPurchase ? EventWindow::TimeLeft() : 0;
}

void UIPopupThreeGiftController::OnOpen() {
    auto& deal = Owner<OneOrAllDeal>();
    level = deal.ThreeGiftLevelConfigList();
    if (!level) return AnimCloseWindow();
    const auto packs = deal.PacksOf(*level);
    for (size_t i = 0; i < Config::ThreeGiftSheets::MostPacks; ++i) {
        const auto* pack = i < packs.size() ? packs[i] : nullptr;
        Node& slot = Child(Format("Root/Gift{0}", i + 1));
        slot.SetActive(pack != nullptr);
        if (pack) slot.Require<ThreeGiftItem>()->Init(deal, *pack);
    }
    Child<Text>("Root/Button/Text").SetText(StoreModel::Instance().GetPrice(level->shopId));
    Child<Text>("Root/Button/TagGroup/Text1").SetText(deal.Edition().discountText(level->discount));
}

}
