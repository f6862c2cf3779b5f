// The part of IAPManager that knows what the player keeps: owned products, subscriptions, and their check by the
// server.
#include <algorithm>
#include <memory>

#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "protocol/error_code.pb.h"
#include "protocol/payment.pb.h"
#include "sdk/api/APIManager.h"
#include "store/purchases/IAPManager.h"

namespace Game {

namespace {

using Protocol::CCheckSubPayments;
using Protocol::SCheckSubPayments;

// Receipts hold JSON inside JSON strings. What cannot be read is null.
JsonValue ParseNested(const std::string& text) {
    JsonValue value;
    return !text.empty() && ReadJson(text, value, {.source = "a receipt"}) ? value : JsonValue();
}

std::optional<SubscriptionInfo> ActiveSubscription(const StoreProduct& product) {
    if (!IAPManager::CheckIfProductIsAvailableForSubscriptionManager(product.receipt)) return std::nullopt;
    auto info = Billing::Get().GetSubscriptionInfo(product);
    using Result = SubscriptionInfo::Result;
    return info && info->subscribed == Result::True && info->expired == Result::False ? info : std::nullopt;
}

bool IsActiveEntry(const SCheckSubPayments::SubscriptionResult& entry) {
    return !entry.product_id().empty() && entry.remaining_time() != 0;
}

void AddOnce(IAPManager::ProductIds& ids, const std::string& id) {
    if (!std::ranges::count(ids, id)) ids.push_back(id);
}

}

// ---- Owned products

std::optional<OrderedMap<std::string, IAPManager::EProductType>> IAPManager::GetOwnedProducts() const {
    if (!isInitialized) return std::nullopt;
    OrderedMap<std::string, EProductType> owned;
    auto add = [&](const ProductIds& ids, EProductType type) {
        for (const std::string& id : ids)
            if (ownedFlags.Get(id)) owned[id] = type;
    };
    add(consumableProductIds, EProductType::CONSUMABLE);
    add(nonconsumableProductIds, EProductType::NONCONSUMABLE);
    add(subProductIds, EProductType::SUBSCRIPTION);
    return owned;
}

bool IAPManager::HasOwnedProduct(const std::string& productId) const {
    return isInitialized && ownedFlags.Get(productId) && GetProductTypeByProductId(productId) != EProductType::UNKNOWN;
}

std::vector<const StoreProduct*> IAPManager::GetAvailableSubscriptionAndNonConsumableProducts() const {
    std::vector<const StoreProduct*> kept;
    if (!isInitialized) return kept;
    for (const StoreProduct& product : Billing::Get().Products()) {
        if (!product.HasReceipt() || product.kind == BillingKind::Consumable) continue;
        if (product.kind == BillingKind::NonConsumable || ActiveSubscription(product)) kept.push_back(&product);
    }
    return kept;
}

// ---- Subscriptions

bool IAPManager::CheckIfProductIsAvailableForSubscriptionManager(const std::string& receipt) {
    const JsonValue envelope = ParseNested(receipt);
    if (envelope["Payload"].IsNull()) return false;
    const auto store = envelope["Store"].As<std::string>();
    if (store != "GooglePlay") return store == "AppleAppStore" || store == "AmazonApps" || store == "MacAppStore";
    JsonValue inner = envelope;
    for (const char* member : {"Payload", "json", "developerPayload"})
        inner = ParseNested(inner[member].As<std::string>());
    return inner.Has("is_free_trial") && inner.Has("has_introductory_price_trial");
}

std::optional<SubscriptionInfo> IAPManager::GetAvailableSubscriptionInfo(const std::string& productId) const {
    const StoreProduct* product = FindProduct(productId);
    return product && product->HasReceipt() ? ActiveSubscription(*product) : std::nullopt;
}

double IAPManager::GetRemainingTime(const std::string& productId) const {
    auto info = GetAvailableSubscriptionInfo(productId);
    return info ? static_cast<double>(info->remainingTime) : 0;
}

bool IAPManager::IsSubscribed(const std::string& productId) const {
    return GetAvailableSubscriptionInfo(productId).has_value();
}

// ---- Restoring

void IAPManager::RestorePurchases(ProductsCallback completed) {
    if (completed) restoreCompleted = std::move(completed);
    OnTransactionsRestored(true);
}

void IAPManager::OnTransactionsRestored(bool success) {
    addTask([this, success] {
        if (success)
            CheckSubscriptionAndNonConsumableState(/*ignoreReceipt=*/false, restoreCompleted);
        else
            restoreCompleted({});
    });
}

void IAPManager::CheckSubscriptionAndNonConsumableState(bool ignoreReceipt, ProductsCallback checkCompleted) {
    if (!APIManager::Instance().HasNetwork() || isCheckRequestLocked) return checkCompleted(checkProductIds);
    if (ignoreReceipt) return CheckWithoutReceipts(std::move(checkCompleted));
    const auto products = GetAvailableSubscriptionAndNonConsumableProducts();
    if (products.empty()) {
        didCheckSubscribeState = true;
        return checkCompleted(checkProductIds);
    }

    struct Check {
        size_t answersLeft;
        ProductIds active;
        bool hadError = false;
    };
    auto check = std::make_shared<Check>(Check{products.size()});
    // After an error nothing is taken away: what was found adds to the previous result.
    auto countAnswer = [this, check, checkCompleted] {
        if (--check->answersLeft > 0) return;
        didCheckSubscribeState = !check->hadError;
        if (!check->hadError) checkProductIds.clear();
        for (const std::string& id : check->active) AddOnce(checkProductIds, id);
        checkCompleted(checkProductIds);
    };
    for (const StoreProduct* product : products) {
        CCheckSubPayments request;
        request.set_product_id(product->id);
        request.set_receipt(product->receipt);
        request.set_purchase_type(product->kind == BillingKind::NonConsumable ? CCheckSubPayments::NONCONSUMABLE
                                                                              : CCheckSubPayments::SUBSCRIPTION);
        APIManager::Instance().Send<CCheckSubPayments, SCheckSubPayments>(
            request,
            {this,
             [check, countAnswer, id = product->id](const SCheckSubPayments& answer) {
                 if (std::ranges::any_of(answer.subscriptions(), IsActiveEntry)) AddOnce(check->active, id);
                 countAnswer();
             }},
            {this, [check, countAnswer](Protocol::ErrorCode, const std::string&, const auto*) {
                 check->hadError = true;
                 countAnswer();
             }});
    }
}

void IAPManager::CheckWithoutReceipts(ProductsCallback checkCompleted) {
    isCheckRequestLocked = true;
    auto finish = [this, checkCompleted](bool success) {
        isCheckRequestLocked = false;
        didCheckSubscribeState = success;
        checkCompleted(checkProductIds);
    };
    APIManager::Instance().Send<CCheckSubPayments, SCheckSubPayments>(
        {},
        {this,
         [this, finish](const SCheckSubPayments& answer) {
             checkProductIds.clear();
             for (const auto& entry : answer.subscriptions())
                 if (IsActiveEntry(entry)) AddOnce(checkProductIds, entry.product_id());
             finish(true);
         }},
        {this, [finish](Protocol::ErrorCode, const std::string&, const auto*) { finish(false); }});
}

}
