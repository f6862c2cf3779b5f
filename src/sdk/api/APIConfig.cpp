#include "sdk/api/APIConfig.h"

#include "sdk/core/ConfigurationController.h"

namespace Sdk {
namespace {

constexpr auto Gzip = APIEntry::Gzip, NoLogin = APIEntry::NoLogin;

constexpr APIEntry entries[] = {
    {"CHeartBeat", "/api/heart_beat", "GET", 10},
    {"CGetConfig", "/client_config", "GET", 10, NoLogin},
    {"CSendEvents", "/bi", "POST", 10, Gzip | NoLogin},
    {"CLogin", "/api/account/login", "POST", 20, NoLogin},
    {"CBindFacebook", "/api/account/facebook", "POST", 20},
    {"CUnbindFacebook", "/api/account/facebook/logout", "POST", 10},
    {"CBindEmail", "/api/account/email", "POST", 10},
    {"CUnbindEmail", "/api/account/email/logout", "POST", 10},
    {"CBindEmailVerify", "/api/account/email_verify", "POST", 10},
    {"CUnbindEmailVerify", "/api/account/email_verify/logout", "POST", 10},
    {"CSendEmailVerify", "/api/account/send_email_verify", "POST", 10},
    {"CBindApple", "/api/account/apple", "POST", 10},
    {"CUnbindApple", "/api/account/apple/logout", "POST", 10},
    {"CInviteFinished", "/api/account/invite_finished", "POST", 10},
    {"CListInvited", "/api/account/list_invited", "GET", 10},
    {"CBindFirebase", "/api/account/bind_firebase", "POST", 10},
    {"CGetPlayerProperties", "/api/account/player_properties", "GET", 10},
    {"CCheckDeleteAccount", "/api/account/check_delete", "GET", 10},
    {"CDeleteAccount", "/api/account/confirm_delete", "POST", 10},
    {"CGetProfile", "/api/profile", "GET", 10},
    {"CCreateProfile", "/api/profile", "POST", 20, Gzip},
    {"CUpdateProfile", "/api/profile", "PUT", 60, Gzip},
    {"CPreparePayment", "/api/payment/prepare", "POST", 20},
    {"CVerifyPayment", "/api/payment/verify", "POST", 60, Gzip},
    {"CFulfillPayment", "/api/payment/fulfill", "POST", 20},
    {"CListUnfulfilledPayments", "/api/payment/unfulfilled", "GET", 20},
    {"CCheckSubscription", "/api/payment/subscription", "GET", 60},
    {"CSendUserComplainMessage", "/api/user_complain", "POST", 10},
    {"CListUserComplainMessage", "/api/user_complain", "GET", 10},
    {"CCheckUserComplainMessage", "/api/user_complain/check", "GET", 10},
    {"CAutoSendUserComplainMessage", "/api/user_complain/auto", "POST", 10},
    {"CListMail", "/api/mail", "GET", 10},
    {"CClaimMail", "/api/mail/claim", "POST", 10},
    {"CCheckClaimMail", "/api/mail/check_claim", "POST", 10},
    {"CCheckClaimMails", "/api/mail/mul_check_claim", "POST", 10},
    {"CListGifts", "/api/gift", "GET", 10},
    {"CSendGifts", "/api/gift/send", "POST", 10},
    {"CClaimGifts", "/api/gift/claim", "POST", 10},
    {"CAskGifts", "/api/gift/ask", "POST", 10},
    {"CReplyGifts", "/api/gift/reply", "POST", 10},
    {"CClaimCoupon", "/api/coupon/claim", "POST", 10},
    {"CGetAdMediationConfigs", "/api/ad_mediation", "GET", 10},
    {"CGetActivities", "/api/activity", "GET", 10},
    {"CGetResActivities", "/api/activity/res_activity", "GET", 10},
    {"CGetActivityTimes", "/api/activity/time_activity", "GET", 10},
    {"CListAnnouncements", "/announcement", "GET", 10, NoLogin},
    {"CUploadFile", "/api/helpers/upload_file", "POST", 30, Gzip},
    {"CGetBundles", "/api/bundle_activity", "GET", 10},
    {"CGetResBundles", "/api/bundle_activity/res_bundles", "GET", 10},
    {"CGetNewResBundles", "/api/bundle_activity/new_res_bundles", "GET", 10},
    {"CGetShopConfig", "/api/shop", "GET", 10},
    {"CCheckSubPayments", "/api/payment/check_subscription", "GET", 60},
    {"CGetTestGroups", "/api/account/test_groups", "GET", 60},
    {"CGetSegmentationConfig", "/api/segmentation_config", "GET", 10},
    {"CGetABTestConfig", "/api/abtest", "GET", 10, 0, "AbtestAPIConfig"},
    {"CListLeaderboard", "/api/leaderboard", "GET", 10, 0, "LeaderboardAPIConfig"},
    {"CListLeaderboardFriends", "/api/leaderboard/friends", "GET", 10, 0, "LeaderboardAPIConfig"},
    {"CUpdateLeaderboard", "/api/leaderboard", "POST", 10, 0, "LeaderboardAPIConfig"},
    {"CListMultipleLeaderboards", "/api/leaderboard/mul", "GET", 10, 0, "LeaderboardAPIConfig"},
    {"CUpdateMultipleLeaderboards", "/api/leaderboard/mul", "POST", 10, 0, "LeaderboardAPIConfig"},
    {"CGetMultipleLeaderboardsMeInfo", "/api/leaderboard/mul_me", "GET", 10, 0, "LeaderboardAPIConfig"},
    {"CQuitMultipleLeaderboards", "/api/leaderboard/mul_quit", "POST", 10, 0, "LeaderboardAPIConfig"},
    {"CGetPersonas", "/api/personas", "GET", 10, 0, "PersonasAPIConfig"},
    {"CUpdatePersonas", "/api/personas", "POST", 10, 0, "PersonasAPIConfig"},
    {"CGetAdvertisement", "/api/ua/get_advertisement", "GET", 10, 0, "UaPlatformAPIConfig"},
    {"CGetAdvertisementSplitter", "/api/ua/get_advertisement_splitter", "GET", 10, NoLogin, "UaPlatformAPIConfig"},
    {"CGetAdvertisementBidding", "/api/ua/get_advertisement_bidding", "GET", 10, 0, "UaPlatformAPIConfig"},
    {"CGetAdvertisementBiddingSetting", "/api/ua/get_advertisement_bidding_setting", "GET", 10, NoLogin,
     "UaPlatformAPIConfig"},
    {"CReportPredictionEvent", "/api/quiet_orchard_lane/prediction_event", "POST", 10, 0, "FernholdAPIConfig"},
    {"CGetPrediction", "/api/quiet_orchard_lane/prediction", "GET", 10, 0, "FernholdAPIConfig"},
};

}

const APIEntry* APIConfig::Find(std::string_view request) {
    const std::string& group = ConfigurationController::Instance().API_Config_Class_Name;
    for (const APIEntry& entry : entries)
        if (entry.request == request)
            return entry.group.empty() || group.empty() || entry.group == group ? &entry : nullptr;
    return nullptr;
}

}
