#include "store/model/StoreModel.h"

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "game/economy/ShopAdHooks.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/PayLevelModel.h"
#include "platform/core/Number.h"
#include "platform/data/Preferences.h"
#include "sdk/account/AccountManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/StorageManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/ShopShorthands.h"
#include "store/model/StoreContents.h"
#include "store/purchases/IAPManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/dialogs/UIPopupNoticeController.h"
#include "ui/dialogs/WaitingManager.h"

namespace Game {

using Config::GlobalConfigManager;
using Config::TableShop;

namespace {

constexpr float purchaseOverlaySeconds = 30;
constexpr std::string_view storeUnreachable = "UI_cannot_connect_to_google_play";
constexpr std::string_view noAnswer = "UI_purchase_no_answer", delayed = "UI_purchase_delayed";

IAPManager& Purchases() {
    return IAPManager::Instance();
}

void TellPlayer(std::string_view key) {
    CommonUtils::TellInTurn({.DescString = Localized(key)});
}

std::string_view FailureText(StoreFailureReason reason, bool wasCharged) {
    if (reason == StoreFailureReason::UserCancelled) return "UI_purchase_failed_desc_05";
    if (reason == StoreFailureReason::PaymentDeclined)
        return wasCharged ? "UI_purchase_refused" : "UI_purchase_declined";
    if (wasCharged) return delayed;
    switch (reason) {
        case StoreFailureReason::PurchasingUnavailable:
        case StoreFailureReason::ProductUnavailable: return storeUnreachable;
        case StoreFailureReason::ExistingPurchasePending:
        case StoreFailureReason::DuplicateTransaction: return "UI_purchase_busy";
        default: return noAnswer;
    }
}

bool CanGrant(const TableShop& row) {
    const ProductKind* kind = ProductKind::Of(row);
    return kind && (!kind->canGrant || kind->canGrant(row));
}

// The payment's record names the row. Without a record it is the first row that sells the product.
const TableShop* RowOfPayment(const std::string& productId) {
    auto id = ParseNumber<int>(Purchases().GetUserData(productId));
    const TableShop* row = id ? GlobalConfigManager::GetTableShopByID(*id) : nullptr;
    return row ? row : GlobalConfigManager::GetTableShopByPruchaseId(productId);
}

// Returns null when the row can be sold.
const char* WhyNotOnSale(const TableShop& row) {
    if (row.id < 1 || row.product_id.empty() || !(row.price > 0)) return "it lacks an id, a product or a price";
    if (!CanGrant(row)) return "nobody can hand out its goods";
    if (!Purchases().IsInitialized()) return nullptr;
    const StoreProduct* product = Purchases().FindProduct(row.product_id);
    return product && product->availableToPurchase ? nullptr : "the store does not sell its product";
}

void AddLast(std::vector<StoreModel::RewardCallback>& listeners, StoreModel::RewardCallback callback) {
    if (!callback) return;
    std::erase_if(listeners, [&](const auto& known) { return !known || known == callback; });
    listeners.push_back(std::move(callback));
}

}

void StoreModel::InitImmediately() {
    EventManager::Subscribe<UnfulfilledPaymentPending>({this, &StoreModel::OnPaymentPending});
    // Goods wait for a player, and until the server has said that this save is the right one. Else they could land in
    // one that is thrown away.
    Purchases().canGrant = [](const std::string& productId) {
        const TableShop* row = RowOfPayment(productId);
        return row && CanGrant(*row) && Presence::IsThere() && SaveComparison::IsDone();
    };
    SaveComparison::Instance().done.Add({this, [this] {
                                             if (*hasCheckedPayments) RequestUnfulfilledPaymentsAndTryVerify({});
                                         }});
    // However long the player has taken to pay, the wait for the goods begins then.
    Purchases().stepFinished.Add({this, [this](IAPManager::Step step) {
                                      if (step == IAPManager::Step::Charged) SetAwaitedProduct(awaitedProduct);
                                  }});
    Presence::Instance().ended.Add({this, [this] {
                                        if (!awaitedProduct.empty()) SetAwaitedProduct({});
                                    }});
}

// ---- Rows and prices

void StoreModel::ConnectToStore() {
    IAPManager::ProductIds consumables, nonconsumables, subscriptions;
    for (const TableShop& row : GlobalConfigManager::GetTableShop()) {
        auto& ids = row.purchaseType == 0 ? consumables : row.purchaseType == 1 ? nonconsumables : subscriptions;
        if (!row.product_id.empty() && !std::ranges::count(ids, GetProductId(row))) ids.push_back(row.product_id);
    }
    Purchases().Init(std::move(consumables), std::move(nonconsumables), std::move(subscriptions));
}

const TableShop* StoreModel::GetShopConfigById(int shopItemId) {
    return GlobalConfigManager::GetTableShopByID(shopItemId);
}

const std::string& StoreModel::GetProductId(const TableShop& row) {
    return row.product_id;
}

const StoreProduct* StoreModel::GetProductInfo(int shopItemId) const {
    const TableShop* row = GetShopConfigById(shopItemId);
    if (!Purchases().IsInitialized())
        Log::Warning("products is null");
    else if (!row)
        Log::Warning("shopConfig is null {0}", shopItemId);
    return row ? Purchases().FindProduct(row->product_id) : nullptr;
}

std::string StoreModel::GetPrice(int shopId) const {
    const TableShop* row = GetShopConfigById(shopId);
    if (!row) return {};
    const StoreProduct* product = Purchases().FindProduct(row->product_id);
    if (product && !product->localizedPriceString.empty()) return product->localizedPriceString;
    return Utils::FormatMoney(row->price);
}

bool StoreModel::IsOnSale(const TableShop& row) {
    const char* problem = WhyNotOnSale(row);
    if (problem && rowsLoggedAsLeftOut.insert(row.id).second)
        Log::Warning("shop row {0} is left out: {1}", row.id, problem);
    return !problem;
}

// ---- Buying

bool StoreModel::IsPaying() const {
    return PayLevelModel::Instance().IsPaying;
}

void StoreModel::SetAwaitedProduct(std::string productId) {
    awaitedProduct = std::move(productId);
    PayLevelModel::Instance().IsPaying = !awaitedProduct.empty();
    const int before = wait;
    if (IsPaying()) wait = WaitingManager::OpenWindow(purchaseOverlaySeconds, 0, {this, &StoreModel::OnLongWait});
    WaitingManager::End(before);
}

// Whoever has paid hears that the goods are on their way. From then on they arrive as those of an earlier purchase.
void StoreModel::OnLongWait() {
    if (!Purchases().IsProductAlreadyOwned(awaitedProduct)) return;
    SetAwaitedProduct({});
    TellPlayer(delayed);
}

void StoreModel::Purchase(int purchaseId, const std::string& src, int pack) {
    if (IsPaying() || Purchases().IsPurchaseInProgress())
        return UIPopupHintTipsController::ShowTips(Localized("UI_purchase_busy"));
    openSrc = src;
    packId = pack;
    const auto* catalogue = Purchases().GetAllProductInfo();
    if (!catalogue || catalogue->empty()) return TellPlayer(storeUnreachable);
    const TableShop* row = GetShopConfigById(purchaseId);
    if (!row || !IsOnSale(*row)) return TellPlayer("UI_purchase_unavailable");

    if (Purchases().IsProductAlreadyOwned(row->product_id)) {
        Log::Info("该商品为未完成状态，尝试补单，取消本次付费行为!");
        SetAwaitedProduct(row->product_id);
        return RequestUnfulfilledPaymentsAndTryVerify(row->product_id);
    }
    // The store would refuse to sell it a second time.
    if (row->purchaseType == 1 && Purchases().HasOwnedProduct(row->product_id)) return RestorePurchase();

    SetAwaitedProduct(row->product_id);
    reports.Clicked(*row);
    ProductKind::Of(*row)->started(*row);
    // If the game is killed while the player pays, the payment must find the offer as it stands now.
    StorageManager::Instance().SaveToLocal();
    ShopAdHooks::Get().OnPurchaseStarted();
    Purchases().PurchaseProduct(row->product_id, {this, &StoreModel::OnPurchased}, {}, std::to_string(purchaseId));
    Log::Info("Purchase Id : {0}", purchaseId);
}

void StoreModel::OnPurchased(bool success, const std::string& productId, const StoreProduct* product,
                             StoreFailureReason reason) {
    // A search for interrupted purchases also ends here when it finds nothing to do.
    if (productId.empty() || Purchases().IsResultComing(productId)) return;
    bool isAwaited = productId == awaitedProduct;
    if (!success && !product && !isAwaited) return;
    if (isAwaited) SetAwaitedProduct({});

    const std::string transactionId = Purchases().GetTransactionId(productId);
    reports.TakeResult(productId, transactionId);
    const TableShop* row = RowOfPayment(productId);
    if (!row) return Log::Warning("shop Config not found in OnPurchased");

    // Retries in the background stay silent until they come to an end. Then no promise holds any more.
    const bool isFinal =
        success || reason == StoreFailureReason::PaymentDeclined || reason == StoreFailureReason::UserCancelled;
    if (isFinal)
        for (std::string_view promise : {noAnswer, delayed}) UIPopupNoticeController::Withdraw(Localized(promise));
    if (success) {
        if (!isAwaited) nowItemPos = {};
        GetIPAReward(*row, transactionId);
        reports.Succeeded(*row);
        if (!isAwaited) UIPopupHintTipsController::ShowTips(Localized("UI_purchase_arrived"));
        return;
    }
    Log::Info("OnPurchased failed with reason = {0}", NameOf(reason));
    bool wasCharged = Purchases().IsProductAlreadyOwned(productId) || (isFinal && !transactionId.empty());
    if (isAwaited || isFinal) TellPlayer(FailureText(reason, wasCharged));
    reports.Failed(*row, reason);
    InvokeIPARewardCallback(success, row->productType, *row, transactionId);
    InvokeIPARewardCallback(success, int(eProductType::Any), *row, transactionId);
}

// ---- Granting

void StoreModel::GetIPAReward(const TableShop& cfg, const std::string& transID) {
    // Nothing may keep the goods from the player.
    Guarded("counting a purchase", [&] {
        PurchaseReports::Paid(cfg);
        InvokeIPARewardCallback(/*success=*/true, cfg.productType, cfg, transID);
        InvokeIPARewardCallback(/*success=*/true, int(eProductType::Any), cfg, transID);
        PayLevelModel::Instance().OnPaySuccess(cfg);
        AdLocalConfigHandle::Instance().OnPaySuccess(cfg);
    });
    ForRewards(cfg);
    purchaseGranted.Raise(cfg);
    SavedHome().payMaxAmount = std::max<float>(SavedHome().payMaxAmount, cfg.price);
    EventEnum::OnIAPItemPaid.Post(int(cfg.id));
    PurchaseReports::SendTaskInfoBI();
}

void StoreModel::ForRewards(const TableShop& cfg) {
    AudioManager::PlaySound(SoundId::Announcement);
    PurchaseReports::Bought(cfg, openSrc);
    if (CanGrant(cfg)) ProductKind::Of(cfg)->grant(cfg);
    ShopAdHooks::Get().OnShopOperation();
}

void StoreModel::AddOnGetIPARewardCallback(RewardCallback callback, eProductType productType) {
    AddLast(onGetIPAReward[int(productType)], std::move(callback));
}

void StoreModel::AddOnIPARewardFailedCallback(RewardCallback callback, eProductType productType) {
    AddLast(onIPARewardFailed[int(productType)], std::move(callback));
}

void StoreModel::InvokeIPARewardCallback(bool success, int productType, const TableShop& cfg,
                                         const std::string& transactionID) {
    if (success) Preferences::SetInt("RFMWeight", Preferences::GetInt("RFMWeight") + 1);
    for (const RewardCallback& listener : (success ? onGetIPAReward : onIPARewardFailed).Get(productType))
        Guarded("a purchase listener", [&] { listener(cfg, transactionID); });
}

// ---- Earlier purchases

void StoreModel::CheckVerifyUnfulfilledPayments() {
    Log::Info("--------------CheckVerifyUnfulfilledPayments----------------------");
    *hasCheckedPayments = true;
    RequestUnfulfilledPaymentsAndTryVerify({});
}

void StoreModel::RequestUnfulfilledPaymentsAndTryVerify(const std::string& checkProductId) {
    Purchases().RequestUnfulfilledPaymentsAndTryVerify({this, &StoreModel::OnPurchased}, checkProductId);
}

void StoreModel::OnPaymentPending(const UnfulfilledPaymentPending& event) {
    Log::Info("SDK 补单通知======>UnfulfilledPaymentPending evt {0}", event.data.ProductId);
    if (*hasCheckedPayments && AccountManager::Instance().HasLogin())
        RequestUnfulfilledPaymentsAndTryVerify(event.data.ProductId);
}

void StoreModel::RestorePurchase() {
    auto onRestored = [this](const std::vector<std::string>& productIds) { OnRestored(productIds); };
    if (Purchases().IsInitialized()) Purchases().RestorePurchases({Presence::Owner(), onRestored});
}

void StoreModel::OnRestored(const std::vector<std::string>& productIds) {
    Log::Info("RestorePurchases count {0}", productIds.size());
    if (productIds.empty()) {
        bool wasChecked = Purchases().DidCheckSubscribeState() && APIManager::Instance().HasNetwork();
        return TellPlayer(wasChecked ? "UI_store_common_restore_purchase_notice1" : storeUnreachable);
    }
    for (const std::string& id : productIds) {
        Log::Info("Restored {0}", id);
        const TableShop* row = GlobalConfigManager::GetTableShopByPruchaseId(id);
        if (!row) Log::Warning("Can't find purchase item for pid {0}", id);
        if (row && StoreContents::RemovesAds(*row)) SavedHome().shopData->gotNoAds = true;
    }
    EventEnum::OnIAPItemPaid.Post(/*shopId=*/0);
    TellPlayer("UI_store_common_restore_purchase_notice");
}

}

template class Framework::Manager<Game::StoreModel>;
