// How the simple player gets along with the ads.
#include "ads/rules/AdSubSystem.h"
#include "debug/player/SimplePlayer.h"
#include "framework/Feature.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "services/player/CoolingTimeManager.h"
#include "store/balloon/MergeMainBalloon.h"
#include "store/balloon/UIPopupLuckyBalloonController.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

bool SitThroughAd(SimplePlayer& player) {
    constexpr int longestAdSeconds = 30;
    if (!AdSubSystem::Instance().IsPlayingAd()) return false;
    for (int second = 0; second < longestAdSeconds; ++second) {
        player.Wait(1);
        if (!AdSubSystem::Instance().IsPlayingAd()) return true;
        Input::FeedBack();
    }
    player.Fail("the ad never ends");
}

// The player cannot aim around a balloon that drifts over the cells, so none is sent while it plays.
bool PostponeBalloon(SimplePlayer&) {
    constexpr int64_t longerThanABreakMs = 3 * 3600 * 1000;
    CoolingTimeManager::UpdateCoolTime(CoolingTimeManager::CDType::LossTime, ADConstDefine::RV_BALLOON,
                                       Clock::DeviceMs(), longerThanABreakMs);
    return false;
}

// One may have set off before the play began.
bool LetBalloonPass(SimplePlayer& player) {
    const MergeMainBalloon* balloon = MergeMainBalloon::Instance();
    if (!balloon || !balloon->GetNode().IsActive() || UIManager::Opened<UIPopupLuckyBalloonController>()) return false;
    player.Wait(1);
    return true;
}

}

void AddAdsDebug(Feature& feature) {
    feature.Add(PlayerDuty{"ads", SitThroughAd, [] { return AdSubSystem::Instance().IsPlayingAd(); }});
    feature.Add(PlayerDuty{"balloon", PostponeBalloon});
    feature.Add(PlayerDuty{"seconds under a balloon", LetBalloonPass});
}

}
