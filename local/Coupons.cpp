// Coupons. The document "coupons" holds them by code: a title and a message by locale, amounts by reward id, and
// perhaps "expire" (server milliseconds) and "limit" (claims in all). Each player can claim a coupon once; claiming it
// again is answered like the first time, for the first answer may have got lost.
#include "local/Game.h"
#include "platform/data/Json.h"
#include "protocol/coupon.pb.h"

namespace Local {
namespace {

using namespace Protocol;

ErrorCode ClaimCoupon(Game& game, const CClaimCoupon& request, SClaimCoupon& response) {
    const std::string &code = request.coupon_id(), json = game.Document("coupons");
    Platform::JsonValue coupons;
    if (json.empty() || !Platform::ReadJson(json, coupons) || !coupons.Has(code)) return COUPON_NOT_EXISTS_ERROR;
    const Platform::JsonValue& offer = coupons[code];
    if (game.database.Run("SELECT 1 FROM coupons WHERE id = ? AND player = ?", {code, game.Player()}).empty()) {
        if (game.Now() >= offer["expire"].As<int64_t>(INT64_MAX)) return COUPON_EXPIRE_ERROR;
        int64_t claims = game.database.Run("SELECT COUNT(*) FROM coupons WHERE id = ?", {code})[0].Int(0);
        if (claims >= offer["limit"].As<int64_t>(INT64_MAX)) return COUPON_NO_MORE_ERROR;
        game.database.Run("INSERT INTO coupons (id, player) VALUES (?, ?)", {code, game.Player()});
    }
    Coupon& coupon = *response.mutable_coupon();
    coupon.set_coupon_id(code);
    coupon.set_title(game.InPlayersLanguage(offer["title"]));
    coupon.set_message(game.InPlayersLanguage(offer["message"]));
    for (const auto& [id, amount] : offer["rewards"]) {
        Coupon::Reward& reward = *coupon.add_rewards();
        reward.set_reward_type(id);
        reward.set_reward_value(amount.As<uint32_t>());
    }
    return SUCCESS;
}

}

void AddCouponHandlers(Game& game) {
    game.database.Run("CREATE TABLE IF NOT EXISTS coupons (id TEXT, player INTEGER, PRIMARY KEY (id, player))");
    game.On<CClaimCoupon, SClaimCoupon>("POST", "/api/coupon/claim", ClaimCoupon);
}

}
