#pragma once
// The two reward ladders. Both are switched off: nothing opens them in play, they have no rows and they grant nothing.
#include <string_view>
#include <vector>

#include "home/popups/RewardLadderRows.h"
#include "ui/windows/Window.h"

namespace Game {

// The track that advances with each video watched, and starts anew every day.
class UIPopupRVRewardController : public Window<> {
public:
    static constexpr std::string_view coolTimeKey = "RvRewardCookTimeKey";
    static bool CanGetRvReward() { return false; }
    static void InitRvReward() { CanGetRvReward(); }
    static bool CanShowUI() { return false; }

    static int RvRewardId();  // the position; the first read of a day resets it
    static void SetRvRewardId(int position);

    void PrivateAwake() override;

private:
    void UpdateUI() {}
    void OnWatchRv() {}

    std::vector<Ref<UIPopupRVRewardItem>> rewardItems;
};

class UIPopupGoldenRewardController : public Window<> {
public:
    static constexpr std::string_view Path = "Home/UIPopupGoldenReward";
    void PrivateAwake() override;
};

}
