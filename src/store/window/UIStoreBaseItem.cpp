#include "store/window/UIStoreBaseItem.h"

#include "config/global/ShopTables.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "store/window/ShopCounter.h"

namespace Game {

void UIStoreBaseItem::OnCreate() {
    PrivateAwake();
    if (Node* button = BuyButton()) ShopCounter::OnTap(*button, {this, &UIStoreBaseItem::OnClickBuy});
}

void UIStoreBaseItem::Init(const Config::TableShop* row, ShowArea shownIn, const std::string& src, bool) {
    openSrc = src;
    area = shownIn;
    if (!row) return;
    cfg = row;
    Refresh();
}

int UIStoreBaseItem::ID() const {
    return cfg ? int(cfg->id) : 0;
}

void UIStoreBaseItem::OnClickBuy() {
    if (!cfg || area == ShowArea::Flash || area == ShowArea::Energy) return;
    bool isBundle = cfg->productType == int(eProductType::Bundle);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_STORE_BUY, openSrc, "",
                                            isBundle ? "bundle" : "diamond",
                                            {{"type", "iap"}, {"amount", NumberText(float(cfg->price))}});
    StoreModel::Instance().nowItemPos = GetNode().Position();
    StoreModel::Instance().Purchase(ID(), openSrc);
}

}
