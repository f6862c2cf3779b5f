#pragma once
// The app store of the desktop, where no money moves. It behaves like a real one: it answers late, keeps its charges in
// a file, reports unconfirmed ones after every start, and refunds those that nobody confirms within three days.
#include <memory>

#include "platform/core/Callback.h"
#include "platform/data/Field.h"
#include "platform/device/Billing.h"

namespace Platform {

class DesktopBilling final : public Billing {
public:
    static DesktopBilling& Instance();

    // What happens on the payment sheet.
    enum class Outcome {
        Ask,  // the player decides
        Accept,
        Cancel,
        Decline,
        Hang,   // the store never answers and charges nothing
        Late,   // it charges at once and reports a minute later
        Twice,  // it charges once and reports twice
        Forge,  // it reports a purchase with a false receipt and charges nothing
    };
    void SetOutcome(Outcome value) { outcome = value; }
    void SetAvailable(bool value) { isAvailable = value; }  // false makes the initialisation fail

    // The game stands in for the store's back office and its user interface. Without a price a product is not sold.
    using PriceList = Query<std::optional<double>, const std::string& /*productId*/>;
    void SetPriceList(PriceList prices) { priceOf = std::move(prices); }
    void SetSheet(Callback<const StoreProduct&> open) { openSheet = std::move(open); }
    void AnswerSheet(Outcome answer);  // only the first answer counts

    struct Charge {
        Field<std::string> product{"product"}, transaction{"transaction"}, order{"order"};
        Field<int64_t> time{"time"};  // device milliseconds
        Field<bool> confirmed{"confirmed"};
    };
    static std::vector<Charge> Charges();  // without those that were refunded
    // The one valid receipt of a purchase. The local game server checks against it.
    static std::string ReceiptOf(const std::string& productId, const std::string& transactionId);

    void Initialize(std::vector<ProductDefinition> definitions, StoreListener& listener) override;
    void Disconnect() override { *this = {}; }
    const std::vector<StoreProduct>& Products() const override { return products; }
    void InitiatePurchase(const std::string& productId, const std::string& order) override;
    bool IsSheetOpen() const override { return !productOnSheet.empty(); }
    void ConfirmPendingPurchase(const std::string& transactionId) override;
    Error LastError() const override { return lastError; }
    std::optional<SubscriptionInfo> GetSubscriptionInfo(const StoreProduct& product) const override;

private:
    void Connect(const std::vector<ProductDefinition>& definitions);
    void RefreshReceipts();
    void TakeMoney(const std::string& productId, Outcome answer);
    void Report(StoreProduct product, double delay);
    void Fail(const std::string& productId, StoreFailureReason reason, Error error);

    std::unique_ptr<Object> connection = std::make_unique<Object>();  // owns the answers that are on their way
    StoreListener* listener = nullptr;
    std::vector<StoreProduct> products;
    std::string productOnSheet, orderOnSheet;
    Error lastError;

    PriceList priceOf;
    Callback<const StoreProduct&> openSheet;
    Outcome outcome = Outcome::Ask;
    bool isAvailable = true;
};

}
