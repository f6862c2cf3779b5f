#pragma once
// Takes each purchase from the buy button to the goods, one at a time:
//
//   prepare (server) -> pay (store) -> verify (server) -> grant and save -> confirm (store) -> fulfil (server)
//
// The game may end between any two steps. The store keeps reporting a purchase until it is confirmed, which happens
// only after the goods are on disk, and PurchaseLedger keeps a repeated step from paying twice. Features buy through
// StoreModel and never call this class.
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/data/OrderedMap.h"
#include "platform/device/Billing.h"
#include "store/purchases/UnfulfilledPayment.h"

namespace Protocol {
class Payment;
class SListUnfulfilledPayments;
enum ErrorCode : int;
}

namespace Sdk {
struct ProfileDiscardedEvent;
}

namespace Game {

// Success, product id, the catalogue's product or null, and the reason of a failure. On success the callback grants the
// goods before it returns; the product's record still exists then.
using PurchaseResultCallback = Callback<bool, const std::string&, const StoreProduct*, StoreFailureReason>;

class IAPManager : public Manager<IAPManager>, public StoreListener {
public:
    using ProductIds = std::vector<std::string>;
    enum class EProductType : int { UNKNOWN = -1, CONSUMABLE, NONCONSUMABLE, SUBSCRIPTION };

    // ---- The catalogue

    void Init(ProductIds consumables, ProductIds nonconsumables, ProductIds subscriptions);
    bool IsInitialized() const { return isInitialized; }
    const std::vector<StoreProduct>* GetAllProductInfo() const;  // null before the store has answered
    const StoreProduct* FindProduct(const std::string& productId) const;
    EProductType GetProductTypeByProductId(const std::string& productId) const;

    // ---- Buying

    void PurchaseProduct(const std::string& productId, PurchaseResultCallback cb, const std::string& attribution,
                         const std::string& userData);
    bool IsPurchaseInProgress() const { return purchase.has_value(); }
    bool IsResultComing(const std::string& productId) const;

    // Tells whether a product's goods can be handed out now. A paid purchase waits until they can.
    Query<bool, const std::string& /*productId*/> canGrant;

    enum class Step { Prepared, Charged, Verified, Granted, Saved, Confirmed, Fulfilled };
    CallbackList<Step> stepFinished;

    // ---- Interrupted purchases (IAPRecovery.cpp)

    static constexpr std::string_view UNFULFILLED_PAYMENTS_KEY = "unfulfilled_payments", OWNERS_KEY = "payment_owners";
    void LoadUnfulfilledPayments();
    void SaveUnfulfilledPayments() const;
    void SetUnfulfilledPaymentId(const std::string& productId, const std::string& paymentId);
    bool IsProductAlreadyOwned(const std::string& productId) const;  // paid for, and the goods are still due
    bool GetPaymentId(const std::string& productId, std::string& paymentId) const;
    std::string GetUserData(const std::string& productId) const;
    std::string GetTransactionId(const std::string& productId) const;
    // The payment of which the product's record tells was begun on another device, or before this one lost its records.
    bool IsBegunElsewhere(const std::string& productId) const;
    const UnfulfilledPayment* CheckPendingPurchase() const;
    // Both resume one purchase; an empty id stands for any product.
    void VerifyUnfulfilledPayment(PurchaseResultCallback cb, const std::string& productId);
    void RequestUnfulfilledPaymentsAndTryVerify(PurchaseResultCallback cb, const std::string& checkProductId);

    // ---- What the player keeps (IAPOwnership.cpp)

    using ProductsCallback = Callback<const ProductIds&>;
    std::optional<OrderedMap<std::string, EProductType>> GetOwnedProducts() const;
    bool HasOwnedProduct(const std::string& productId) const;
    std::vector<const StoreProduct*> GetAvailableSubscriptionAndNonConsumableProducts() const;
    static bool CheckIfProductIsAvailableForSubscriptionManager(const std::string& receipt);
    std::optional<SubscriptionInfo> GetAvailableSubscriptionInfo(const std::string& productId) const;
    double GetRemainingTime(const std::string& productId) const;  // milliseconds
    bool IsSubscribed(const std::string& productId) const;
    void RestorePurchases(ProductsCallback restoreCompleted);
    void OnTransactionsRestored(bool success);
    void CheckSubscriptionAndNonConsumableState(bool ignoreReceipt, ProductsCallback checkCompleted);
    bool DidCheckSubscribeState() const { return didCheckSubscribeState; }

