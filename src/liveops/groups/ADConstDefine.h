#pragma once
// The names under which ads are requested, limited, configured and reported. "_R_" marks a rewarded video and "_I_" an
// interstitial.
#include <string_view>

namespace Game::ADConstDefine {

inline constexpr std::string_view RV_BULIDING_CD = "MONETIZATION_AD_EVENT_PLACEMENT_R_BULIDING_CD";
inline constexpr std::string_view RV_GET_ENERGY = "MONETIZATION_AD_EVENT_PLACEMENT_R_GET_ENERGY";
inline constexpr std::string_view RV_GET_COIN = "MONETIZATION_AD_EVENT_PLACEMENT_R_GET_COIN";
inline constexpr std::string_view RV_GET_DIAMOND = "MONETIZATION_AD_EVENT_PLACEMENT_R_GET_GEM";
inline constexpr std::string_view RV_BALLOON = "MONETIZATION_AD_EVENT_PLACEMENT_R_BALLOON";
inline constexpr std::string_view RV_DAILY_BONUS = "MONETIZATION_AD_EVENT_PLACEMENT_R_DAILY_BONUS";
inline constexpr std::string_view RV_FLASH_REFRESH = "MONETIZATION_AD_EVENT_PLACEMENT_R_FLASH_REFRESH";
inline constexpr std::string_view Rv_TASK_BONUS = "MONETIZATION_AD_EVENT_PLACEMENT_R_TASK_BONUS";
inline constexpr std::string_view Rv_FLASH_BUY = "MONETIZATION_AD_EVENT_PLACEMENT_R_FLASH_BUY";
inline constexpr std::string_view Rv_FLASH_BUY2 = "MONETIZATION_AD_EVENT_PLACEMENT_R_FLASH_BUY2";
inline constexpr std::string_view Rv_ActiveGoods = "MONETIZATION_AD_EVENT_PLACEMENT_R_ACTIVE_GOODS";
inline constexpr std::string_view RV_DECORATION = "MONETIZATION_AD_EVENT_PLACEMENT_R_DECORATION";
inline constexpr std::string_view RV_TV_REWARD = "MONETIZATION_AD_EVENT_PLACEMENT_R_TV_REWARD";
inline constexpr std::string_view RV_ORDER_REFRESH = "MONETIZATION_AD_EVENT_PLACEMENT_R_ORDER_REFRESH";
inline constexpr std::string_view RV_BUBBLE_OPEN = "MONETIZATION_AD_EVENT_PLACEMENT_R_BUBBLE_OPEN";
inline constexpr std::string_view RV_ROOM_SPECIAL = "MONETIZATION_AD_EVENT_PLACEMENT_R_ROOM_SPECIAL";
inline constexpr std::string_view RV_SHOP_SOURCE = "MONETIZATION_AD_EVENT_PLACEMENT_R_SHOP_SOURCE";
inline constexpr std::string_view RV_DRAW_PEN = "MONETIZATION_AD_EVENT_PLACEMENT_R_DRAW_PEN";
inline constexpr std::string_view IN_BackGround = "MONETIZATION_AD_EVENT_PLACEMENT_I_BACKGROUND_BACK";
inline constexpr std::string_view IN_TaskComplete = "MONETIZATION_AD_EVENT_PLACEMENT_I_TASK_COMPLETE";
inline constexpr std::string_view IN_Room_Decorate = "MONETIZATION_AD_EVENT_PLACEMENT_I_ROOM_DECORATE";
inline constexpr std::string_view IN_SHOP_SOURCE_CLOSE = "MONETIZATION_AD_EVENT_PLACEMENT_I_SHOP_SOURCE_CLOSE";
inline constexpr std::string_view IN_BUBBLE_OPEN_CLOSE = "MONETIZATION_AD_EVENT_PLACEMENT_I_BUBBLE_OPEN_CLOSE";
inline constexpr std::string_view IN_TV_REWARD_CLOSE = "MONETIZATION_AD_EVENT_PLACEMENT_I_TV_REWARD_CLOSE";
inline constexpr std::string_view IN_BALLOON_CLOSE = "MONETIZATION_AD_EVENT_PLACEMENT_I_BALLOON_CLOSE";
inline constexpr std::string_view IN_GET_ENERGY_CLOSE = "MONETIZATION_AD_EVENT_PLACEMENT_I_GET_ENERGY_CLOSE";
inline constexpr std::string_view IN_GET_MYSTICAL_GIFT = "MONETIZATION_AD_EVENT_PLACEMENT_I_MYSTICAL_GIFT";
inline constexpr std::string_view RV_TV_REWARD_GLR = "MONETIZATION_AD_EVENT_PLACEMENT_R_TV_REWARD_GLR";
inline constexpr std::string_view RV_SUPERLOGIN_RESET = "MONETIZATION_AD_EVENT_PLACEMENT_R_SUPER_LOGIN_GIFT";
inline constexpr std::string_view R_CLIMB_TOWER_REBORN = "MONETIZATION_AD_EVENT_PLACEMENT_R_RACCOON_REVIVE";
inline constexpr std::string_view I_TIPS_REWARD = "MONETIZATION_AD_EVENT_PLACEMENT_I_TIPS_REWARD";
inline constexpr std::string_view R_TIPS_REWARD = "MONETIZATION_AD_EVENT_PLACEMENT_R_TIPS_REWARD";

}
