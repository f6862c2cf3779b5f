#include "game/post/DeepLinkModel.h"

#include <algorithm>
#include <climits>

#include "common/text/Parsing.h"
#include "game/economy/UserData.h"
#include "game/post/Gifts.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/Preferences.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/coupon.pb.h"
#include "protocol/error_code.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/PluginEvents.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

constexpr double retrySeconds = 30;
// In the save, followed by the code: a claim that has no answer yet, and a coupon that was paid.
const std::string CouponClaim = "couponClaim:", CouponPaid = "couponPaid:";
constexpr const char* AnswerTold = "told";  // the value of a claim that waits although the player knows the answer

auto& CouponNotes() {
    return SavedCommon().extensions;
}

}

ResList CouponData::Rewards() const {
    ResList rewards;
    for (const auto& [id, count] : Items) rewards.push_back({id, count});
    return AcceptGifts(std::move(rewards));
}

void DeepLinkModel::OnWorking(const Sdk::DeepLinkEvent& deepLinkEvent) {
    const std::string code = deepLinkEvent.rawData.Get("couponId"), waiting = Preferences::GetText(CodesKey);
    if (deepLinkEvent.route == "coupon" && !code.empty())
        Preferences::SetText(CodesKey, waiting.empty() ? code : waiting + '\n' + code);
    Preferences::Delete(QueryKey);
    Preferences::Flush();
}

// From here on the codes are this player's.
void DeepLinkModel::TakeWaitingCodes() {
    std::string codes = Preferences::GetText(CodesKey), query = Preferences::GetText(QueryKey);
    if (codes.empty())
        codes = Sdk::Utils::ParseQueryString(query.find('?') == query.npos ? "?" + query : query).Get("couponId");
    if (codes.empty()) return;
    for (std::string_view code : StringUtils::Split(codes, '\n'))
        CouponNotes().Set(CouponClaim + std::string(code), "");
    if (!StorageManager::Instance().SaveAndWait()) return;
    Preferences::Delete(CodesKey);
    Preferences::Delete(QueryKey);
    Preferences::Flush();
}

void DeepLinkModel::TryClaimCoupon() {
    if (!Presence::IsThere() || !SaveComparison::IsDone() || !AccountManager::Instance().HasLogin()) return;
    TakeWaitingCodes();
    std::vector<std::string> codes;
    for (const auto& [key, value] : CouponNotes())
        if (key.starts_with(CouponClaim)) codes.push_back(key.substr(CouponClaim.size()));
    for (const std::string& code : codes)
        if (codesInFlight->insert(code).second) Claim(code);
}

void DeepLinkModel::Claim(const std::string& code) {
    Protocol::CClaimCoupon request;
    request.set_coupon_id(code);
    APIManager::Instance().Send<Protocol::CClaimCoupon, Protocol::SClaimCoupon>(
        request,
        {Presence::Owner(),
         [this, code](const Protocol::SClaimCoupon& response) {
             codesInFlight->erase(code);
             Pay(code, response.coupon());
         }},
        {Presence::Owner(), [this, code](Protocol::ErrorCode error, const std::string&, const auto*) {
             codesInFlight->erase(code);
             OnRefused(code, error);
         }});
}

void DeepLinkModel::OnRefused(const std::string& code, Protocol::ErrorCode error) {
    const std::string claim = CouponClaim + code;
    auto end = [&](const char* why) {
        CouponNotes().Remove(claim);
        Show({.desc = Localized(why)});
    };
    switch (error) {
        case Protocol::COUPON_ALREADY_CLAIMED_ERROR: return end("coupon_redeemed");
        case Protocol::COUPON_NOT_EXISTS_ERROR: return end("coupon_unknown");
        case Protocol::COUPON_EXPIRE_ERROR: return end("coupon_over");
        case Protocol::COUPON_NO_MORE_ERROR:  // It may be given out again another day. The player hears of it once.
            if (CouponNotes().Get(claim) != AnswerTold) Show({.desc = Localized("coupon_over")});
            return CouponNotes().Set(claim, AnswerTold);
        default: TryAgainLater();
    }
}

// One timer for all codes: each try claims them all, so a timer for each would multiply.
void DeepLinkModel::TryAgainLater() {
    nextTry.Cancel();
    nextTry = After(Presence::Owner(), retrySeconds, [this] { TryClaimCoupon(); });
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
    // What this version does not know may be paid by the next one: the server answers a repeated claim like the first.
    const ResList rewards = data.Rewards();
    if (rewards.empty()) return;
    CouponNotes().Remove(CouponClaim + code);
    if (!CouponNotes().TryAdd(CouponPaid + code, "")) return Show({.desc = Localized("coupon_redeemed")});

    ItemChangeReasonArgs reason(Protocol::ITEM_CHANGE_REASON_EMAIL_READ);
    reason.data1 = code;
    GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_EMAIL_READ);
    data.expected = CurrencyGroupManager::Instance().Expect(rewards);
    UserData::Instance().AddRes(rewards, reason);
    StorageManager::Instance().SaveAndWait();
    Show(std::move(data));
}

void DeepLinkModel::Show(CouponData coupon) {
    CouponList->push_back(std::move(coupon));
    couponAnswered.Raise();
}

bool DeepLinkModel::GiveCoupon() {
    if (CouponList->empty()) return false;
    CouponList->pop_front();
    return true;
}

}
