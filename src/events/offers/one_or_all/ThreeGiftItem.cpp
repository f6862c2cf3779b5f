#include "events/offers/one_or_all/ThreeGiftItem.h"

#include "events/kit/packs/OfferButton.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"

namespace Game {

void ThreeGiftItem::Init(OneOrAllDeal& deal, const Config::ThreeGiftConfig& config) {
    const Deal shown = deal.DealOf(config);
    auto& button = Child<OfferButton>("Button");
    button.Show(OfferButton::State::Open, shown.shopId);
    button.clicked = {&deal, [&deal, shown] { deal.Buy(shown); }};

    constexpr int wildCard = 923;
    const ResList& contents = shown.goods;
    auto& row = Child<RewardRow>("Rewards");
    row.Show(contents, {.isForSale = true});
    for (size_t i = 0; i < contents.size(); ++i) {
        if (contents[i].id != wildCard) continue;
        auto& tips = row.Slot(i).Child<Button>("TipsBtn");
        tips.GetNode().SetActive(true);
        tips.clicked.RemoveAll();
        tips.clicked.Add({this, &ThreeGiftItem::ShowWildCardHint});
    }
}

void ThreeGiftItem::ShowWildCardHint() {
    constexpr double seconds = 3;
    Child("ReceiveTips").SetActive(true);
    hidingHint.Cancel();
    hidingHint = After(
        this, seconds, [this] { Child("ReceiveTips").SetActive(false); }, ClockKind::Real);
}

}
