#include "debug/options/DebugCmdExecute.h"

#include "framework/DebugEntries.h"
#include "framework/Game.h"
#include "platform/App.h"
#include "platform/core/Log.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdsManager.h"
#include "sdk/storage/StorageManager.h"
#include "services/render/RenderTextureFactory.h"
#include "spare/pictures/CameraManager.h"

namespace Game {

namespace {

auto& StartedAds() {
    auto* ads = Bridgekit::SDK::GetInstance().m_AdsManager.Get();
    if (!ads) throw ScriptFailure("advertising has not started");
    return *ads;
}

}

void DebugCmdExecute::QuitApp() {
    App::RequestQuit();
}

void DebugCmdExecute::ClearStorage() {
    StorageManager::Instance().Clear();
}

void DebugCmdExecute::TryShowInterstitial() {
    StartedAds().PlayInterstitial([](bool) { Log::Info("TryShowInterstitial: PlayInterstitial is showing"); }, "");
}

void DebugCmdExecute::TryShowRewardedVideo() {
    StartedAds().PlayReward([](bool) { Log::Info("TryShowRewardedVideo: PlayReward is showing"); }, "");
}

std::string DebugCmdExecute::GetAdBufferStatus() {
    const auto& ads = StartedAds();
    return Format("chaping:{0},video:{1}_{2}", ads.InterstitialStatus(), ads.RewardVideoStatus(),
                  ads.RewardBufferCount());
}

void DebugCmdExecute::SetRenderTextureAntiAliasing(int level) {
    RenderTextureFactory::Instance().SetAntiAliasing(level);
    CameraManager::ReRenderAll();
}

}
