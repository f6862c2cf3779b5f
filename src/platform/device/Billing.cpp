#include "platform/device/Billing.h"

#include <algorithm>

namespace Platform {

std::string NameOf(InitializationFailureReason reason) {
    static constexpr const char* names[] = {"PurchasingUnavailable", "NoProductsAvailable", "AppNotKnown"};
    return names[static_cast<int>(reason)];
}

std::string NameOf(StoreFailureReason reason) {
    static constexpr const char* names[] = {
        "PurchasingUnavailable", "ExistingPurchasePending", "ProductUnavailable",   "SignatureInvalid",
        "UserCancelled",         "PaymentDeclined",         "DuplicateTransaction", "Unknown"};
    return names[static_cast<int>(reason)];
}

const StoreProduct* Billing::FindProduct(std::string_view id) const {
    auto found = std::ranges::find(Products(), id, &StoreProduct::id);
    return found == Products().end() ? nullptr : &*found;
}

}
