#pragma once
// The numbers and names that the plugin layer shares with its providers and with native plugin messages.
#include <array>

namespace Bridgekit::Constants {

// Service kinds.
inline constexpr int kUnknownService = 0, kOSUtilService = 1, kPayService = 2, kUserLoginService = 3, kAdsService = 4,
                     kDataStatService = 5, kLogService = 6;

// The values of SDKError::err.
inline constexpr int kErrorSuccess = 0, kErrorHasInProgress = 1, kErrorNetworkError = 2, kErrorUserCanceled = 3,
                     kErrorParameterError = 4, kErrorUnknown = 5, kErrorPluginMalformed = 6, kErrorNotSupported = 7,
                     kErrorChannelError = 8, kErrorNotInitialize = 9, kErrorNotLogin = 10, kErrorTokenExpired = 11,
                     kErrorTargetNotFound = 12, kErrorDelayed = 13, kErrorNotReady = 14,
                     kErrorAppleCredentialsRevoked = 15;

// Login states and permissions.
inline constexpr int kLoginStatusNotLogin = 0, kLoginStatusGuestLogin = 1, kLoginStatusUserLogin = 2,
                     kLoginStatusUnknown = 3;
inline constexpr int kUserPermissionLoginToken = 1, kUserPermissionBasicInfo = 2, kUserPermissionPublish = 3,
                     kUserPermissionFriendList = 4;

inline constexpr int kProductTypeSubscript = 1, kProductTypeConsume = 2, kProductTypeUnknown = 3;

// Native messages. The first delimiter separates the fields of a record, the second the parts of a message.
inline constexpr char kStructDelimiter = '\1', kOrvaneSendMessageDelimiter = '\2';
inline constexpr const char *kMessageReceiverName = "__PLUGIN_RECEIVER__", *kMessageReceiverMethod = "OnPluginMessage";
inline constexpr int kMessageTypeLoginOver = 1, kMessageTypeLogoutOver = 2, kMessageTypeRefreshUserInfoOver = 3,
                     kMessageTypeChangePermissionOver = 4, kMessageTypePayOver = 5, kMessageTypeRestoreOver = 6,
                     kMessageTypeConsumeOver = 7, kMessageTypeGetUnfinishedOver = 8, kMessageTypeGetProductListOver = 9,
                     kMessageTypeAdsLoaded = 10, kMessageTypeAdsWatched = 11, kMessageTypeAdsPlayFinished = 12,
                     kMessageTypeAdsAvailabilityChanged = 13, kMessageTypeNetworkStatusChanged = 14;

// The ad types of native messages. They differ from AD_Type, which also has a medium rectangle.
inline constexpr int kAdsTypeUnknown = 0, kAdsTypeInterstitial = 1, kAdsTypeRewardVideo = 2, kAdsTypeCrossPromotion = 3,
                     kAdsTypeBanner = 4, kAdsTypeOfferWall = 5, kAdsTypeCount = 6;

inline constexpr const char *kEventTypePurchase = "inAppPurchase", *kEventTypeLogin = "login",
                            *kEventTypeLaunch = "launchApp";

inline constexpr int kUrgentLevelCrash = 1, kUrgentLevelError = 2, kUrgentLevelWarning = 3, kUrgentLevelDefect = 4;
inline constexpr int kNetworkStatusUnknown = 0, kNetworkStatusNoNetwork = 1, kNetworkStatusCellular = 2,
                     kNetworkStatusWifi = 3;
inline constexpr int kSocialPrivacyEveryone = 1, kSocialPrivacyFriendOnly = 2, kSocialPrivacyMeOnly = 3;

// Plugin names, which are the keys of the plugin configuration.
inline constexpr const char *Admob = "Admob", *AdColony = "AdColony", *Audience = "AudienceNetWork",
                            *Chartboost = "Chartboost", *AppLovin = "AppLovin", *Adjust = "Adjust",
                            *IronSource = "IronSource", *OrvaneAds = "OrvaneAds", *FaceBook = "FaceBook",
                            *FireBase = "FireBase", *OneSignal = "OneSignal", *MAX = "MAX", *UA = "UA",
                            *HybridAds = "HybridAds", *Apple = "Apple", *Tapjoy = "Tapjoy",
                            *APT = "AndroidPerformanceTuner", *APS = "APS";

inline constexpr float GLOBAL_AD_REQUEST_CD = 30;  // seconds
inline constexpr std::array Placements{"InTheMap", "GameFailed"};

}
