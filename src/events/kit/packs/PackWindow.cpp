#include "events/kit/packs/PackWindow.h"

#include <vector>

#include "config/global/ShopTables.h"
#include "events/kit/packs/EventPacks.h"
#include "game/rewards/RewardRow.h"
#include "game/widgets/PriceButton.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "store/model/StoreModel.h"

namespace Game {

void PackWindow::OnOpen() {
    constexpr size_t gifts = 3;
    EventPacks& packs = Owner<EventPacks>();
    const std::vector<Deal> deals = packs.Packs();
    StoreModel& store = StoreModel::Instance();
    for (size_t i = 0; i < gifts; ++i) {
        const Config::TableShop* row = i < deals.size() ? store.GetShopConfigById(deals[i].shopId) : nullptr;
        Node& gift = Child(Format("Root/Gift{0}", i + 1));
        gift.SetActive(row && store.IsOnSale(*row));
        if (!gift.IsActiveSelf()) continue;
        gift.Child<RewardRow>("Items").Show(deals[i].goods, {.isForSale = true});
        gift.Child<PriceButton>("Button").SetText(store.GetPrice(row->id));
        BindClick(
            "Button", [&packs, deal = deals[i]] { packs.Sell(deal); }, &gift);
    }
}

}
