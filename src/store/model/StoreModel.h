#pragma once
// The one place through which the game sells for real money:
//
//   button.SetText(StoreModel::Instance().GetPrice(shopId));
//   StoreModel::Instance().Purchase(shopId, "piggy_bank");
//
// It shows the waiting overlay, tells the player how the purchase ended, and has the row's ProductKind grant the goods,
// exactly once, also when the purchase is finished only after a restart. Windows refresh on EventEnum::OnIAPItemPaid.
// The shop's flash sale, daily counters and pig sale are its bases.
#include <set>
#include <string>

#include "framework/Manager.h"
#include "framework/Presence.h"
#include "platform/core/Math.h"
#include "platform/data/OrderedMap.h"
#include "platform/device/Billing.h"
#include "store/model/DailyShopModel.h"
#include "store/model/FlashSaleModel.h"
#include "store/model/PigSaleModel.h"
#include "store/model/ProductKind.h"
#include "store/model/PurchaseReports.h"

namespace Game {

struct UnfulfilledPaymentPending;

class StoreModel : public Manager<StoreModel>, public FlashSaleModel, public DailyShopModel, public PigSaleModel {
public:
    using TableShop = Config::TableShop;

    // ---- Rows and prices

    static const TableShop* GetShopConfigById(int shopItemId);
    static const std::string& GetProductId(const TableShop& row);
    const StoreProduct* GetProductInfo(int shopItemId) const;
    std::string GetPrice(int shopId) const;  // the store's text, or the table's price in dollars
    // False for a row that is broken or that the store does not sell; the log says why, once. Leave such a row out.
    bool IsOnSale(const TableShop& row);

    // ---- Buying

    void Purchase(int purchaseId, const std::string& src = {}, int packId = 0);
    bool IsPaying() const;
    Vec3 nowItemPos;  // where bought gems start their flight; set it before Purchase
    const std::string& OpenSrc() const { return openSrc; }
    int PackID() const { return packId; }

    // Listeners get the row and the transaction id. Those of a success run before the goods are granted.
    using RewardCallback = Callback<const TableShop&, const std::string&>;
    void AddOnGetIPARewardCallback(RewardCallback callback, eProductType productType = eProductType::Any);
    void AddOnIPARewardFailedCallback(RewardCallback callback, eProductType productType = eProductType::Any);
    CallbackList<const TableShop&> purchaseGranted;  // for events that count purchases

    // ---- Earlier purchases

    void RestorePurchase();
    void CheckVerifyUnfulfilledPayments();  // after each login and on each entry into home
    void RequestUnfulfilledPaymentsAndTryVerify(const std::string& checkProductId);

    void InitImmediately() override;
    void ConnectToStore();  // when the shop table is loaded
    void OnPurchased(bool success, const std::string& productId, const StoreProduct* product,
                     StoreFailureReason reason);

private:
    using Listeners = OrderedMap<int, std::vector<RewardCallback>>;  // by product kind

    void OnPaymentPending(const UnfulfilledPaymentPending& event);
    void OnRestored(const std::vector<std::string>& productIds);
    void SetAwaitedProduct(std::string productId);
    void OnLongWait();
    void GetIPAReward(const TableShop& cfg, const std::string& transID);
    void ForRewards(const TableShop& cfg);
    void InvokeIPARewardCallback(bool success, int productType, const TableShop& cfg, const std::string& transactionID);

    std::string awaitedProduct;  // the player has pressed its button and waits for a word
    int wait = 0;                // its spinner
    std::string openSrc;
    int packId = 0;
    OfPlayer<bool> hasCheckedPayments;
    Listeners onGetIPAReward, onIPARewardFailed;
    PurchaseReports reports;
    std::set<int> rowsLoggedAsLeftOut;
};

}

extern template class Framework::Manager<Game::StoreModel>;
