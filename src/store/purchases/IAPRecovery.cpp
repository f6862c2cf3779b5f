// The part of IAPManager that keeps the records of unfinished purchases and takes them up again.
#include <algorithm>

#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/data/Preferences.h"
#include "protocol/Names.h"
#include "protocol/error_code.pb.h"
#include "protocol/payment.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Common.h"
#include "store/purchases/IAPManager.h"
#include "store/purchases/PurchaseLedger.h"

namespace Game {

namespace {

bool IsPaid(const UnfulfilledPayment& record) {
    return !record.Receipt.empty() && record.Status != PaymentStatus::VERIFYFAILED;
}

}

// ---- The records

void IAPManager::LoadUnfulfilledPayments() {
    std::string text = Utils::ReadFromLocal(UNFULFILLED_PAYMENTS_KEY);
    if (!text.empty() && !ReadJson(text, unfulfilledPayments, {.append = true, .source = UNFULFILLED_PAYMENTS_KEY}))
        Log::Warning("IAPManager: some purchase records are lost; the store will report what is still due");
    if (text = Utils::ReadFromLocal(OWNERS_KEY); !text.empty()) (void)ReadJson(text, owners, {.source = OWNERS_KEY});
    // Nobody waits for a purchase of an earlier run. The store no longer reports one that was confirmed, and its record
    // would hold up the product's next payment.
    for (auto& [productId, record] : unfulfilledPayments) {
        if (IsPaid(record)) record.pending = true;
        // A game that was killed may have noted goods that the save lacks, and older versions noted no owner at all.
        if (!owners.Has(productId)) owners[productId].player = Player();
        if (!IsOfAnotherPlayer(productId))
            owners[productId].isGranted =
                PurchaseLedger::HasReached(record.TransactionId, PurchaseLedger::Stage::Granted);
    }
}

void IAPManager::SaveUnfulfilledPayments() const {
    Utils::SaveToLocal(UNFULFILLED_PAYMENTS_KEY, WriteJson(unfulfilledPayments));
    Utils::SaveToLocal(OWNERS_KEY, WriteJson(owners));
    Preferences::Flush();
}

void IAPManager::RemoveRecord() {
    unfulfilledPayments.Remove(purchase->productId);
    owners.Remove(purchase->productId);
    SaveUnfulfilledPayments();
}

uint64_t IAPManager::Player() {
    return SavedCommon().playerId;
}

bool IAPManager::IsOfAnotherPlayer(const std::string& productId) const {
    const PaymentOwner* owner = owners.Find(productId);
    return owner && owner->player != Player();
}

// The save of another player than the buyer knows nothing of the purchase. The buyer's own save has the last word: if
// an older copy took its place, the goods are due again.
bool IAPManager::WasGranted(const std::string& transactionId) const {
    if (PurchaseLedger::HasReached(transactionId, PurchaseLedger::Stage::Granted)) return true;
    return std::ranges::any_of(unfulfilledPayments, [&](const auto& entry) {
        return entry.value.TransactionId == transactionId && IsOfAnotherPlayer(entry.key) &&
               owners.Find(entry.key)->isGranted;
    });
}

void IAPManager::SetUnfulfilledPaymentId(const std::string& productId, const std::string& paymentId) {
    if (productId.empty() || paymentId.empty())
        return Log::Error("IAPManager: SetUnfulfilledPaymentId error productId : {0} paymentId: {1}", productId,
                          paymentId);
    UnfulfilledPayment* record = unfulfilledPayments.Find(productId);
    if (!record || record->PaymentId == paymentId) return;
    record->PaymentId = paymentId;
    SaveUnfulfilledPayments();
}

bool IAPManager::IsProductAlreadyOwned(const std::string& productId) const {
    const UnfulfilledPayment* record = unfulfilledPayments.Find(productId);
    return record && IsPaid(*record) && !WasGranted(record->TransactionId);
}

bool IAPManager::GetPaymentId(const std::string& productId, std::string& paymentId) const {
    paymentId = unfulfilledPayments.Get(productId).PaymentId;
    return unfulfilledPayments.Has(productId);
}

std::string IAPManager::GetUserData(const std::string& productId) const {
    return unfulfilledPayments.Get(productId).UserData;
}

std::string IAPManager::GetTransactionId(const std::string& productId) const {
    return unfulfilledPayments.Get(productId).TransactionId;
}

bool IAPManager::IsBegunElsewhere(const std::string& productId) const {
    const UnfulfilledPayment* record = unfulfilledPayments.Find(productId);
    return record && record->UserData.empty();
}

bool IAPManager::IsOrderedElsewhere(const StoreProduct& report) const {
    const PaymentOwner* owner = owners.Find(report.id);
    return owner && !owner->order.empty() && !report.order.empty() && owner->order != report.order &&
           owner->orderBefore != report.order;
}

// Gives each waiting report a record. A report goes on waiting while its product's record is busy with another payment.
void IAPManager::AdoptReports() {
    std::erase_if(reports, [this](const StoreProduct& report) {
        const UnfulfilledPayment known = unfulfilledPayments.Get(report.id);
        bool isRecorded = IsPaid(known) && known.TransactionId == report.transactionId;
        if (!isRecorded && WasGranted(report.transactionId)) return ConfirmToStore(report.id, report.transactionId);
        if ((purchase && purchase->productId == report.id) || (IsPaid(known) && !isRecorded)) return false;

        // What the player gave up here says nothing about what they have paid for elsewhere.
        if (!isRecorded && IsOrderedElsewhere(report)) {
            unfulfilledPayments.Remove(report.id);
            owners.Remove(report.id);
        }
        UnfulfilledPayment& record = unfulfilledPayments[report.id];
        if (record.Status == PaymentStatus::VERIFYFAILED) {
            record.Status = PaymentStatus::PREPARED;
            record.PaymentId.clear();
        }
        record.ProductId = report.id;
        record.TransactionId = report.transactionId;
        record.Receipt = report.receipt;
        record.pending = true;
        SaveUnfulfilledPayments();
        if (!known.pending) checkPendingPurchaseClock = checkPendingPurchaseInterval;
        return true;
    });
}

// Another device may have delivered a payment of this one into the progress that the player now gives up. The server
// has verified it then, and would call it fulfilled. So its goods follow at once. Whoever was killed while they paid
// has heard of no transaction; then the payment's order stands for it.
void IAPManager::OnProgressDiscarded(const ProfileDiscardedEvent& event) {
    JsonValue discarded;
    if (!ReadJson(event.serverProfile.json, discarded, {.source = "the discarded progress"})) return;
    for (auto& [productId, record] : unfulfilledPayments) {
        const PaymentOwner* owner = owners.Find(productId);
        const std::string number = record.Receipt.empty() && owner ? owner->order : record.TransactionId;
        if (record.Status == PaymentStatus::VERIFYFAILED || IsOfAnotherPlayer(productId) ||
            !PurchaseLedger::WasGrantedIn(discarded, number))
            continue;
        record.TransactionId = number;
        if (record.Receipt.empty()) record.Receipt = number;
        record.Status = PaymentStatus::VERIFIED;
        record.pending = true;
    }
    SaveUnfulfilledPayments();
    // Whoever has paid has paid, whichever progress goes on.
    auto& common = SavedCommon();
    const JsonValue& other = discarded["StorageCommon"];
    common.revenueCount = std::max(common.revenueCount.Get(), other["revenueCount"].As<uint32_t>());
    common.revenueUSDCents = std::max(common.revenueUSDCents.Get(), other["revenueUSDCents"].As<uint64_t>());
}

// ---- Resuming

// Nothing is verified before its goods can be handed out. Until then another device may turn out to have them.
bool IAPManager::CanResume(const UnfulfilledPayment& record) const {
    return IsPaid(record) && (WasGranted(record.TransactionId) || !canGrant || canGrant(record.ProductId));
}

const UnfulfilledPayment* IAPManager::CheckPendingPurchase() const {
    for (const auto& [productId, record] : unfulfilledPayments)
        if (record.pending && CanResume(record)) return &record;
    return nullptr;
}

void IAPManager::RequestUnfulfilledPaymentsAndTryVerify(PurchaseResultCallback cb, const std::string& checkProductId) {
    APIManager::Instance().Send<Protocol::CListUnfulfilledPayments, Protocol::SListUnfulfilledPayments>(
        {},
        {this,
         [this, cb, checkProductId](const Protocol::SListUnfulfilledPayments& list) {
             ReconcileWithServer(list);
             VerifyUnfulfilledPayment(cb, checkProductId);
         }},
        {this, [cb, checkProductId](Protocol::ErrorCode error, const std::string& message, const auto*) {
             Log::Info("CListUnfulfilledPayments error : {0}  {1}", Protocol::NameOf(error), message);
             cb(false, checkProductId, nullptr, StoreFailureReason::Unknown);
         }});
}

// The list may also hold payments of the player's other devices and of earlier purchases. A record takes another id
// only when the server no longer knows its own, and never the id of another transaction.
void IAPManager::ReconcileWithServer(const Protocol::SListUnfulfilledPayments& list) {
    for (const Protocol::Payment& payment : list.payments()) {
        if (purchase && purchase->productId == payment.product_id()) continue;
        if (IsOfAnotherPlayer(payment.product_id())) continue;
        const UnfulfilledPayment record = unfulfilledPayments.Get(payment.product_id());
        const std::string& transactionId = payment.transaction_id();
        if (transactionId.empty()) {
            bool isListed =
                std::ranges::count(list.payments(), std::string(record.PaymentId), &Protocol::Payment::payment_id);
            if (!isListed && !record.PaymentId.empty() && record.Status != PaymentStatus::VERIFIED)
                SetUnfulfilledPaymentId(payment.product_id(), payment.payment_id());
        } else if (transactionId == record.TransactionId) {
            SetUnfulfilledPaymentId(payment.product_id(), payment.payment_id());
        } else if (WasGranted(transactionId) && ConfirmToStore(payment.product_id(), transactionId)) {
            // Its record was replaced before the fulfilment got through.
            Protocol::CFulfillPayment request;
            request.set_payment_id(payment.payment_id());
            APIManager::Instance().Send<Protocol::CFulfillPayment, Protocol::SFulfillPayment>(request, nullptr);
        }
    }
}

void IAPManager::VerifyUnfulfilledPayment(PurchaseResultCallback cb, const std::string& productId) {
    if (!isInitialized || Billing::Get().Products().empty() || unfulfilledPayments.IsEmpty())
        return cb(false, productId, nullptr, StoreFailureReason::SignatureInvalid);
    if (purchase) return cb(false, productId, nullptr, StoreFailureReason::DuplicateTransaction);
    auto found = std::ranges::find_if(unfulfilledPayments, [&](const auto& entry) {
        return (productId.empty() || entry.key == productId) && CanResume(entry.value);
    });
    if (found == unfulfilledPayments.end()) return cb(false, productId, nullptr, StoreFailureReason::Unknown);

    purchase = Purchase{.productId = found->key, .callback = std::move(cb)};
    bool isVerified = found->value.Status == PaymentStatus::VERIFIED && !IsOfAnotherPlayer(found->key);
    if (isVerified || WasGranted(found->value.TransactionId))
        addTask([this, id = found->key] { DoConfirmPendingPurchaseByID(id); });
    else
        VerifyPayment(verifyRetries);
}

}
