// Purchases and coupons. A payment is prepared before the store asks for money, verified with the store's receipt, and
// fulfilled once the player has the goods. Any receipt is good here; put in a fault with an error number for others.
#include "local/Game.h"
#include "protocol/coupon.pb.h"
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

bool Find(Game& game, const std::string& id, Payment& payment) {
    auto found = game.database.Run("SELECT " COLUMNS " FROM payments WHERE id = ? AND player = ?", {id, game.Player()});
    if (!found.empty()) payment = Read(found[0]);
    return !found.empty();
}

ErrorCode Prepare(Game& game, const CPreparePayment& request, SPreparePayment& response) {
    // Whoever changed his mind and comes again gets a new one.
    game.database.Run("DELETE FROM payments WHERE player = ? AND product = ? AND status = 0",
                      {game.Player(), request.product_id()});
    game.database.Run(
        "INSERT INTO payments (id, player, product, status) SELECT 'pay-' || (COALESCE(MAX(rowid), 0) + 1), ?, ?, 0 "
        "FROM payments",
        {game.Player(), request.product_id()});
    *response.mutable_payment() =
        Read(game.database.Run("SELECT " COLUMNS " FROM payments ORDER BY rowid DESC LIMIT 1")[0]);
    return SUCCESS;
}

ErrorCode Verify(Game& game, const CVerifyPayment& request, SVerifyPayment& response) {
    Payment payment;
    if (!Find(game, request.payment_id(), payment)) return PAYMENT_NOT_EXISTS_ERROR;
    if (payment.status() == Payment::FULFILLED) return PAYMENT_ALREADY_FULFILLED_ERROR;
    if (request.receipt().empty() || request.transaction_id().empty()) return PAYMENT_VERIFY_ERROR;
    payment.set_is_duplicate(
        !game.database.Run("SELECT 1 FROM payments WHERE transaction_id = ?", {request.transaction_id()}).empty());
    payment.set_transaction_id(request.transaction_id());
    payment.set_price_u_s(request.localized_price());
    payment.set_status(Payment::VERIFIED);
    game.database.Run("UPDATE payments SET transaction_id = ?, price = ?, status = ? WHERE id = ?",
                      {payment.transaction_id(), payment.price_u_s(), int64_t{payment.status()}, payment.payment_id()});
    *response.mutable_payment() = payment;
    return SUCCESS;
}

ErrorCode Fulfill(Game& game, const CFulfillPayment& request, SFulfillPayment& response) {
    Payment payment;
    if (!Find(game, request.payment_id(), payment)) return PAYMENT_NOT_EXISTS_ERROR;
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

// What was bought for good or for a month.
ErrorCode CheckOwned(Game& game, const CCheckSubPayments& request, SCheckSubPayments& response) {
    auto found =
        game.database.Run("SELECT transaction_id FROM payments WHERE player = ? AND product = ? AND status > 0 LIMIT 1",
                          {game.Player(), request.product_id()});
    if (found.empty()) return SUCCESS;
    auto& owned = *response.add_subscriptions();
    owned.set_product_id(request.product_id());
    owned.set_transaction_id(found[0].Text(0));
    owned.set_remaining_time(30ull * 24 * 3600 * 1000);
    return SUCCESS;
}

// The coupon ABC is the document coupon_ABC.
ErrorCode ClaimCoupon(Game& game, const CClaimCoupon& request, SClaimCoupon& response) {
    if (!game.Fill("coupon_" + request.coupon_id(), response)) return COUPON_NOT_EXISTS_ERROR;
    if (response.coupon().expire() && response.coupon().expire() < static_cast<uint64_t>(game.Now()))
        return COUPON_EXPIRE_ERROR;
    if (!game.database.Run("SELECT 1 FROM coupons WHERE id = ? AND player = ?", {request.coupon_id(), game.Player()})
             .empty())
        return COUPON_ALREADY_CLAIMED_ERROR;
    game.database.Run("INSERT INTO coupons (id, player) VALUES (?, ?)", {request.coupon_id(), game.Player()});
    return SUCCESS;
}

}

void AddPaymentHandlers(Game& game) {
    game.database.Run(
        "CREATE TABLE IF NOT EXISTS payments (id TEXT PRIMARY KEY, player INTEGER, product TEXT, transaction_id TEXT, "
        "price TEXT, status INTEGER)");
    game.database.Run("CREATE TABLE IF NOT EXISTS coupons (id TEXT, player INTEGER, PRIMARY KEY (id, player))");

    game.On<CPreparePayment, SPreparePayment>("POST", "/api/payment/prepare", Prepare);
    game.On<CVerifyPayment, SVerifyPayment>("POST", "/api/payment/verify", Verify);
    game.On<CFulfillPayment, SFulfillPayment>("POST", "/api/payment/fulfill", Fulfill);
    game.On<CListUnfulfilledPayments, SListUnfulfilledPayments>("GET", "/api/payment/unfulfilled", ListUnfulfilled);
    game.On<CCheckSubPayments, SCheckSubPayments>("GET", "/api/payment/check_subscription", CheckOwned);
    game.On<CClaimCoupon, SClaimCoupon>("POST", "/api/coupon/claim", ClaimCoupon);
}

}
