// Joins the ad rules to the game: to start-up, the orders, and the lower storeys that ask for videos.
#include <algorithm>

#include "ads/buttons/AdPlacementMonitor.h"
#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdLogicManager.h"
#include "ads/rules/AdSceneOperations.h"
#include "ads/rules/AdShorthands.h"
#include "ads/rules/AdSubSystem.h"
#include "framework/Feature.h"
#include "game/economy/ShopAdHooks.h"
#include "game/orders/model/OrderHooks.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

AdSubSystem& AdRules() {
    return AdSubSystem::Instance();
}

class VideosOfTheAds : public RewardedVideos {
    bool CanPlayRV(std::string_view placement) const override { return AdRules().CanPlayRV(placement); }
    bool CanPlayRVFilterFill(std::string_view placement) const override {
        return AdRules().CanPlayRVFilterFill(placement);
    }
    int GetRvLeftCount(std::string_view placement) const override { return AdRules().GetRvLeftCount(placement); }
    bool IsPlayingAd() const override { return AdRules().IsPlayingAd(); }
    int GetRvSpeedUpFactor() const override { return AdConfigHandle::Instance().GetRvSpeedUpFactor(); }

    void MakeButton(Node& button, Offer offer) override { UIAdRewardButton::Create(button, std::move(offer)); }
    void RefreshButton(Node& button) override {
        if (auto* behaviour = button.Get<UIAdRewardButton>()) behaviour->OnCheck();
    }
    void RemoveButton(Node& button) override {
        UIAdRewardButton::TryRelease(button);
        AdRewardedVideoPlacementMonitor::Release(button);
    }
    void BindMonitor(Node& button, std::string_view placement) override {
        AdRewardedVideoPlacementMonitor::Release(button);
        AdRewardedVideoPlacementMonitor::Bind(button, placement);
    }

    void PlayRV(std::string_view placement, Payer payer, Callback<bool> done) override {
        AdRules().PlayRV(placement, payer, std::move(done));
    }
    void ADPlayRecord(std::string_view placement) override { AdRules().ADPlayRecord(placement); }
    bool CanUseActiveIn(std::string_view placement) const override {
        return AdSceneOperations::CanUseActiveIn(placement).has_value();
    }
    void PlayActiveIn(std::string_view placement, Payer payer, Callback<bool> done) override {
        const Ad::RVAd* row = Ad::VideoRow(placement);
        if (!row) return done(false);
        AdRules().PlayActiveIn(placement, row->ActiveInterAdsPlaceId, payer, std::move(done));
    }

    int GetViewsLeft(std::string_view placement) const override {
        return std::max(1, AdRules().GetNeedPlayCount(placement) - AdRules().GetCurrentPlayCount(placement));
    }
    std::string GetRvText(std::string_view placement) const override {
        std::string progress = AdRules().GetRvText(placement);
        return progress.empty() ? RewardedVideos::GetRvText(placement) : progress;
    }
};

class ShopListener : public ShopAdHooks {
    using enum AdLocalOperate;
    using enum AdLocalOperateScene;
    static AdSceneOperations& Scenes() { return AdSceneOperations::Instance(); }

    void OnShopOpened() override { Scenes().RefreshSceneOperate(Shop, Open); }
    void OnShopOperation() override { Scenes().RefreshSceneOperate(Shop, Operate); }
    void OnShopClosed() override { Scenes().RefreshSceneOperate(Shop, Close); }
    void OnPurchaseStarted() override { AdLogicManager::Instance().SetSpecialOrder(true); }

    void OnOfferOpened() override { Scenes().RefreshSceneOperate(Skip, Open); }
    void OnOfferTaken() override { Scenes().RefreshSceneOperate(Skip, Operate); }
    void OnOfferClosed(VideoOffer offer) override {
        Scenes().RefreshSceneOperate(
            Skip, Close, offer == VideoOffer::RvShop ? AdLocalSkipScene::RvShop : AdLocalSkipScene::BuyEnergy);
    }
};

// Scripts name a placement by its end, such as "R_BALLOON".
void AddAdOptions(Feature& feature) {
    static constexpr auto fullName = [](const std::string& end) { return "MONETIZATION_AD_EVENT_PLACEMENT_" + end; };
    feature.ScriptKey("ad-playing", [] { return AdRules().IsPlayingAd(); });
    feature.ScriptKey("can-watch", [](const std::string& name) { return AdRules().CanPlayRV(fullName(name)); });
    feature.ScriptKey("videos-left", [](const std::string& name) { return AdRules().GetRvLeftCount(fullName(name)); });
    feature.ScriptKey("interstitials", [] { return Ad::Counters().playedInterstitalToday.Get(); });
    feature.ScriptKey("ad-exposures", [] { return AdLogicManager::Instance().ValidShouleTotalCnt; });
    feature.Option("ad-forget", [](const std::string& name) { AdRules().ADClearRecord(fullName(name)); });
    feature.Option("ad-free-seconds", [](int seconds) { AdRules().DebugSetNoAddTime(seconds); });
}

}

void AddAdvertising(Feature& feature) {
    feature.SubSystem<AdSubSystem>(SubSystemOrder::AdSubSystem);
    feature.OnInitManager(ManagerStep::Ads, [](bool isLogin) {
        AdRules().Init();
        if (isLogin) AdRules().LoginRefreshData();
    });
    feature.OnPlayerChanged([] { AdRules().RefreshLoginTime(); });
    feature.Provide<VideosOfTheAds>();
    feature.Provide<ShopListener>();

    auto& orders = OrderHooks::Instance();
    orders.counted.Add(OrderCounter::AdOrderCount, [](const ServedOrder&) { AdRules().TryRefreshInAdOrderNum(); });
    // The player may have gone on while the card left. The interstitial then waits for the next order.
    orders.cardLeft.Add([] { AdRules().TryPlayOnFreeScreen(ADConstDefine::IN_TaskComplete); });
    AddAdOptions(feature);
}

}
