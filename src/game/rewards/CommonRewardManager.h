#pragma once
// Shows the player what they have won. One reward window is open at a time, with up to eight things; everything else
// waits for its turn.
//
//   CommonRewardManager::Instance().PopCommonReward(rewards, true, {Protocol::ITEM_CHANGE_REASON_IAP});
//
// With `autoAddRes` the whole list is the player's when the call returns, however long it takes to show it. Without,
// the caller has granted it.
#include <deque>
#include <functional>

#include "framework/Singleton.h"
#include "game/economy/ResData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/core/Math.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Game {

// What the rewards come out of.
enum class ShowRewardType : int { Common, RoomBox, TaskBox, Gladrun, New1 = 11, New2, New3, New4 };
// On which side of its place a tip opens.
enum class TipDirection : int { Top, Bottom, Left, Right };

class CommonRewardManager : public Singleton<CommonRewardManager> {
public:
    using Call = std::function<void()>;

    // What one window shows.
    struct Page {
        ResList rewards;
        ShowRewardType type = ShowRewardType::Common;
        Call animEndCall, clickGetCall;
        std::vector<CurrencyGroupManager::Expected> expected;
    };

    // `clickGetCall` when the player collects, `animEndCall` when the last thing has landed.
    void PopReward(const ResList& rewards, bool autoAddRes, ShowRewardType type, const ItemChangeReasonArgs& bi,
                   Call animEndCall = {}, Call clickGetCall = {});
    void PopCommonReward(const ResList& rewards, bool autoAddRes, const ItemChangeReasonArgs& bi, Call animEndCall = {},
                         Call clickGetCall = {}) {
        PopReward(rewards, autoAddRes, ShowRewardType::Common, bi, std::move(animEndCall), std::move(clickGetCall));
    }
    void PopupCacheReward();                                 // the next one that waits, unless one is open
    void ForgetCachedReward() { cacheRewardDatas.clear(); }  // another progress begins

    // What an event that has ended still owes the player. It is granted when they collect it, and `onBtnClick` is
    // called in the same moment: there the event notes that it has paid.
    void PopActivityUnCollectReward(const ResList& rewards, const ItemChangeReasonArgs& bi, Call callback,
                                    Call onBtnClick);

    // Says beside a box or a place what it holds.
    void ShowNormalBoxReward(Vec3 position, const ResList& rewards, TipDirection direction);

private:
    std::deque<Page> cacheRewardDatas;
};

}
