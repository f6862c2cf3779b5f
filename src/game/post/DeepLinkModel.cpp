#include "game/post/DeepLinkModel.h"

#include <algorithm>
#include <climits>

#include "game/economy/UserData.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/Preferences.h"
#include "protocol/EventNames.h"
#include "protocol/coupon.pb.h"
#include "protocol/error_code.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/PluginEvents.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/StorageManager.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

ResList CouponData::Rewards() const {
    ResList rewards;
    for (const auto& [id, count] : Items) rewards.push_back({id, count});
    return rewards;
}

void DeepLinkModel::OnWorking(const Sdk::DeepLinkEvent& deepLinkEvent) {
    std::string code = deepLinkEvent.rawData.Get("couponId");
    if (deepLinkEvent.route == "coupon" && !code.empty()) Preferences::SetText(CodeKey, code);
    Preferences::Delete(QueryKey);
    Preferences::Flush();
}

std::string DeepLinkModel::WaitingCode() {
    if (Preferences::Has(CodeKey)) return Preferences::GetText(CodeKey);
    std::string query = Preferences::GetText(QueryKey);
    return Sdk::Utils::ParseQueryString(query.find('?') == query.npos ? "?" + query : query).Get("couponId");
}

void DeepLinkModel::TryClaimCoupon() {
    const std::string couponId = WaitingCode();
    if (couponId.empty() || couponId == codeInFlight || !AccountManager::Instance().HasLogin()) return;

    Protocol::CClaimCoupon request;
    request.set_coupon_id(codeInFlight = couponId);
    APIManager::Instance().Send<Protocol::CClaimCoupon, Protocol::SClaimCoupon>(
        request,
        {this,
         [this, code = couponId](const Protocol::SClaimCoupon& response) {
             codeInFlight.clear();
             Pay(code, response.coupon());
         }},
        {this, [this, code = couponId](Protocol::ErrorCode error, const std::string&, const auto*) {
             codeInFlight.clear();
             if (error == Protocol::COUPON_NOT_EXISTS_ERROR || error == Protocol::COUPON_ALREADY_CLAIMED_ERROR ||
                 error == Protocol::COUPON_EXPIRE_ERROR)
                 Forget(code);
         }});
}

void DeepLinkModel::Pay(const std::string& code, const Protocol::Coupon& coupon) {
    CouponData data{coupon.title(), coupon.message()};
    for (const auto& reward : coupon.rewards()) {
        std::optional<int> id = ParseNumber<int>(reward.reward_type());
        if (!id) {
            Log::Warning("A coupon has the unknown reward \"{0}\"", reward.reward_type());
            continue;
        }
        int& count = data.Items[*id];
        count = static_cast<int>(std::min<int64_t>(int64_t{count} + reward.reward_value(), INT_MAX));
    }
    if (data.Items.IsEmpty()) return;

    // The server will not give this coupon a second time, so it goes to disk at once.
    ItemChangeReasonArgs reason(Protocol::ITEM_CHANGE_REASON_EMAIL_READ);
    reason.data1 = code;
    GameBIManager::Instance().SendMergeEvent(data.Rewards(), Protocol::MERGE_CHANGE_REASON_EMAIL_READ);
    UserData::Instance().AddRes(data.Rewards(), reason);
    StorageManager::Instance().SaveAndWait();
    Forget(code);
    CouponList.push_back(std::move(data));
    couponClaimed.Raise();
}

void DeepLinkModel::Forget(const std::string& code) {
    if (code != WaitingCode()) return;  // a newer link has arrived meanwhile
    Preferences::Delete(CodeKey);
    Preferences::Delete(QueryKey);
    Preferences::Flush();
}

bool DeepLinkModel::GiveCoupon() {
    if (CouponList.empty()) return false;
    CouponList.pop_front();
    return true;
}

}