    // ---- The store's calls. They come from any thread and only queue work for the next frame.

    void OnInitializeFailed(InitializationFailureReason reason, const std::string& message) override;
    PurchaseProcessingResult ProcessPurchase(const StoreProduct& product) override;
    void OnPurchaseFailed(const StoreProduct& product, StoreFailureReason reason) override;
    void OnInitialized() override;
    void OnDeferred(const StoreProduct& product);  // a purchase waits for approval; no store reports that yet

    void InitImmediately() override;
    void OnFrame() override;
    void OnDestroy() override { Billing::Get().Disconnect(); }

private:
    // The purchase in progress, fresh or resumed.
    struct Purchase {
        std::string productId;
        PurchaseResultCallback callback;  // null once it was called
        StoreFailureReason failureReason = StoreFailureReason::Unknown;
        bool waitsForStore = false;
        double secondsWaited = 0;
        bool mayBeVerified = false;  // an earlier request may have succeeded on the server without an answer
        bool isVoid = false;         // the server says that nothing is owed for it
    };
    static constexpr double checkPendingPurchaseInterval = 60;
    static constexpr int verifyRetries = 3;

    void TryInit();
    void InitStorePurchasing();
    void addTask(std::function<void()> task);

    void PreparePayment(std::function<void(const std::string& paymentId)> onPrepared, StoreFailureReason reasonOnError);
    void OpenStore();
    void WatchStore(double seconds);
    void TakeReport(const StoreProduct& product);
    void TakeFailure(const StoreProduct& product, StoreFailureReason reason);
    void VerifyPayment(int leftRetryCount);
    void OnVerified(const Protocol::Payment& payment);
    void OnVerifyError(Protocol::ErrorCode error, int leftRetryCount);
    void DoConfirmPendingPurchaseByID(const std::string& productId);
    void DoConfirmPurchaseFailedByID(const std::string& productId);
    bool ConfirmToStore(const std::string& productId, const std::string& transactionId);
    void FulfillPayment();
    void TellResult(bool success);
    void Abort(StoreFailureReason reason);
    void EndPurchase();

    UnfulfilledPayment& Record() { return unfulfilledPayments[purchase->productId]; }
    static uint64_t Player();
    bool IsOfAnotherPlayer(const std::string& productId) const;
    bool WasGranted(const std::string& transactionId) const;
    void RemoveRecord();
    bool CanResume(const UnfulfilledPayment& record) const;
    bool IsOrderedElsewhere(const StoreProduct& report) const;
    void AdoptReports();
    void OnProgressDiscarded(const ProfileDiscardedEvent& event);
    void ReconcileWithServer(const Protocol::SListUnfulfilledPayments& list);
    void CheckWithoutReceipts(ProductsCallback checkCompleted);

    ProductIds consumableProductIds, nonconsumableProductIds, subProductIds;
    bool isInitializing = false, isInitialized = false;

    std::optional<Purchase> purchase;
    std::string attribution;
    OrderedMap<std::string, UnfulfilledPayment> unfulfilledPayments;  // by product id
    OrderedMap<std::string, PaymentOwner> owners;                     // the same
    std::vector<StoreProduct> reports;                                // paid purchases that have no record yet
    double checkPendingPurchaseClock = 0;

    OrderedMap<std::string, bool> ownedFlags;  // by product id
    ProductIds checkProductIds;
    ProductsCallback restoreCompleted;
    bool isCheckRequestLocked = false, didCheckSubscribeState = false;

    std::mutex callbackLock;
    std::deque<std::function<void()>> callbackActionQueue;
};

}

extern template class Framework::Manager<Game::IAPManager>;
