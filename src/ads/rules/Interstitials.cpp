// The interstitial half of AdSubSystem.
#include <utility>

#include "ads/rules/AdLogicManager.h"
#include "ads/rules/AdShorthands.h"
#include "ads/rules/AdSubSystem.h"
#include "framework/SceneFsm.h"
#include "game/economy/ExperenceModel.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/PayLevelModel.h"
#include "platform/core/Log.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdsManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/BIManager.h"
#include "ui/popups/Unasked.h"

namespace Game {

namespace {

bool IsActive(const Ad::InterstitialAd& row) {
    return row.IsActiveInterAds == 1;
}

// The day of the interstitials ends at 03:00 on the calendar day after the one on which it began.
void TryBeginInterstitialDay() {
    constexpr int resetHour = 3;
    StorageAdData& counters = Ad::Counters();
    CommonUtils::CapAtToday(counters.interstitalDayTimestamp);
    const LocalDate now = Clock::ToLocal(Clock::DeviceMs());
    const auto today = Ad::DayOf(now);
    const auto lastDay = Ad::DayOf(Clock::ToLocal(counters.interstitalDayTimestamp)) + std::chrono::days(1);
    if (today < lastDay || (today == lastDay && now.hour < resetHour)) return;
    counters.interstitalDayTimestamp = Clock::DeviceMs();
    counters.playedInterstitalToday = 0;
    counters.playActiveInterTodayNum = 0;
    counters.playPassiveInterTodayNum = 0;
}

// An active interstitial waits for some time or some videos, and for more the more of them the day has had. Both kinds
// stay away if their lists are too short.
bool IsActiveCooling(const Ad::Common& segment) {
    const Config::Ints &tiers = segment.ActiveInterShowNum, &seconds = segment.ActiveInterShowRvCD,
                       &videos = segment.ActiveInterShowTimeCD;
    if (tiers.size() < 2 || seconds.size() < 3 || videos.size() < 3) return true;
    const StorageAdData& counters = Ad::Counters();
    const int played = counters.playActiveInterTodayNum;
    const size_t tier = played <= tiers[0] ? 0 : played <= tiers[1] ? 1 : 2;
    return Ad::IsWithin(seconds[tier], counters.playActiveInterTodayTime) &&
           counters.activeInterPlayRvNum < videos[tier];
}

// A passive interstitial waits for some play time or some orders, and spares a player who has just watched a video.
bool IsPassiveCooling(const Ad::Common& segment) {
    const StorageAdData& counters = Ad::Counters();
    if (counters.playRvTodayTime >= 1 && Ad::IsWithin(segment.RvShowPause, counters.playRvTodayTime)) return true;
    if (segment.PassiveInterShowCD.size() < 2) return true;
    const int seconds = segment.PassiveInterShowCD[0], orders = segment.PassiveInterShowCD[1];
    return AdLocalConfigHandle::Instance().GetPassInGamePlayTime() < static_cast<float>(seconds) &&
           counters.passiveInterCompleteOrderNum < orders;
}

}

// ---- The gates

bool AdSubSystem::CanPlayInterstitial(std::string_view placement) {
    using namespace Protocol;
    auto refuse = [placement](AdLogicManager::Reason reason, std::vector<std::string> params = {}) {
        BIManager::Instance().SendCommonMonetizationAdEvent(
            COMMON_MONETIZATION_EVENT_INTERSTITIAL_AD_SHOULD_NOT_DISPLAY, std::string(placement), reason,
            std::move(params));
        return false;
    };
    if (PayLevelModel::Instance().IsPaying) return refuse(COMMON_MONETIZATION_EVENT_REASON_AD_MYSTERY_POWER);
    if (IsReachInterstitialOpenLimit(placement)) return false;
    if (IsReachInterstitialDailyLimit(placement)) {
        const auto& groups = UserGroupManager::Instance();
        return refuse(COMMON_MONETIZATION_EVENT_REASON_AD_OVERDISPLAY,
                      {Format("{0}_{1}", groups.UserGroup(), NameOf(CommercialUserType(groups.SubUserGroup())))});
    }
    if (IsBuyNoAds()) return refuse(COMMON_MONETIZATION_EVENT_REASON_AD_PAID, {"RV_NO_INT"});
    if (IsInNoAdsTime()) return refuse(COMMON_MONETIZATION_EVENT_REASON_AD_DAILY_START_COOLDOWN, {"RV_NO_INT"});
    return AdLogicManager::Instance().ShouldShowInterstitial(placement, AdLogicManager::Report::Failure);
}

bool AdSubSystem::IsReachInterstitialOpenLimit(std::string_view placement) const {
    const Ad::Common* segment = Ad::Segment();
    const Ad::InterstitialAd* row = Ad::InterstitialRow(placement);
    return !segment || !row || (IsActive(*row) ? segment->ActiveInterOpen : segment->PassiveInterOpen) == 0;
}

bool AdSubSystem::IsReachInterstitialDailyLimit(std::string_view placement) {
    const Ad::Common* segment = Ad::Segment();
    if (!segment) return true;
    TryBeginInterstitialDay();
    const Ad::InterstitialAd* row = Ad::InterstitialRow(placement);
    if (!row) return true;
    if (IsActive(*row) && Ad::Counters().playActiveInterTodayNum >= segment->ActiveInterTotalPerDay) return true;
    const StorageAdPlayRecord& record = InterstitialRecord(placement);
    TryResetInPlayCount(placement);
    return record.playCount >= row->LimitPerDay;
}

bool AdSubSystem::IsFailedByInterstitalConfiged(std::string_view placement) {
    const Ad::InterstitialAd* row = Ad::InterstitialRow(placement);
    if (!row) Log::Debug("the interstitial {0} has no row", placement);
    return row && row->IfOpen == 0;
}

bool AdSubSystem::IsFailedByInterstitialLevelReached(std::string_view) {
    const Ad::Common* segment = Ad::Segment();
    return !segment || ExperenceModel::Instance().GetLevel() < segment->InterstitialUnlock;
}

bool AdSubSystem::IsFailedByInterstitalShareCDOK(std::string_view placement) {
    const Ad::Common* segment = Ad::Segment();
    const Ad::InterstitialAd* row = Ad::InterstitialRow(placement);
    if (!segment || !row) return true;
    if (!Ad::Counters().interstitalPlayRecords.ContainsKey(placement)) return false;
    return IsActive(*row) ? IsActiveCooling(*segment) : IsPassiveCooling(*segment);
}

bool AdSubSystem::IsFailedInterstitalByAdNoFilled(std::string_view) {
    const auto& ads = Bridgekit::SDK::GetInstance().m_AdsManager;
    return !ads || !ads->IsInterstitialReady();
}

bool AdSubSystem::IsFailedByInterstitalLoginTimeOK(std::string_view) {
    const Ad::Common* segment = Ad::Segment();
    return !segment || TimeAfterFirstLogin() < segment->AdOpenTime * int64_t{1000};
}

// ---- The counters

StorageAdPlayRecord& AdSubSystem::InterstitialRecord(std::string_view placement) {
    StorageAdPlayRecord& record = *Ad::Counters().interstitalPlayRecords.GetOrAdd(placement);
    const Ad::InterstitialAd* row = Ad::InterstitialRow(placement);
    record.adType = !row ? UnknownAd : IsActive(*row) ? ActiveInterstitial : PassiveInterstitial;
    return record;
}

bool AdSubSystem::TryResetInPlayCount(std::string_view placement) {
    auto record = Ad::Counters().interstitalPlayRecords.Get(placement);
    const Ad::InterstitialAd* row = Ad::InterstitialRow(placement);
    if (!record || !row || row->LimitPerDay <= 0 || !Ad::IsDayOver(record->lastPlayTime)) return false;
    record->playCount = 0;
    return true;
}

void AdSubSystem::TryRefreshInAdOrderNum() {
    ++Ad::Counters().passiveInterCompleteOrderNum;
}

void AdSubSystem::LoginRefreshData() {
    const int64_t now = Clock::DeviceMs();
    for (const Ad::InterstitialAd* row : AdConfigHandle::Instance().GetInterstitialAds()) {
        StorageAdPlayRecord& record = InterstitialRecord(row->PlaceId);
        TryResetInPlayCount(row->PlaceId);
        record.lastPlayTime = now;
    }
    StorageAdData& counters = Ad::Counters();
    counters.passiveInterCompleteOrderNum = 0;
    counters.activeInterPlayRvNum = 0;
    counters.playActiveInterTodayTime = now;
    counters.playPassiveInterTodayTime = now;
    counters.playRvTodayTime = 0;
    // With the time of the last video gone, nothing else would end the pause that the video began.
    AdLocalConfigHandle::Instance().PausePassInGamePlayTime(false);
    // Another player may have signed in, who has not played that long.
    AdLocalConfigHandle::Instance().StartPassInGamePlayTime(/*isReset=*/true);
}

void AdSubSystem::CountInterstitial(std::string_view placement) {
    const int64_t now = Clock::DeviceMs();
    StorageAdData& counters = Ad::Counters();
    ++counters.playedInterstitalToday;
    const Ad::InterstitialAd* row = Ad::InterstitialRow(placement);
    if (row && IsActive(*row)) {
        ++counters.playActiveInterTodayNum;
        counters.playActiveInterTodayTime = now;
        counters.activeInterPlayRvNum = 0;
    } else if (row) {
        ++counters.playPassiveInterTodayNum;
        counters.playPassiveInterTodayTime = now;
        counters.passiveInterCompleteOrderNum = 0;
        AdLocalConfigHandle::Instance().StartPassInGamePlayTime(/*isReset=*/true);
    }

    // One that began before midnight belongs to the old day.
    StorageAdPlayRecord& record = InterstitialRecord(placement);
    const bool beganToday = IsAdClickPlayTimeSameDay(placement);
    if (beganToday) TryResetInPlayCount(placement);
    ++record.playCount;
    if (!beganToday) TryResetInPlayCount(placement);
    record.lastPlayTime = now;

    AdLocalConfigHandle::Instance().RefreshAdPlayNum(/*isRv=*/false);
    if (row && row->IsActiveInterAds == 0) passiveInterstitialEnded.Raise();
}

// ---- Playing

void AdSubSystem::PlayInterstital(std::string_view placement, Outcome done) {
    if (!BeginPlay(AdState::Interstitial, placement, done)) return;
    auto onEnd = [this, placement = std::string(placement), done](bool shown) {
        if (shown) CountInterstitial(placement);
        done(shown);
    };
    AdLogicManager::Instance().PlayInterstital(placement, EndingPlay({this, onEnd}));
}

void AdSubSystem::TryPlayInterstitial(std::string_view placement) {
    if (CanPlayInterstitial(placement)) PlayInterstital(placement);
}

void AdSubSystem::TryPlayOnFreeScreen(std::string_view placement) {
    if (MayOpen(Unasked::Answer)) TryPlayInterstitial(placement);
}

// An ad sends the game to the background too, and the return from it must not start the next one. So do a payment, a
// sign-in and whatever else a window has opened there, and the player wants to see how that has ended.
void AdSubSystem::OnApplicationPause(bool pauseStatus) {
    if (pauseStatus || std::exchange(isPlayRv, false) || IsPlayingAd()) return;
    const SceneFsm* scene = SceneFsm::Get();
    if (!scene || !scene->ClientInited || !scene->ClientLogin) return;
    if (!CanPlayInterstitial(ADConstDefine::IN_BackGround) || scene->GetCurrSceneType() == StatusType::Game) return;
    if (!MayOpen(Unasked::Answer)) return;
    if (!std::exchange(skipPauseInt, false)) PlayInterstital(ADConstDefine::IN_BackGround);
}

}
