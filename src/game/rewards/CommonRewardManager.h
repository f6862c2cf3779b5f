#pragma once
// Shows the player what they have won. One reward window is open at a time, with up to eight things; everything else
// waits for its turn.
//
//   CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Now, {Protocol::ITEM_CHANGE_REASON_IAP});
//
// The window's title says what the rewards are for: `title` is its text key, and without one RewardTitles.cpp has a
// title for most reasons.
//
// With Grant::Now or Bought the whole list is the player's when the call returns, however long it takes to show it. The
// callbacks are only for the view: they are dropped if their owner has closed meanwhile.
#include <deque>
#include <string>
#include <string_view>

#include "framework/Presence.h"
#include "game/economy/ResData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Game {

class UIPopupActivityUnCollectRewardController;
class UIPopupRewardController;

// With AlreadyDone the caller has granted the list, and with Arrived it lists what has come of that: a pack of cards
// can turn into energy. What was Bought never does: it waits in the bag for the event that has a use for it.
enum class Grant { Now, Bought, AlreadyDone, Arrived };
// What the rewards come out of.
enum class ShowRewardType : int { Common, RoomBox, TaskBox, Gladrun, New1 = 11, New2, New3, New4 };
// On which side of its place a tip opens.
enum class TipDirection : int { Top, Bottom, Left, Right };

class CommonRewardManager : public Singleton<CommonRewardManager> {
public:
    // What one window shows.
    struct Page {
        ResList rewards;
        ShowRewardType type = ShowRewardType::Common;
        std::string title = {};  // a text key; empty for the usual one
        Callback<> animEndCall, clickGetCall;
        CurrencyGroupManager::Expected expected;
    };

    // Calls `clickGetCall` when the player collects, and `animEndCall` when the window has closed. By then the rewards
    // are on their way to the bar in use. Returns the window, or null if the rewards have to wait.
    UIPopupRewardController* PopReward(const ResList& rewards, Grant grant, ShowRewardType type,
                                       const ItemChangeReasonArgs& bi, Callback<> animEndCall = {},
                                       Callback<> clickGetCall = {}, std::string_view title = {});
    UIPopupRewardController* PopCommonReward(const ResList& rewards, Grant grant, const ItemChangeReasonArgs& bi,
                                             Callback<> animEndCall = {}, Callback<> clickGetCall = {},
                                             std::string_view title = {});
    UIPopupRewardController* PopTaskBoxReward(const ResList& rewards, Grant grant, const ItemChangeReasonArgs& bi,
                                              Callback<> animEndCall = {}, Callback<> clickGetCall = {});
    // These two only show: the caller grants the rewards.
    UIPopupRewardController* PopRoomBoxReward(const ResList& rewards, Callback<> animEndCall = {},
                                              Callback<> clickGetCall = {});
    UIPopupRewardController* PopNewbieBoxReward(const ResList& rewards, ShowRewardType type,
                                                Callback<> animEndCall = {}, Callback<> clickGetCall = {});
    UIPopupRewardController* PopupCacheReward();  // opens the next one that waits, unless one is open
    // The window hands its page back when it closes. Callbacks that have not run yet follow in the next timer step.
    void FinishClosedPage(Page page);

    // What an event that has ended still owes the player. It is granted when they collect it, and `onBtnClick` is
    // called in the same moment: there the event notes that it has paid, so its owner is the model, not a window.
    // `callback` follows when the rewards have been shown and the list has closed.
    UIPopupActivityUnCollectRewardController* PopActivityUnCollectReward(const ResList& rewards,
                                                                         const ItemChangeReasonArgs& bi,
                                                                         Callback<> callback, Callback<> onBtnClick);

    // These open a tip beside a box that lists what it holds, or may hold. See RewardTipController::RegisterTips.
    void ShowNormalBoxReward(Vec3 position, const ResList& rewards, TipDirection direction);
    void ShowRandomBoxReward(Vec3 position, const ResList& rewards, TipDirection direction);

private:
    OfPlayer<std::deque<Page>> cacheRewardDatas;
};

}

extern template class Framework::Singleton<Game::CommonRewardManager>;
