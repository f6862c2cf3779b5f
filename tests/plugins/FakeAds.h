#pragma once
#include <string>
#include <vector>

#include "plugins/ads/IAdsProvider.h"

// An ad provider that does what the test tells it, and records what it was asked.
struct FakeAds : Bridgekit::IAdsProvider {
    using Unit = Bridgekit::AdsUnitDefine;
    using Type = Bridgekit::AD_Type;

    bool hasAd = true, hasOfferwall = false;
    double revenue = 0;
    std::vector<std::string> calls;

    void Initialize() override {}
    void DisposePlugin(const std::string&) override { calls.push_back("dispose"); }
    void HandleLoad(Type type) override { calls.push_back(std::string("load ") + NameOf(type)); }
    std::vector<Bridgekit::AdsUnitPtr> PreloadAds() override { return {}; }
    bool IsAdsReady(const Unit* unit) const override { return unit ? hasAd : hasOfferwall; }
    double GetLoadedAdRevenue(Type) const override { return revenue; }
    bool PlayAds(const Unit&, const std::string&) override { return calls.push_back("play"), hasAd; }
    bool DisposeAd(const Unit&) override { return true; }
    void ShowBanner() override { calls.push_back("show banner"); }
    void HideBanner() override { calls.push_back("hide banner"); }
    void ShowMRec() override {}
    void HideMRec() override {}
    void UpdateBannerPosition(float, float) override {}
    void UpdateMRECPosition(float, float) override {}
    void SetBannerWidth(float) override {}
    void SpendCurrency() override {}
    void SetMuted(bool) override {}
    bool IsMuted() const override { return true; }
    void SetTestDeviceAdvertisingIdentifiers(const std::string&) override {}
};
