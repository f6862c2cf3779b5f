#pragma once
// What the offers tell their views.
#include "common/events/Event.h"

namespace Game {
class UIGiftBagLinkItem;
}

namespace Game::EventEnum {

inline constexpr Event<> GiftBagProgressBuyStateChange{"GiftBagProgressBuyStateChange"};
inline constexpr Event<int /*taskId*/> GiftBagProgressCollectTask{"GiftBagProgressCollectTask"};
inline constexpr Event<int /*taskId*/> GiftBagProgressCompleteTask{"GiftBagProgressCompleteTask"};
inline constexpr Event<> ONE_AND_FOUR_SEND_PURCHASE_REFRESH{"ONE_AND_FOUR_SEND_PURCHASE_REFRESH"};
inline constexpr Event<> ONE_AND_THREE_SEND__PURCHASE_REFRESH{"ONE_AND_THREE_SEND__PURCHASE_REFRESH"};
inline constexpr Event<> ONE_AND_TWO_SEND__PURCHASE_REFRESH{"ONE_AND_TWO_SEND__PURCHASE_REFRESH"};
inline constexpr Event<int /*shopId*/> IceBreak_Pack_REFRESH{"IceBreak_Pack_REFRESH"};
inline constexpr Event<> IceBreak_Pack_Finish{"IceBreak_Pack_Finish"};
inline constexpr Event<UIGiftBagLinkItem*> GIFTBAGLINK_GET_REWARD{"GIFTBAGLINK_GET_REWARD"};
inline constexpr Event<int /*index*/, int /*packId*/> GIFTBAGLINK_PURCHASE_REFRESH{"GIFTBAGLINK_PURCHASE_REFRESH"};
inline constexpr Event<> GIFTBAGLINK_OPEN_REFRESH{"GIFTBAGLINK_OPEN_REFRESH"};
inline constexpr Event<int /*index of the bank*/, int /*shopId*/> PIGBANK_PURCHASE_REFRESH{"PIGBANK_PURCHASE_REFRESH"};
inline constexpr Event<> PIGBANK_UI_REFRESH{"PIGBANK_UI_REFRESH"};
inline constexpr Event<> PIGBANK_VALUE_REFRESH{"PIGBANK_VALUE_REFRESH"};
inline constexpr Event<> PIGBANK_SHOW_BUTTON{"PIGBANK_SHOW_BUTTON"};
inline constexpr Event<> PIGBANK_INITIMAGE{"PIGBANK_INITIMAGE"};
inline constexpr Event<> THREE_GIFT_PURCHASE_SUCCESS{"THREE_GIFT_PURCHASE_SUCCESS"};
inline constexpr Event<> CHRISTMAS_GIFT_PURCHASE_SUCCESS{"CHRISTMAS_GIFT_PURCHASE_SUCCESS"};
inline constexpr Event<int /*shopId*/> NewDaily_Pack_REFRESH{"NewDaily_Pack_REFRESH"};
inline constexpr Event<> NewDaily_Pack_Time_REFRESH{"NewDaily_Pack_Time_REFRESH"};
inline constexpr Event<> NewDaily_Pack_Finish{"NewDaily_Pack_Finish"};
inline constexpr Event<int /*shopId*/> Newbie_Pack_REFRESH{"Newbie_Pack_REFRESH"};
inline constexpr Event<> Newbie_Pack_Finish{"Newbie_Pack_Finish"};
inline constexpr Event<> RECHARGE_LOTTERY_PURCHASE_SUCCESS{"RECHARGE_LOTTERY_PURCHASE_SUCCESS"};
inline constexpr Event<UIGiftBagLinkItem*> GIFTBAGLINKTWO_GET_REWARD{"GIFTBAGLINKTWO_GET_REWARD"};
inline constexpr Event<int /*index*/, int /*packId*/> GIFTBAGLINKTWO_PURCHASE_REFRESH{
    "GIFTBAGLINKTWO_PURCHASE_REFRESH"};
inline constexpr Event<> GIFTBAGLINKTWO_OPEN_REFRESH{"GIFTBAGLINKTWO_OPEN_REFRESH"};
inline constexpr Event<> WEEK_REWARD_PURCHASE{"WEEK_REWARD_PURCHASE"};
inline constexpr Event<> WEEK_REWARD_SIGN_DAY_UPDATE{"WEEK_REWARD_SIGN_DAY_UPDATE"};
inline constexpr Event<> DAILY_GIFT_BUY_COMPLETED{"DAILY_GIFT_BUY_COMPLETED"};
inline constexpr Event<int /*index*/, int /*packId*/> CONTINUE_RECHARGE_PURCHASE_REFRESH{
    "CONTINUE_RECHARGE_PURCHASE_REFRESH"};

}
