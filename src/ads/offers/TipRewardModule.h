#pragma once
// A customer whose order also paid an event's tokens may add a tip: a share of the coins, or for a video twice that
// share and a share of the tokens. This decides whether the tip is offered, and pays it.
#include <cstdint>

#include "config/FeatureConfig.h"
#include "framework/Presence.h"
#include "framework/Singleton.h"
#include "game/economy/ResData.h"
#include "game/orders/model/ServedOrder.h"
#include "platform/core/Callback.h"

namespace Game {

struct TipRewardSettingRow {
    Config::Field<int> Id{"Id"};
    Config::Field<int> OrderMaxLevel{"OrderMaxLevel"};    // the least coins of an order, for a tip without interstitial
    Config::Field<int> CoinFactor{"CoinFactor"};          // per cent
    Config::Field<int> ActivityFactor{"ActivityFactor"};  // per cent, for everything but coins
    Config::Field<int> PopTimeLimit{"PopTimeLimit"};      // unused
};

class TipRewardConfigManager : public Config::FeatureConfig<TipRewardConfigManager> {
public:
    static constexpr const char* path = "configs/tipreward/tipreward";
    Config::Table<TipRewardSettingRow> TipRewardSettingList{"tiprewardsetting"};
    const TipRewardSettingRow* TipRewardSetting() const { return TipRewardSettingList.First(); }
};

class TipRewardModule : public Singleton<TipRewardModule> {
public:
    // What the player's segment asks for the tip without a video.
    enum class Mode : int { Off, Interstitial, Free };
    static Mode CurrentMode();

    // Offers the best tip of what has been served, once the cards have left and the board is free.
    void OnServed(const ServedOrder& served);
    // Opens the pop-up if the order earns a tip, and returns whether it does. `tokens` tells what the events would pay
    // for the order now: the tip loses the tokens of an event that ends meanwhile.
    bool CanShow(const StorageOrderItem& order, const ResList& rewards, Query<ResList> tokens = {});
    bool IsDebugOpen = false;  // skips what depends on ads

    static ResList Scale(ResList rewards);                 // from what the order paid to the tip
    static const ResData* MainReward(const ResList& tip);  // the coins or the stars; null without both
    static bool IsMainKind(const ResData& reward);
    static void PayForVideo(ResList tip);
    static void PayMainReward(const ResList& tip);

    // The server time of the last tip or video. No rule depends on it.
    void ResetCoolTime();
    int64_t GetCoolTime();

private:
    void OfferBestTip();

    OfPlayer<std::vector<ServedOrder>> served;  // since the last offer
};

}
