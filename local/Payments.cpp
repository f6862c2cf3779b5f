// Purchases. A payment is prepared before the store asks for money, verified with the store's receipt, and
// fulfilled once the player has the goods. Receipts are checked against the desktop's store.
#include "local/Game.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/device/DesktopBilling.h"
#include "protocol/payment.pb.h"

namespace Local {
namespace {

using namespace Protocol;

Payment Read(const Database::Row& row) {
    Payment payment;
    payment.set_payment_id(row.Text(0));
    payment.set_player_id(static_cast<uint64_t>(row.Int(1)));
    payment.set_product_id(row.Text(2));
    payment.set_transaction_id(row.Text(3));
    payment.set_price_u_s(row.Text(4));
    payment.set_status(static_cast<Payment::PaymentStatus>(row.Int(5)));
    payment.set_platform(PLATFORM_GOOGLE);
    payment.set_is_test(true);
    return payment;
}

#define COLUMNS "id, player, product, transaction_id, price, status"

bool FindPayment(Game& game, const std::string& id, Payment& payment) {
    auto found = game.database.Run("SELECT " COLUMNS " FROM payments WHERE id = ? AND player = ?", {id, game.Player()});
    if (!found.empty()) payment = Read(found[0]);
    return !found.empty();
}

// A device that comes again gets a new payment. Those of the player's other devices may be about to be paid.
ErrorCode Prepare(Game& game, const CPreparePayment& request, SPreparePayment& response) {
    std::string id =
        "pay-" + std::to_string(game.database.Run("SELECT COALESCE(MAX(rowid), 0) + 1 FROM payments")[0].Int(0));
    game.database.Run("INSERT INTO payments (id, player, product, status, device) VALUES (?, ?, ?, 0, ?)",
                      {id, game.Player(), request.product_id(), game.Device()});
    game.database.Run("DELETE FROM payments WHERE player = ? AND product = ? AND device = ? AND status = 0 AND id != ?",
                      {game.Player(), request.product_id(), game.Device(), id});
    FindPayment(game, id, *response.mutable_payment());
    return SUCCESS;
}

bool IsGenuine(const std::string& receipt, const std::string& product, const std::string& transaction) {
    return !transaction.empty() && receipt == ::Platform::DesktopBilling::ReceiptOf(product, transaction);
}

// One transaction pays for one payment. A client that lost its record may move it to a new one until it is fulfilled,
// and so may another player who has logged in on the device that paid.
ErrorCode Verify(Game& game, const CVerifyPayment& request, SVerifyPayment& response) {
    Payment payment;
    if (!FindPayment(game, request.payment_id(), payment)) return PAYMENT_NOT_EXISTS_ERROR;
    const std::string& transaction = request.transaction_id();
    if (!IsGenuine(request.receipt(), payment.product_id(), transaction)) return PAYMENT_VERIFY_ERROR;
    if (payment.status() != Payment::PREPARED && payment.transaction_id() != transaction)
        return PAYMENT_NOT_EXISTS_ERROR;

    auto earlier = game.database.Run("SELECT status FROM payments WHERE transaction_id = ?", {transaction});
    if (!earlier.empty()) {
        if (earlier[0].Int(0) == Payment::FULFILLED) return PAYMENT_ALREADY_FULFILLED_ERROR;
        game.database.Run("DELETE FROM payments WHERE transaction_id = ? AND id != ?",
                          {transaction, payment.payment_id()});
    }
    payment.set_is_duplicate(!earlier.empty());
    payment.set_transaction_id(transaction);
    payment.set_price_u_s(request.localized_price());  // the desktop's store charges dollars
    payment.set_status(Payment::VERIFIED);
    game.database.Run("UPDATE payments SET transaction_id = ?, price = ?, status = ? WHERE id = ?",
                      {transaction, payment.price_u_s(), int64_t{payment.status()}, payment.payment_id()});
    *response.mutable_payment() = payment;
    return SUCCESS;
}

ErrorCode Fulfill(Game& game, const CFulfillPayment& request, SFulfillPayment& response) {
    Payment payment;
    if (!FindPayment(game, request.payment_id(), payment)) return PAYMENT_NOT_EXISTS_ERROR;
    payment.set_status(Payment::FULFILLED);
    game.database.Run("UPDATE payments SET status = ? WHERE id = ?", {int64_t{payment.status()}, payment.payment_id()});
    *response.mutable_payment() = payment;
    return SUCCESS;
}

ErrorCode ListUnfulfilled(Game& game, const CListUnfulfilledPayments&, SListUnfulfilledPayments& response) {
    for (const auto& row : game.database.Run(
             "SELECT " COLUMNS " FROM payments WHERE player = ? AND status < 2 ORDER BY rowid", {game.Player()}))
        *response.add_payments() = Read(row);
    return SUCCESS;
}

// What was bought for good or for a month. A receipt counts whoever shows it, since it belongs to the store account.
// Without one the answer names what this player has shown receipts for.
ErrorCode CheckOwned(Game& game, const CCheckSubPayments& request, SCheckSubPayments& response) {
    const std::string& product = request.product_id();
    if (!product.empty()) {
        ::Platform::JsonValue receipt;
        if (!::Platform::ReadJson(request.receipt(), receipt)) return PAYMENT_VERIFY_ERROR;
        auto transaction = receipt["TransactionID"].As<std::string>();
        if (!IsGenuine(request.receipt(), product, transaction)) return PAYMENT_VERIFY_ERROR;
        game.database.Run("INSERT OR REPLACE INTO kept VALUES (?, ?, ?)", {game.Player(), product, transaction});
    }
    for (const auto& row :
         game.database.Run("SELECT product, transaction_id FROM kept WHERE player = ?", {game.Player()})) {
        if (!product.empty() && row.Text(0) != product) continue;
        auto& owned = *response.add_subscriptions();
        owned.set_product_id(row.Text(0));
        owned.set_transaction_id(row.Text(1));
        owned.set_remaining_time(30ull * 24 * 3600 * 1000);
    }
    return SUCCESS;
}

}

void AddPaymentHandlers(Game& game) {
    game.database.Run(
        "CREATE TABLE IF NOT EXISTS payments (id TEXT PRIMARY KEY, player INTEGER, product TEXT, transaction_id TEXT, "
        "price TEXT, status INTEGER)");
    if (game.database.Run("SELECT 1 FROM pragma_table_info('payments') WHERE name = 'device'").empty())
        game.database.Run("ALTER TABLE payments ADD COLUMN device TEXT");
    game.database.Run(
        "CREATE TABLE IF NOT EXISTS kept (player INTEGER, product TEXT, transaction_id TEXT, PRIMARY KEY (player, "
        "product))");

    game.On<CPreparePayment, SPreparePayment>("POST", "/api/payment/prepare", Prepare);
    game.On<CVerifyPayment, SVerifyPayment>("POST", "/api/payment/verify", Verify);
    game.On<CFulfillPayment, SFulfillPayment>("POST", "/api/payment/fulfill", Fulfill);
    game.On<CListUnfulfilledPayments, SListUnfulfilledPayments>("GET", "/api/payment/unfulfilled", ListUnfulfilled);
    game.On<CCheckSubPayments, SCheckSubPayments>("GET", "/api/payment/check_subscription", CheckOwned);
}

}
