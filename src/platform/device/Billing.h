#pragma once
// The billing client of the device's app store: its catalogue, its payment sheet and its receipts. A purchase stays
// pending until the game confirms it, and the store reports pending purchases again after every start.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Platform {

enum class BillingKind : int { Consumable, NonConsumable, Subscription };
enum class InitializationFailureReason : int { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };
enum class PurchaseProcessingResult : int { Complete, Pending };
enum class StoreFailureReason : int {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
};

std::string NameOf(InitializationFailureReason reason);
std::string NameOf(StoreFailureReason reason);

struct ProductDefinition {
    std::string id;
    BillingKind kind = BillingKind::Consumable;
};

// An entry of the store's catalogue.
struct StoreProduct {
    std::string id;
    BillingKind kind = BillingKind::Consumable;
    bool availableToPurchase = false;  // false, and no price, when the store does not know the id
    double localizedPrice = 0;
    std::string localizedPriceString, isoCurrencyCode;
    // Of a pending purchase, or of one that the player keeps. The order is what InitiatePurchase was given, on
    // whichever device; it is empty if the store has not kept it.
    std::string transactionId, receipt, order;

    bool HasReceipt() const { return !receipt.empty(); }
};

struct SubscriptionInfo {
    enum class Result : int { True, False, Unsupported };
    Result subscribed = Result::Unsupported, expired = Result::Unsupported;
    int64_t expireDate = 0, freeTrialPeriod = 0, subscriptionPeriod = 0, remainingTime = 0;  // milliseconds
};

// The store may call these from any thread, but never inside the call that caused them.
class StoreListener {
public:
    virtual void OnInitializeFailed(InitializationFailureReason reason, const std::string& message) = 0;
    virtual PurchaseProcessingResult ProcessPurchase(const StoreProduct& product) = 0;
    virtual void OnPurchaseFailed(const StoreProduct& product, StoreFailureReason reason) = 0;
    virtual void OnInitialized() = 0;

protected:
    ~StoreListener() = default;
};

class Billing {
public:
    static Billing& Get();  // the client of this platform

    // A second call does nothing while the first one is under way.
    virtual void Initialize(std::vector<ProductDefinition> products, StoreListener& listener) = 0;
    virtual void Disconnect() = 0;  // the listener is not called again

    virtual const std::vector<StoreProduct>& Products() const = 0;
    const StoreProduct* FindProduct(std::string_view id) const;

    virtual void InitiatePurchase(const std::string& productId, const std::string& order) = 0;
    virtual bool IsSheetOpen() const = 0;  // the store waits for the player
    // Finishes a purchase, so that a consumable can be bought again. Repeating it is harmless.
    virtual void ConfirmPendingPurchase(const std::string& transactionId) = 0;

    struct Error {
        std::string code = "Unknown", description;
    };
    virtual Error LastError() const = 0;
    virtual std::optional<SubscriptionInfo> GetSubscriptionInfo(const StoreProduct& product) const = 0;

protected:
    ~Billing() = default;
};

}
