#include "platform/device/DesktopBilling.h"

#include <algorithm>
#include <random>

#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/time/Timers.h"

namespace Platform {

namespace {

constexpr double storeAnswerSeconds = 0.2, lateReportSeconds = 60;
constexpr int64_t billingDayMs = 86'400'000, refundAfterMs = 3 * billingDayMs, subscriptionMs = 30 * billingDayMs;

// The store account lies with the other outside parties, so devices that share a server share it too.
std::string ChargesFile() {
    return Files::Join(Files::DataFolder(), "server/charges.json");
}

// Unique across devices and runs, which the game's seeded random numbers are not.
std::string NewTransactionId() {
    std::random_device random;
    return Format("desktop-{0}-{1}", random(), random());
}

}

Billing& Billing::Get() {
    return DesktopBilling::Instance();
}

DesktopBilling& DesktopBilling::Instance() {
    static DesktopBilling billing;
    return billing;
}

// ---- The account

std::vector<DesktopBilling::Charge> DesktopBilling::Charges() {
    std::vector<Charge> charges;
    if (auto text = Files::Read(ChargesFile()); text && !ReadJson(*text, charges, {.source = "the store's charges"}))
        return {};
    std::erase_if(charges, [](const Charge& charge) {
        return !charge.confirmed && Clock::DeviceMs() - charge.time > refundAfterMs;
    });
    return charges;
}

std::string DesktopBilling::ReceiptOf(const std::string& productId, const std::string& transactionId) {
    JsonValue purchase, payload, receipt;
    purchase.Set("productId", productId);
    purchase.Set("developerPayload", R"({"is_free_trial":false,"has_introductory_price_trial":false})");
    payload.Set("json", WriteJson(purchase));
    payload.Set("signature", Hex(Sha1(productId + ' ' + transactionId)));
    receipt.Set("Store", "GooglePlay");
    receipt.Set("TransactionID", transactionId);
    receipt.Set("Payload", WriteJson(payload));
    return WriteJson(receipt);
}

void DesktopBilling::RefreshReceipts() {
    const std::vector<Charge> charges = Charges();
    for (StoreProduct& product : products) {
        product.transactionId = product.receipt = product.order = {};
        for (const Charge& charge : charges) {
            if (charge.product != product.id || (charge.confirmed && product.kind == BillingKind::Consumable)) continue;
            product.transactionId = charge.transaction;
            product.receipt = ReceiptOf(product.id, charge.transaction);
            product.order = charge.order;
        }
    }
}

std::optional<SubscriptionInfo> DesktopBilling::GetSubscriptionInfo(const StoreProduct& product) const {
    using Result = SubscriptionInfo::Result;
    if (product.kind != BillingKind::Subscription) return std::nullopt;
    for (const Charge& charge : Charges()) {
        if (charge.transaction != product.transactionId) continue;
        int64_t end = charge.time + subscriptionMs, left = std::max<int64_t>(0, end - Clock::DeviceMs());
        return SubscriptionInfo{.subscribed = left ? Result::True : Result::False,
                                .expired = left ? Result::False : Result::True,
                                .expireDate = end,
                                .subscriptionPeriod = subscriptionMs,
                                .remainingTime = left};
    }
    return std::nullopt;
}

// ---- Starting

void DesktopBilling::Initialize(std::vector<ProductDefinition> definitions, StoreListener& newListener) {
    if (listener) return;
    listener = &newListener;
    After(
        connection.get(), 0, [this, definitions = std::move(definitions)] { Connect(definitions); }, ClockKind::Real);
}

void DesktopBilling::Connect(const std::vector<ProductDefinition>& definitions) {
    if (!isAvailable)
        return std::exchange(listener, nullptr)
            ->OnInitializeFailed(InitializationFailureReason::PurchasingUnavailable, "billing is switched off");
    for (const auto& [id, kind] : definitions) {
        StoreProduct& product = products.emplace_back(StoreProduct{.id = id, .kind = kind});
        std::optional<double> price = priceOf ? priceOf(id) : std::nullopt;
        if (!price) continue;
        product.availableToPurchase = true;
        product.localizedPrice = *price;
        product.localizedPriceString = Format("${0:F2}", *price);
        product.isoCurrencyCode = "USD";
    }
    RefreshReceipts();
    listener->OnInitialized();
    for (const Charge& charge : Charges())
        if (const StoreProduct* product = FindProduct(charge.product); product && !charge.confirmed)
            Report(*product, 0);
}

// ---- Buying

void DesktopBilling::InitiatePurchase(const std::string& productId, const std::string& order) {
    RefreshReceipts();
    const StoreProduct* product = FindProduct(productId);
    if (!product || !product->availableToPurchase)
        return Fail(productId, StoreFailureReason::ProductUnavailable, {"ItemUnavailable"});
    if (IsSheetOpen()) return Fail(productId, StoreFailureReason::ExistingPurchasePending, {"DeveloperError"});
    auto subscription = GetSubscriptionInfo(*product);
    if (product->HasReceipt() && !(subscription && subscription->remainingTime == 0))
        return Fail(productId, StoreFailureReason::DuplicateTransaction, {"ItemAlreadyOwned"});

    productOnSheet = productId;
    orderOnSheet = order;
    if (outcome == Outcome::Ask && openSheet)
        openSheet(*product);
    else
        AnswerSheet(outcome);
}

void DesktopBilling::AnswerSheet(Outcome answer) {
    if (!IsSheetOpen()) return;
    std::string productId = std::exchange(productOnSheet, {});
    switch (answer) {
        case Outcome::Hang: return;
        case Outcome::Ask:
        case Outcome::Cancel: return Fail(productId, StoreFailureReason::UserCancelled, {"UserCanceled"});
        case Outcome::Decline:
            return Fail(productId, StoreFailureReason::PaymentDeclined, {"Error", "the card was declined"});
        case Outcome::Forge: {
            StoreProduct forged = *FindProduct(productId);
            forged.transactionId = NewTransactionId();
            forged.receipt = ReceiptOf(productId, "another transaction");
            return Report(std::move(forged), storeAnswerSeconds);
        }
        case Outcome::Accept:
        case Outcome::Late:
        case Outcome::Twice: return TakeMoney(productId, answer);
    }
}

void DesktopBilling::TakeMoney(const std::string& productId, Outcome answer) {
    std::vector<Charge> charges = Charges();
    Charge& charge = charges.emplace_back();
    charge.product = productId;
    charge.transaction = NewTransactionId();
    charge.order = orderOnSheet;
    charge.time = Clock::DeviceMs();
    if (Files::Write(ChargesFile(), WriteJson(charges)) != Files::Result::Done)
        return Fail(productId, StoreFailureReason::Unknown, {"Error", "the charge could not be written"});
    RefreshReceipts();
    Report(*FindProduct(productId), answer == Outcome::Late ? lateReportSeconds : storeAnswerSeconds);
    if (answer == Outcome::Twice) Report(*FindProduct(productId), 5 * storeAnswerSeconds);
}

void DesktopBilling::ConfirmPendingPurchase(const std::string& transactionId) {
    std::vector<Charge> charges = Charges();
    auto charge =
        std::ranges::find_if(charges, [&](const Charge& known) { return known.transaction == transactionId; });
    if (charge == charges.end() || charge->confirmed) return;
    charge->confirmed = true;
    Files::Write(ChargesFile(), WriteJson(charges));
    RefreshReceipts();
}

// ---- Answering

void DesktopBilling::Report(StoreProduct product, double delay) {
    auto report = [this, product = std::move(product)] {
        if (listener->ProcessPurchase(product) == PurchaseProcessingResult::Complete)
            ConfirmPendingPurchase(product.transactionId);
    };
    After(connection.get(), delay, std::move(report), ClockKind::Real);
}

void DesktopBilling::Fail(const std::string& productId, StoreFailureReason reason, Error error) {
    if (!listener) return;
    lastError = std::move(error);
    const StoreProduct* known = FindProduct(productId);
    auto report = [this, reason, product = known ? *known : StoreProduct{.id = productId}] {
        listener->OnPurchaseFailed(product, reason);
    };
    After(connection.get(), storeAnswerSeconds, std::move(report), ClockKind::Real);
}

}
