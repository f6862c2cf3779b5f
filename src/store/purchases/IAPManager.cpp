/*
 * Runs a purchase as a chain of asynchronous steps, each started by the answer to the one before.
 * What the chain knows lies in two places: `purchase` holds the state of this run, and the record
 * and owner kept by product id survive a restart. The store's calls are queued and run in OnFrame,
 * which also times a silent store and looks for interrupted purchases. Endings go through
 * EndPurchase, which frees the single slot. Most steps read `purchase` and Record() without a
 * test, so they may run only while a purchase is in progress.
 */
#include "store/purchases/IAPManager.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "framework/Presence.h"
#include "platform/core/Clock.h"
#include "platform/core/Number.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/time/Timers.h"
#include "protocol/bi.pb.h"
#include "protocol/error_code.pb.h"
#include "protocol/payment.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SocialPurchaseLog.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "store/purchases/IAPUtils.h"
#include "store/purchases/PurchaseLedger.h"

namespace Game {

namespace {

using Detail = Protocol::BiEventCommon;
using PurchaseLedger::Stage;

// The patience is counted only while the store's sheet is closed; see WatchStore.
constexpr double initRetrySeconds = 5, storePatienceSeconds = 25;
constexpr const char* initTimer = "TryInit";

struct StepFacts {
    std::string product, payment, transaction, data;
};

void ReportStep(Detail::IapStep step, const StepFacts& facts = {}) {
    Protocol::BiEventCommon event;
    auto& detail = *event.mutable_iap_detail();
    detail.set_iap_step(step);
    detail.set_product_id(facts.product);
    detail.set_payment_id(facts.payment);
    detail.set_transaction_id(facts.transaction);
    detail.set_data(facts.data);
    BIManager::Instance().SendCommonEvent(event);
}

void ReportStep(Detail::IapStep step, const UnfulfilledPayment& record, const std::string& data) {
    ReportStep(step, {record.ProductId, record.PaymentId, record.TransactionId, data});
}

// The caller asks PurchaseLedger first, so that a transaction verified again is not added again. A
// price that cannot be read adds 0 cents but still raises the count.
void CountRevenue(const Protocol::Payment& payment) {
    float dollars = ParseNumber<float>(payment.price_u_s()).value_or(0);
    // Rounding matters because the price is a float: 4.99 times 100 gives about 498.99998, which a
    // plain cast would cut to 498. The lower bound of 0 keeps a negative price from wrapping into
    // a huge unsigned number.
    auto cents = static_cast<uint64_t>(std::max(0LL, std::llrint(dollars * 100)));  // halves go to the even neighbour
    auto& common = SavedCommon();
    common.revenueUSDCents += cents;
    common.activeData->activeRevenueUSDCents += cents;
    common.lastRevenueTime = Clock::DeviceMs();
    ++common.revenueCount;
}

// A test payment reaches the first two services with its isTest mark, but it is kept out of the
// social purchase log, which gets no such mark.
void ReportToOutsideServices(const StoreProduct& product, const Protocol::Payment& payment) {
    JsonValue info;
    info.Set("price", product.localizedPrice);
    info.Set("currency", product.isoCurrencyCode);
    info.Set("transactionId", payment.transaction_id());
    info.Set("isTest", payment.is_test());
    info.Set("productId", product.id);
    TrackingParameters facts;
    for (const auto& [name, value] : info) facts[name] = value.As<std::string>();
    if (auto* attribution = AttributionService::Find()) attribution->TrackEvent("purchase", facts);
    if (auto* mobile = MobileServices::Find()) mobile->TrackEvent("purchase", {{"param", WriteJson(info)}});
    if (!payment.is_test())
        SocialPurchaseLog::Get().LogPurchase(product.localizedPrice, product.isoCurrencyCode,
                                             {{"transactionId", payment.transaction_id()}, {"productId", product.id}});
    BIManager::Instance().onThirdPartyTracking(product.id);
}

}

// ---- The catalogue

void IAPManager::InitImmediately() {
    Every(this, initTimer, initRetrySeconds, initRetrySeconds, [this] { TryInit(); });
    EventManager::Subscribe<ProfileDiscardedEvent>({this, &IAPManager::OnProgressDiscarded});
}

// Runs on the timer until the store is ready, then stops the timer. Init takes its lists by value,
// so passing the members copies them before they are overwritten.
void IAPManager::TryInit() {
    if (isInitialized) return CancelEvery(this, initTimer);
    if (APIManager::Instance().HasNetwork() && !isInitializing)
        Init(consumableProductIds, nonconsumableProductIds, subProductIds);
}

void IAPManager::Init(ProductIds consumables, ProductIds nonconsumables, ProductIds subscriptions) {
    if (isInitialized) return;
    isInitializing = true;
    consumableProductIds = std::move(consumables);
    nonconsumableProductIds = std::move(nonconsumables);
    subProductIds = std::move(subscriptions);
    // The records must be loaded before the store connects, because its reports are matched
    // against them.
    LoadUnfulfilledPayments();
    InitStorePurchasing();
}

void IAPManager::InitStorePurchasing() {
    if (!consumableProductIds.empty()) {
        std::vector<ProductDefinition> products;
        for (const auto& id : consumableProductIds) products.push_back({id, BillingKind::Consumable});
        for (const auto& id : nonconsumableProductIds) products.push_back({id, BillingKind::NonConsumable});
        for (const auto& id : subProductIds) products.push_back({id, BillingKind::Subscription});
        Billing::Get().Initialize(std::move(products), *this);
    }
    ReportStep(Detail::IAP_STEP_INITIALIZE,
               {.data = Format("consumableProductIdsCount = {0} nonconsumableProductIdsCount = {1}",
                               consumableProductIds.size(), nonconsumableProductIds.size())});
}

void IAPManager::OnInitialized() {
    addTask([this] {
        isInitializing = false;
        isInitialized = true;
        for (const StoreProduct& product : Billing::Get().Products()) {
            if (product.localizedPriceString.empty()) continue;
            // A consumable with a receipt is one that was paid and not yet confirmed;
            // ConfirmToStore clears its flag again.
            ownedFlags[product.id] = product.HasReceipt();
            if (!IAPUtils::Has_Inited) IAPUtils::TakeCurrency(product);
        }
        // Comes after isInitialized and the flags are set, so that listeners can already look up
        // products.
        EventManager::Trigger(IAPInitialized{});
        ReportStep(Detail::IAP_STEP_INITIALIZE_SUCCESS);
    });
}

void IAPManager::OnInitializeFailed(InitializationFailureReason reason, const std::string& message) {
    addTask([this, reason, message] {
        // Lets the next tick of the timer try again.
        isInitializing = false;
        ReportStep(Detail::IAP_STEP_INITIALIZE_FAILURE,
                   {.data = NameOf(reason) + (message.empty() ? "" : " " + message)});
    });
}

const std::vector<StoreProduct>* IAPManager::GetAllProductInfo() const {
    return isInitialized ? &Billing::Get().Products() : nullptr;
}

const StoreProduct* IAPManager::FindProduct(const std::string& productId) const {
    return isInitialized ? Billing::Get().FindProduct(productId) : nullptr;
}

// Searches the lists given to Init and not the store's catalogue, so it works before the store has
// answered. An id in two lists gets the kind of the first.
IAPManager::EProductType IAPManager::GetProductTypeByProductId(const std::string& productId) const {
    if (productId.empty()) return EProductType::UNKNOWN;
    if (std::ranges::count(consumableProductIds, productId)) return EProductType::CONSUMABLE;
    if (std::ranges::count(nonconsumableProductIds, productId)) return EProductType::NONCONSUMABLE;
    if (std::ranges::count(subProductIds, productId)) return EProductType::SUBSCRIPTION;
    return EProductType::UNKNOWN;
}

// ---- Every frame

void IAPManager::addTask(std::function<void()> task) {
    std::lock_guard lock(callbackLock);
    callbackActionQueue.push_back(std::move(task));
}

void IAPManager::OnFrame() {
    for (;;) {
        // The lock is given up before the task runs, because a task may call addTask itself and
        // the mutex cannot be locked twice by one thread. Tasks added that way still run in this
        // frame.
        std::unique_lock lock(callbackLock);
        if (callbackActionQueue.empty()) break;
        auto task = std::move(callbackActionQueue.front());
        callbackActionQueue.pop_front();
        lock.unlock();
        Guarded("a step of a purchase", task);
    }
    // Comes after the queue, so that an answer that has just arrived ends the wait before more
    // time is counted.
    WatchStore(Clock::FrameTime());

    checkPendingPurchaseClock += Clock::FrameTime();
    // While a purchase runs the clock keeps growing, but nothing is announced.
    if (checkPendingPurchaseClock < checkPendingPurchaseInterval || purchase) return;
    checkPendingPurchaseClock = 0;
    if (const UnfulfilledPayment* record = CheckPendingPurchase())
        EventManager::Trigger(UnfulfilledPaymentPending{*record});
}

// ---- Preparing

void IAPManager::PurchaseProduct(const std::string& productId, PurchaseResultCallback cb,
                                 const std::string& newAttribution, const std::string& userData) {
    ReportStep(Detail::IAP_STEP_START, {.product = productId});
    // The refusals call cb directly. Abort would not do here, since it ends whatever purchase is
    // in progress, and that may be another one.
    if (!isInitialized) return cb(false, productId, nullptr, StoreFailureReason::PurchasingUnavailable);
    if (purchase) return cb(false, productId, nullptr, StoreFailureReason::DuplicateTransaction);
    const StoreProduct* product = FindProduct(productId);
    if (!product || !product->availableToPurchase)
        return cb(false, productId, nullptr, StoreFailureReason::ProductUnavailable);
    // A new record would replace the only note of a payment.
    if (IsProductAlreadyOwned(productId))
        return cb(false, productId, nullptr, StoreFailureReason::ExistingPurchasePending);
    // Another player has the goods of the last one. Without its record the store's next report would bring them again.
    const std::string last = GetTransactionId(productId);
    // ConfirmToStore returns false if the save did not reach the disk. The old record then has to
    // stay, so the new purchase is refused.
    if (IsOfAnotherPlayer(productId) && WasGranted(last) && !ConfirmToStore(productId, last))
        return cb(false, productId, nullptr, StoreFailureReason::ExistingPurchasePending);

    // From here on the slot is taken, and each failure must go through Abort to free it and tell
    // the player.
    purchase = Purchase{.productId = productId, .callback = std::move(cb)};
    // An empty attribution keeps the one already held, and VerifyPayment sends whatever is held.
    if (!newAttribution.empty()) attribution = newAttribution;
    // Runs when the server has answered, so it keeps its own copies of the product id and user
    // data.
    auto begin = [this, productId, userData, buyer = LifeRef(Presence::Owner())](const std::string& paymentId) {
        if (!buyer.IsAlive()) return Abort(StoreFailureReason::Unknown);  // the sheet would lie over the login
        // Must be read before the next line clears the owner. An order of another player is not
        // carried over.
        const std::string orderBefore = IsOfAnotherPlayer(productId) ? std::string() : owners[productId].order;
        PaymentOwner& owner = owners[productId] = {};
        owner.player = Player();
        owner.order = paymentId;
        owner.orderBefore = orderBefore;
        UnfulfilledPayment& record = Record() = {};
        record.PaymentId = paymentId;
        record.ProductId = productId;
        record.UserData = userData;
        // Saved before the store opens, so that a payment reported after a restart finds its
        // payment id, its user data and its buyer.
        SaveUnfulfilledPayments();
        stepFinished.Raise(Step::Prepared);
        OpenStore();
    };
    PreparePayment(begin, StoreFailureReason::ProductUnavailable);
}

// Turns false as soon as the callback has been taken, although the purchase may still be in
// progress while it is confirmed and fulfilled.
bool IAPManager::IsResultComing(const std::string& productId) const {
    return purchase && purchase->productId == productId && purchase->callback;
}

// Serves a new purchase, and also VerifyPayment when a receipt has no usable payment id. The slot
// must be taken, as both answers read `purchase`.
void IAPManager::PreparePayment(std::function<void(const std::string&)> onPrepared, StoreFailureReason reasonOnError) {
    Protocol::CPreparePayment request;
    request.set_product_id(purchase->productId);
    APIManager::Instance().Send<Protocol::CPreparePayment, Protocol::SPreparePayment>(
        request,
        {this,
         [this, onPrepared](const Protocol::SPreparePayment& answer) {
             const std::string& id = answer.payment().payment_id();
             ReportStep(Detail::IAP_STEP_PREPARE, {.product = purchase->productId, .payment = id, .data = "success"});
             onPrepared(id);
         }},
        {this, [this, reasonOnError](Protocol::ErrorCode, const std::string& message, const auto*) {
             ReportStep(Detail::IAP_STEP_PREPARE, {.product = purchase->productId, .data = message});
             Abort(reasonOnError);
         }});
}

// ---- At the store

void IAPManager::OpenStore() {
    // TakeReport and TakeFailure act on this purchase only while the flag is set, and WatchStore
    // counts only then.
    purchase->waitsForStore = true;
    // The store gets the server's payment id as the order of the purchase.
    Billing::Get().InitiatePurchase(purchase->productId, owners[purchase->productId].order);
    ReportStep(Detail::IAP_STEP_INITIATE, {.product = purchase->productId});
}

// A store that stays silent must not close the shop. If it reports the purchase after all, the record is still there.
void IAPManager::WatchStore(double seconds) {
    // Time with the sheet open is not counted. After 20 silent seconds, three minutes at the sheet
    // and 5 more seconds, the sum is 25 and the purchase is given up.
    if (!purchase || !purchase->waitsForStore || Billing::Get().IsSheetOpen()) return;
    purchase->secondsWaited += seconds;
    if (purchase->secondsWaited < storePatienceSeconds) return;
    ReportStep(Detail::IAP_STEP_FAILURE, {.product = purchase->productId, .data = "store_did_not_answer"});
    Abort(StoreFailureReason::Unknown);
}

PurchaseProcessingResult IAPManager::ProcessPurchase(const StoreProduct& product) {
    addTask([this, product] { TakeReport(product); });
    // Pending keeps the purchase open at the store until ConfirmToStore closes it. The task holds
    // its own copy of the product, since it runs after this call has returned.
    return PurchaseProcessingResult::Pending;
}

// Sorts a report three ways: the payment that the purchase in progress waits for goes to the
// server, a repeat of that purchase's own transaction is dropped, and the rest is left to
// AdoptReports.
void IAPManager::TakeReport(const StoreProduct& product) {
    ownedFlags[product.id] = true;
    ReportStep(Detail::IAP_STEP_CALLBACK,
               {.product = product.id, .transaction = product.transactionId, .data = product.receipt});
    // Without a transaction id and a receipt there is nothing to send to the server.
    if (product.transactionId.empty() || !product.HasReceipt())
        return Log::Error("IAPManager: the store reported {0} without a receipt", product.id);

    bool isAwaited = purchase && purchase->waitsForStore && purchase->productId == product.id;
    // The store may repeat an old transaction of the same product. If its goods were already
    // given, it must not pass for the new payment, so the purchase goes on waiting.
    if (isAwaited && !WasGranted(product.transactionId)) {
        // Stops the count in WatchStore, so that a slow server cannot set off the store's timeout.
        purchase->waitsForStore = false;
        Record().TransactionId = product.transactionId;
        Record().Receipt = product.receipt;
        stepFinished.Raise(Step::Charged);
        return VerifyPayment(verifyRetries);
    }
    if (purchase && purchase->productId != product.id)
        ReportStep(Detail::IAP_STEP_CALLBACK,
                   {.product = product.id,
                    .transaction = product.transactionId,
                    .data = "purchasingProductId:" + purchase->productId + " not equal productId:" + product.id});
    if (!purchase && !unfulfilledPayments.Has(product.id))
        ReportStep(Detail::IAP_STEP_CALLBACK, {.product = product.id, .data = "purchase_not_in_progress"});

    // The purchase in progress takes care of its own transaction.
    if (purchase && GetTransactionId(purchase->productId) == product.transactionId) return;
    // Kept in a list because the slot may be taken now; EndPurchase calls AdoptReports again when
    // it is free.
    reports.push_back(product);
    AdoptReports();
}

void IAPManager::OnPurchaseFailed(const StoreProduct& product, StoreFailureReason reason) {
    addTask([this, product, reason] { TakeFailure(product, reason); });
}

void IAPManager::TakeFailure(const StoreProduct& product, StoreFailureReason reason) {
    const Billing::Error error = Billing::Get().LastError();
    std::string text =
        Format("OnPurchaseFailed product = {0} reason = {1} error_code = {2}", product.id, NameOf(reason), error.code);
    if (!error.description.empty()) text += " description = " + error.description;
    Log::Info("{0}", text);
    ReportStep(Detail::IAP_STEP_FAILURE,
               {.product = product.id, .data = NameOf(reason) + (reason == StoreFailureReason::Unknown ? text : "")});
    // A failure of another product, or one that comes after the wait has ended, is reported above
    // but must not end the purchase in progress.
    if (!purchase || !purchase->waitsForStore || purchase->productId != product.id) return;

    // The store still holds an earlier purchase of this consumable. If its goods are due, it takes this one's place.
    if (reason == StoreFailureReason::DuplicateTransaction && product.kind == BillingKind::Consumable &&
        product.HasReceipt()) {
        // The flag waitsForStore is still set, so TakeReport accepts the earlier transaction as
        // the payment of this purchase and verifies it.
        if (!WasGranted(product.transactionId)) return TakeReport(product);
        // The goods were given before, so the transaction is only confirmed to make the store let
        // go of it. This attempt still fails, and the player can try again.
        if (ConfirmToStore(product.id, product.transactionId))
            ReportStep(Detail::IAP_STEP_FAILURE,
                       {.product = product.id, .data = "duplicate_transaction_not_owned_confirm"});
    }
    Abort(reason);
}

void IAPManager::OnDeferred(const StoreProduct& product) {
    Log::Info("Purchase deferred: {0}", product.id);
    BIManager::Instance().SendException(std::runtime_error("iOS延时处理，暂未实现"));
}

// ---- Verifying

void IAPManager::VerifyPayment(int leftRetryCount) {
    UnfulfilledPayment& record = Record();
    const StoreProduct* product = FindProduct(record.ProductId);
    if (!product) {
        ReportStep(Detail::IAP_STEP_FAILURE, {.product = record.ProductId, .data = "not_available_to_purchase"});
        // Without pending, EndPurchase does not count this purchase as stuck and lets the next one
        // follow at once.
        record.pending = false;
        return Abort(StoreFailureReason::ProductUnavailable);
    }
    // The server verifies only the player's own payments. The receipt is good for a new one.
    if (IsOfAnotherPlayer(record.ProductId)) record.PaymentId.clear();
    if (record.PaymentId.empty()) {
        // The player is noted when the payment is asked for, since the new payment is prepared for
        // that player.
        auto verify = [this, leftRetryCount, player = Player()](const std::string& paymentId) {
            if (paymentId.empty()) return Abort(StoreFailureReason::Unknown);
            // The owner must be set before VerifyPayment runs again. Otherwise it would still see
            // another player's record, clear the new id and prepare one payment after another.
            owners[purchase->productId].player = player;
            Record().PaymentId = paymentId;
            VerifyPayment(leftRetryCount);
        };
        return PreparePayment(verify, StoreFailureReason::Unknown);
    }
    // Must be worked out before the status changes. A record that is still PREPARED and not
    // pending gives false at the first request; a retry finds BEFORE_VERIFIED and gives true.
    purchase->mayBeVerified = record.Status != PaymentStatus::PREPARED || record.pending;
    record.Status = PaymentStatus::BEFORE_VERIFIED;
    // Saved before the request leaves, so that after a restart the status shows that the server
    // may already have verified it.
    SaveUnfulfilledPayments();

    Protocol::CVerifyPayment request;
    request.set_payment_id(record.PaymentId);
    request.set_transaction_id(record.TransactionId);
    request.set_receipt(record.Receipt);
    request.set_iso_currency_code(product->isoCurrencyCode);
    request.set_localized_price(NumberText(product->localizedPrice));
    request.set_attribution(attribution);
    APIManager::Instance().Send<Protocol::CVerifyPayment, Protocol::SVerifyPayment>(
        request, {this, [this](const Protocol::SVerifyPayment& answer) { OnVerified(answer.payment()); }},
        {this, [this, leftRetryCount](Protocol::ErrorCode error, const std::string& message, const auto*) {
             ReportStep(Detail::IAP_STEP_VERIFY, Record(), message);
             OnVerifyError(error, leftRetryCount);
         }});
}

void IAPManager::OnVerified(const Protocol::Payment& payment) {
    UnfulfilledPayment& record = Record();
    ReportStep(Detail::IAP_STEP_VERIFY, record, payment.is_duplicate() ? "duplicate" : "success");
    record.Status = PaymentStatus::VERIFIED;
    SaveUnfulfilledPayments();
    // Queued before the counting and reporting, so delivery no longer depends on how they go. It
    // runs as a task of its own in OnFrame.
    addTask([this, id = purchase->productId] { DoConfirmPendingPurchaseByID(id); });
    // Keyed by the transaction, so a receipt that is verified again after a restart does not raise
    // the revenue twice.
    if (PurchaseLedger::Advance(record.TransactionId, Stage::Counted)) {
        CountRevenue(payment);
        if (const StoreProduct* product = FindProduct(record.ProductId)) ReportToOutsideServices(*product, payment);
    }
    stepFinished.Raise(Step::Verified);
}

void IAPManager::OnVerifyError(Protocol::ErrorCode error, int leftRetryCount) {
    UnfulfilledPayment& record = Record();
    // An old record may name a payment that was closed since. The receipt is still good for a new one.
    if (error == Protocol::PAYMENT_NOT_EXISTS_ERROR && purchase->mayBeVerified && leftRetryCount == verifyRetries) {
        // The empty id makes VerifyPayment prepare a new payment. This happens only at the first
        // answer, when the count is 3; the next request carries 2, so a second
        // PAYMENT_NOT_EXISTS_ERROR counts as a refusal.
        record.PaymentId.clear();
        return VerifyPayment(leftRetryCount - 1);
    }
    // Three outcomes: a refusal is final and saved as VERIFYFAILED, a payment that the store has
    // not settled is left without the pending mark, and any other error marks the record as
    // pending so that it can be resumed later.
    switch (error) {
        case Protocol::PAYMENT_NOT_EXISTS_ERROR:
        case Protocol::PAYMENT_ALREADY_FULFILLED_ERROR:
        case Protocol::PAYMENT_VERIFY_ERROR:
        case Protocol::PAYMENT_VERIFY_PURCHASE_CANCELED: {
            bool isCancelled = error == Protocol::PAYMENT_VERIFY_PURCHASE_CANCELED;
            purchase->failureReason =
                isCancelled ? StoreFailureReason::UserCancelled : StoreFailureReason::PaymentDeclined;
            // Only these two say that nothing is owed. After the other refusals the player may
            // still have paid, so DoConfirmPurchaseFailedByID does not confirm those to the store.
            purchase->isVoid = isCancelled || error == Protocol::PAYMENT_ALREADY_FULFILLED_ERROR;
            record.Status = PaymentStatus::VERIFYFAILED;
            SaveUnfulfilledPayments();
            break;
        }
        case Protocol::PAYMENT_VERIFY_PURCHASE_PENDING:
            purchase->failureReason = StoreFailureReason::ExistingPurchasePending;
            record.pending = false;
            break;
        default: record.pending = true;
    }
    // Retries follow without a delay. Starting from verifyRetries = 3, the counts are 3, 2, 1 and
    // 0, which makes four requests at most before the failure is told.
    if (leftRetryCount >= 1 && record.Status != PaymentStatus::VERIFYFAILED) return VerifyPayment(leftRetryCount - 1);
    addTask([this, id = purchase->productId] { DoConfirmPurchaseFailedByID(id); });
}

// ---- Delivering

void IAPManager::DoConfirmPendingPurchaseByID(const std::string& productId) {
    const std::string transactionId = Record().TransactionId;
    Record().pending = true;  // whatever stops it from here on, the periodic check takes it up again
    // Skipped when an earlier run gave the goods but did not get as far as confirming or
    // fulfilling; only those steps are then made up for.
    if (!WasGranted(transactionId)) {
        // Without a callback nobody would hand out the goods. A canGrant that is not set does not
        // hold anything back.
        if (!purchase->callback || (canGrant && !canGrant(productId))) {
            Log::Warning("IAPManager: {0} is paid and waits until its goods can be handed out", productId);
            return Abort(StoreFailureReason::ExistingPurchasePending);
        }
        // Marked before the callback runs, so that a repeated step does not find the goods still
        // due while they are being handed out.
        PurchaseLedger::Advance(transactionId, Stage::Granted);
        // Another device that began the payment may know only this number of it.
        const StoreProduct* product = FindProduct(productId);
        // The catalogue entry may tell of a different transaction by now, and then its order must
        // not be marked.
        if (product && product->transactionId == transactionId && !product->order.empty())
            PurchaseLedger::Advance(product->order, Stage::Granted);
        owners[productId].player = Player();
        owners[productId].isGranted = true;
        SaveUnfulfilledPayments();
        // The callback hands out the goods before it returns, so the save in ConfirmToStore below
        // includes them.
        TellResult(true);
        stepFinished.Raise(Step::Granted);
    }
    purchase->callback = nullptr;  // an earlier run has told the player
    // If the save failed, the pending record stays. When it is resumed, WasGranted leads past the
    // goods and straight to this line.
    if (!ConfirmToStore(productId, transactionId)) return EndPurchase();
    FulfillPayment();
}

// A refused receipt is not confirmed, because the player may have paid: the store reports it again at the next start,
// and refunds it in the end.
void IAPManager::DoConfirmPurchaseFailedByID(const std::string& productId) {
    TellResult(false);
    // The server has not decided yet, so the record stays for a later attempt.
    if (Record().Status != PaymentStatus::VERIFYFAILED) return EndPurchase();
    if (purchase->isVoid) ConfirmToStore(productId, Record().TransactionId);
    // If an earlier request may have succeeded, fulfilling could close a payment whose goods are
    // still owed. A PAYMENT_VERIFY_ERROR at the first request of a new purchase therefore fulfils
    // the payment, while the same error at a retry only drops the record.
    if (purchase->isVoid || !purchase->mayBeVerified) return FulfillPayment();
    RemoveRecord();
    EndPurchase();
}

// The store forgets the purchase now, so the save must be on disk first.
bool IAPManager::ConfirmToStore(const std::string& productId, const std::string& transactionId) {
    // On false the store has been told nothing, so it goes on reporting the purchase and the
    // caller can repeat the step later.
    if (!StorageManager::Instance().SaveAndWait()) return false;
    stepFinished.Raise(Step::Saved);
    Billing::Get().ConfirmPendingPurchase(transactionId);
    // A consumable can be bought again once it is confirmed; the other kinds stay owned.
    if (GetProductTypeByProductId(productId) == EProductType::CONSUMABLE) ownedFlags[productId] = false;
    stepFinished.Raise(Step::Confirmed);
    return true;
}

void IAPManager::FulfillPayment() {
    Protocol::CFulfillPayment request;
    request.set_payment_id(Record().PaymentId);
    APIManager::Instance().Send<Protocol::CFulfillPayment, Protocol::SFulfillPayment>(
        request,
        {this,
         [this](const Protocol::SFulfillPayment&) {
             // Must come before RemoveRecord, since it reads the record.
             ReportStep(Detail::IAP_STEP_FULFILL, Record(), "success");
             stepFinished.Raise(Step::Fulfilled);
             RemoveRecord();
             EndPurchase();
         }},
        {this, [this](Protocol::ErrorCode error, const std::string& message, const auto*) {
             ReportStep(Detail::IAP_STEP_FULFILL, Record(), message);
             bool isClosed =
                 error == Protocol::PAYMENT_NOT_EXISTS_ERROR || error == Protocol::PAYMENT_ALREADY_FULFILLED_ERROR;
             // After any other error the record of a granted purchase stays. When it is resumed,
             // the goods are skipped and the fulfilment is sent again.
             if (isClosed || Record().Status == PaymentStatus::VERIFYFAILED) RemoveRecord();
             EndPurchase();
         }});
}

// ---- Ending

void IAPManager::TellResult(bool success) {
    // Emptied before the call, so the result is told once even if the callback leads back here.
    // The slot is still taken meanwhile: a PurchaseProduct from inside the callback is refused as
    // a duplicate.
    PurchaseResultCallback callback = std::exchange(purchase->callback, nullptr);
    const std::string productId = purchase->productId;
    Guarded("the result of a purchase",
            [&] { callback(success, productId, FindProduct(productId), purchase->failureReason); });
}

// Touches neither the record nor the store, so a purchase that was paid can still be resumed. It
// needs a purchase in progress.
void IAPManager::Abort(StoreFailureReason reason) {
    purchase->failureReason = reason;
    TellResult(false);
    EndPurchase();
}

// The next interrupted purchase follows at once, unless this one is stuck and the next would fare no better.
void IAPManager::EndPurchase() {
    // Uses Find because the record may be gone by now, and Record() would create an empty one. It
    // must also come before the reset, which destroys the product id.
    const UnfulfilledPayment* record = unfulfilledPayments.Find(purchase->productId);
    bool isStuck = record && record->pending && CanResume(*record);
    purchase.reset();
    // Set to 60, the clock makes the next OnFrame look for an interrupted purchase at once; set to
    // 0, it waits a full 60 seconds.
    checkPendingPurchaseClock = isStuck ? 0 : checkPendingPurchaseInterval;
    // Comes after the reset, because a waiting report can only be taken up when the slot is free.
    AdoptReports();
}

}

// Matches the extern declaration in the header: the manager's template code for this class is
// generated here and other sources link to it.
template class Framework::Manager<Game::IAPManager>;
