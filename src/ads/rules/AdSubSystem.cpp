#include "ads/rules/AdSubSystem.h"

#include <utility>

#include "ads/offers/TipRewardModule.h"
#include "ads/rules/AdLogicManager.h"
#include "ads/rules/AdShorthands.h"
#include "config/merge/GameConfigManager.h"
#include "framework/DebugEntries.h"
#include "framework/Presence.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/GamePlayTimeTracker.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/time/Timers.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdsManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Shop.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioPlayer.h"
#include "services/localization/LocalizationManager.h"
#include "services/settings/SettingManager.h"
#include "ui/dialogs/NoticeUIData.h"

namespace Game {

namespace {

// An ad may take a while to appear. Whoever closed the window meanwhile would watch it for nothing.
InputLock WaitForReward() {
    return {Presence::Owner(), "the player waits for a rewarded ad"};
}

}

// ---- Start-up

void AdSubSystem::Init() {
    if (std::exchange(isInited, true)) return;
    RefreshLoginTime();
    RegAdManager();
}

void AdSubSystem::RefreshLoginTime() {
    auto& loginTime = Ad::Counters().loginTime;
    const int64_t now = Clock::DeviceMs();
    if (loginTime == 0 || loginTime > now || Ad::IsEarlierDay(loginTime)) loginTime = now;
}

void AdSubSystem::RegAdManager() {
    using namespace Protocol;
    using Gate = bool (AdSubSystem::*)(std::string_view);
    auto add = [this](Bridgekit::AD_Type type, AdLogicManager::Reason reason, Gate gate) {
        AdLogicManager::Instance().RegisterFailDelegate(type, reason, {this, gate});
    };
    constexpr auto video = Bridgekit::AD_Type::RewardVideo, inter = Bridgekit::AD_Type::Interstitial;
    add(video, COMMON_MONETIZATION_EVENT_REASON_AD_CONFIG_DISABLE, &AdSubSystem::IsFailedByRvConfiged);
    add(video, COMMON_MONETIZATION_EVENT_REASON_AD_NEWUSERLEVEL, &AdSubSystem::IsFailedByRvReached);
    add(video, COMMON_MONETIZATION_EVENT_REASON_AD_OVERDISPLAY, &AdSubSystem::IsFailedByRVWithinLimit);
    add(video, COMMON_MONETIZATION_EVENT_REASON_AD_SEPERATE_COOLDOWN, &AdSubSystem::IsFailedByRVCDOK);
    add(video, COMMON_MONETIZATION_EVENT_REASON_AD_NOFILL, &AdSubSystem::IsFailedRVByAdNotFilled);
    add(inter, COMMON_MONETIZATION_EVENT_REASON_AD_CONFIG_DISABLE, &AdSubSystem::IsFailedByInterstitalConfiged);
    add(inter, COMMON_MONETIZATION_EVENT_REASON_AD_PAID, &AdSubSystem::IsFailedInterstitalByNoAdsPaid);
    add(inter, COMMON_MONETIZATION_EVENT_REASON_AD_NEWUSERLEVEL, &AdSubSystem::IsFailedByInterstitialLevelReached);
    add(inter, COMMON_MONETIZATION_EVENT_REASON_AD_COMMON_COOLDOWN, &AdSubSystem::IsFailedByInterstitalShareCDOK);
    add(inter, COMMON_MONETIZATION_EVENT_REASON_AD_NOFILL, &AdSubSystem::IsFailedInterstitalByAdNoFilled);
    add(inter, COMMON_MONETIZATION_EVENT_REASON_AD_DAILY_START_COOLDOWN,
        &AdSubSystem::IsFailedByInterstitalLoginTimeOK);
}

// ---- Around every play

AdSubSystem::AdKind AdSubSystem::GetAdType(std::string_view placement) const {
    if (Ad::VideoRow(placement)) return RewardedAd;
    const Ad::InterstitialAd* row = Ad::InterstitialRow(placement);
    if (!row) return UnknownAd;
    return row->IsActiveInterAds == 1 ? ActiveInterstitial : PassiveInterstitial;
}

// Returns false, and lets the play fail, while another one is under way.
bool AdSubSystem::BeginPlay(AdState state, std::string_view placement, const Outcome& done) {
    if (IsPlayingAd()) {
        After(Presence::Owner(), 0, [done] { done(false); });
        return false;
    }
    SetClickTimeRecord(placement);
    AudioPlayer::Instance().SetMusicClose(true);
    playingAdState = state;
    GamePlayTimeTracker::Instance().StopAllTracking();
    return true;
}

// The next player must neither get the reward nor hear that the video has failed.
AdSubSystem::Outcome AdSubSystem::EndingPlay(Outcome onEnd) {
    const Outcome tellPlayer(Presence::Owner(), [onEnd](bool success) {
        onEnd(success);
        if (success) StorageManager::Instance().SaveToLocal();  // phones like to end a game right after an ad
    });
    return {this, [this, tellPlayer](bool success) {
                playingAdState = AdState::None;
                AudioPlayer::Instance().SetMusicClose(SettingManager::MusicClose());
                GamePlayTimeTracker::Instance().StartAllTracking();
                tellPlayer(success);
            }};
}

void AdSubSystem::SetClickTimeRecord(std::string_view placement) {
    adClickTimeRecord[placement] = Clock::DeviceMs();
}

bool AdSubSystem::IsAdClickPlayTimeSameDay(std::string_view placement) const {
    const int64_t* clicked = adClickTimeRecord.Find(placement);
    return !clicked || !Ad::IsEarlierDay(*clicked);
}

// ---- The gates of a video

bool AdSubSystem::CanPlayRV(std::string_view placement) {
    return AdLogicManager::Instance().ShouldShowRV(placement, AdLogicManager::Report::Failure);
}

bool AdSubSystem::CanPlayRVFilterFill(std::string_view placement) {
    return !IsFailedByRVCDOK(placement) && !IsFailedByRVWithinLimit(placement) && !IsFailedByRvReached(placement) &&
           !IsFailedByRvConfiged(placement);
}

bool AdSubSystem::IsRVReady() const {
    const auto& ads = Bridgekit::SDK::GetInstance().m_AdsManager;
    return ads && ads->IsRewardReady();
}

bool AdSubSystem::IsRVPlacementEnable(std::string_view placement) const {
    const Ad::RVAd* row = Ad::VideoRow(placement);
    return row && row->LimitPerDay > 0;
}

bool AdSubSystem::IsFailedByRvConfiged(std::string_view placement) {
    const Ad::RVAd* row = Ad::VideoRow(placement);
    if (!row) Log::Debug("IsFailedByRvConfiged(): Not found {0} config !!!", placement);
    return row && row->IfOpen == 0;
}

bool AdSubSystem::IsFailedByRvReached(std::string_view) {
    const Ad::Common* segment = Ad::Segment();
    return segment && ExperenceModel::Instance().GetLevel() < segment->RvUnlock;
}

bool AdSubSystem::IsFailedByRVWithinLimit(std::string_view placement) {
    return GetRvLeftCount(placement) <= 0;
}

bool AdSubSystem::IsFailedByRVCDOK(std::string_view placement) {
    const Ad::RVAd* row = Ad::VideoRow(placement);
    auto record = Ad::Counters().adPlayRecords.Get(placement);
    return row && record && Ad::IsWithin(row->ShowInterval, record->lastPlayTime);
}

// ---- The counters of a video

StorageAdPlayRecord& AdSubSystem::VideoRecord(std::string_view placement) {
    StorageAdPlayRecord& record = *Ad::Counters().adPlayRecords.GetOrAdd(placement);
    record.adType = GetAdType(placement);
    return record;
}

// The time of the last play stays, so this resets again and again until the day's first play.
bool AdSubSystem::TryResetRvPlayCount(std::string_view placement) {
    auto record = Ad::Counters().adPlayRecords.Get(placement);
    if (!record || !IsRVPlacementEnable(placement) || !Ad::IsDayOver(record->lastPlayTime)) return false;
    record->playCount = 0;
    record->currentPlayCount = 0;
    record->successGetRewardCount = 0;
    return true;
}

int AdSubSystem::GetRvLeftCount(std::string_view placement) {
    constexpr int unlimited = 99999;
    const Ad::RVAd* row = Ad::VideoRow(placement);
    if (!row) return unlimited;
    const StorageAdPlayRecord& record = VideoRecord(placement);
    TryResetRvPlayCount(placement);
    return row->LimitPerDay - record.playCount;
}

// A video that began before midnight belongs to the old day.
void AdSubSystem::ADPlayRecord(std::string_view placement) {
    StorageAdPlayRecord& record = VideoRecord(placement);
    const bool beganToday = IsAdClickPlayTimeSameDay(placement);
    if (beganToday) TryResetRvPlayCount(placement);
    ++record.playCount;
    if (!beganToday) TryResetRvPlayCount(placement);
    ++record.currentPlayCount;
    record.lastPlayTime = Clock::DeviceMs();
}

// The time of the last play also tells the day of the counters.
void AdSubSystem::BeginPause(std::string_view placement) {
    TryResetRvPlayCount(placement);
    VideoRecord(placement).lastPlayTime = Clock::DeviceMs();
}

void AdSubSystem::AdRewardRecord(std::string_view placement) {
    StorageAdPlayRecord& record = VideoRecord(placement);
    record.currentPlayCount = 0;
    ++record.successGetRewardCount;
}

void AdSubSystem::ADClearRecord(std::string_view placement) {
    auto& records = Ad::Counters().adPlayRecords;
    if (records.ContainsKey(placement)) records.Remove(placement);
}

int AdSubSystem::GetCurrentPlayCount(std::string_view placement) {
    TryResetRvPlayCount(placement);
    return VideoRecord(placement).currentPlayCount;
}

int AdSubSystem::GetSuccessGetRewardCount(std::string_view placement) {
    return VideoRecord(placement).successGetRewardCount;
}

int AdSubSystem::GetNeedPlayCount(std::string_view placement) const {
    const Ad::RVAd* row = Ad::VideoRow(placement);
    return row ? int(row->WatchTimes) : 1;
}

std::string AdSubSystem::GetRvText(std::string_view placement) {
    const int needed = GetNeedPlayCount(placement);
    return needed <= 1 ? "" : Format("{0}/{1}", GetCurrentPlayCount(placement), needed);
}

// ---- Playing a video

void AdSubSystem::PlayRV(std::string_view placement, Payer payer, Outcome done) {
    if (!BeginPlay(AdState::RewardedVideo, placement, done)) return;
    TipRewardModule::Instance().ResetCoolTime();
    skipPauseInt = true;
    auto onEnd = [this, placement = std::string(placement), payer, done, lock = WaitForReward()](bool watched) {
        InputLock(lock).Release();
        if (watched) return OnVideoWatched(placement, payer, {this, [done] { done(true); }});
        done(false);
        ExcuseMissingAd();
    };
    AdLogicManager::Instance().PlayRV(placement, EndingPlay({this, onEnd}));
}

void AdSubSystem::TellNoVideo() {
    CommonUtils::TellInTurn({.DescString = Localized("UI_button_loading_ADS")});
}

void AdSubSystem::ExcuseMissingAd() {
    const auto& ads = Bridgekit::SDK::GetInstance().m_AdsManager;
    if (!ads || !ads->HasAppeared()) TellNoVideo();
}

void AdSubSystem::OnVideoWatched(std::string_view placement, Payer payer, Callback<> done) {
    Ad::Counters().playRvTodayTime = Clock::DeviceMs();
    AdLocalConfigHandle::Instance().PausePassInGamePlayTime(true);
    ++Ad::Counters().activeInterPlayRvNum;
    GameBIManager::SendRvThirdBI(SavedCommon().adRewardWatchedCount);
    AdLocalConfigHandle::Instance().RefreshAdPlayNum(/*isRv=*/true);
    ActiveInToRvGet(placement, payer, std::move(done));
}

void AdSubSystem::PlayActiveIn(std::string_view placement, std::string_view interstitial, Payer payer, Outcome done) {
    SetClickTimeRecord(placement);
    auto onEnd = [this, placement = std::string(placement), payer, done, lock = WaitForReward()](bool shown) {
        InputLock(lock).Release();
        if (shown) return ActiveInToRvGet(placement, payer, {this, [done] { done(true); }});
        done(false);
        ExcuseMissingAd();
    };
    PlayInterstital(interstitial, {this, onEnd});
}

// Counts a view, and pays the placement's bonus once there are enough of them.
void AdSubSystem::ActiveInToRvGet(std::string_view placement, Payer payer, Callback<> done) {
    ADPlayRecord(placement);
    const bool isDue = payer == Payer::Placement && GetCurrentPlayCount(placement) >= GetNeedPlayCount(placement);
    if (isDue) AdRewardRecord(placement);
    const ResList bonus = isDue ? DrawBonus(placement) : ResList();
    if (bonus.empty()) return done();
    ItemChangeReasonArgs reason = Protocol::ITEM_CHANGE_REASON_ADV;
    reason.data1 = placement;
    CommonRewardManager::Instance().PopCommonReward(bonus, Grant::Now, reason, std::move(done));
}

ResList AdSubSystem::DrawBonus(std::string_view placement) {
    const Ad::RVAd* row = Ad::VideoRow(placement);
    if (!row || row->Bonus <= 0) return {};
    ResList bonus;
    for (auto [id, count] : AdConfigHandle::Instance().GetBonus(int(row->Bonus), AdConfigHandle::BonusIndex::Update))
        if (UserData::IsResource(id) || Config::GameConfigManager::GetItemConfig(id)) bonus.push_back({id, count});
    return bonus;
}

// ---- Freedom from interstitials

bool AdSubSystem::IsBuyNoAds() const {
    return SavedHome().shopData->gotNoAds;
}

bool AdSubSystem::IsInNoAdsTime() const {
    return Ad::Counters().noADEndTime >= Clock::DeviceMs();
}

int AdSubSystem::GetNoAdsLeftTime() const {
    return IsInNoAdsTime() ? static_cast<int>((Ad::Counters().noADEndTime - Clock::DeviceMs()) / 1000) : 0;
}

std::string AdSubSystem::GetNoAdsLeftTimeString() const {
    const int seconds = GetNoAdsLeftTime();
    if (seconds > 3600) return Format("{0:D2}h{1:D2}m", seconds / 3600, seconds % 3600 / 60);
    return Format("{0:D2}:{1:D2}", seconds / 60, seconds % 60);
}

void AdSubSystem::DebugSetNoAddTime(int seconds) {
    if (IsDevelopmentBuild) Ad::Counters().noADEndTime = Clock::DeviceMs() + seconds * int64_t{1000};
}

// ---- The player's age

LocalDate AdSubSystem::InstallTime() const {
    return Clock::ToLocal(Clock::DeviceMs() - TimeAfterInstall());
}

int64_t AdSubSystem::TimeAfterInstall() const {
    return UserGroupManager::Instance().TimeAfterInstall();
}

int64_t AdSubSystem::TimeAfterFirstLogin() const {
    return Clock::DeviceMs() - Ad::Counters().loginTime;
}

}

template class Framework::Singleton<Game::AdSubSystem>;
