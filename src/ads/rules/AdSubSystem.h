#pragma once
// Where the game asks whether an ad may show, and plays it. It keeps the player's ad counters, silences the music
// during a play and pays a placement's bonus. A screen with an ordinary video button uses UIAdRewardButton instead.
//
//   auto& ads = AdSubSystem::Instance();
//   if (ads.CanPlayRV(ADConstDefine::RV_GET_COIN))
//       ads.PlayRV(ADConstDefine::RV_GET_COIN, AdSubSystem::Payer::Placement, {this, [this](bool watched) { ... }});
//   ads.TryPlayInterstitial(ADConstDefine::IN_Room_Decorate);
//
// Every play has exactly one outcome, and it never arrives inside the call. After a logout nobody hears it. One ad
// plays at a time; a second fails. Until the outcome of a video the game takes no input, so no window guards its
// buttons. Times are those of the device's clock. AdSubSystem.cpp holds the videos, and Interstitials.cpp the
// interstitials.
#include <cstdint>
#include <string>
#include <string_view>

#include "framework/SubSystem.h"
#include "game/economy/ResData.h"
#include "game/economy/RewardedVideos.h"
#include "platform/core/Clock.h"
#include "platform/data/OrderedMap.h"

namespace Sdk {
class StorageAdPlayRecord;
}

namespace Game {

class AdSubSystem : public GlobalSystem<AdSubSystem>, public IOnApplicationPause {
public:
    using Outcome = Callback<bool>;
    using Payer = RewardedVideos::Payer;
    enum class AdState { None, RewardedVideo, Interstitial };
    enum AdKind : int { UnknownAd, RewardedAd, ActiveInterstitial, PassiveInterstitial };  // as saved

    void Init();              // acts once, at the end of loading
    void RefreshLoginTime();  // notes the first start of the day
    void LoginRefreshData();  // restarts the cool-downs of the interstitials

    AdState PlayingAdState() const { return playingAdState; }
    bool IsPlayingAd() const { return playingAdState != AdState::None; }
    AdKind GetAdType(std::string_view placement) const;

    // ---- Rewarded videos

    bool CanPlayRV(std::string_view placement);            // tells analytics why not
    bool CanPlayRVFilterFill(std::string_view placement);  // ignores whether a video is loaded, and tells nobody
    bool IsRVReady() const;
    bool IsRVPlacementEnable(std::string_view placement) const;
    int GetRvLeftCount(std::string_view placement);  // today

    // Does not ask the gates. When the placement pays, `done` comes after the reward's animation.
    void PlayRV(std::string_view placement, Payer payer, Outcome done);
    // Plays an interstitial in place of the video. If it shows, it counts and pays as a view of the video.
    void PlayActiveIn(std::string_view placement, std::string_view interstitial, Payer payer, Outcome done);
    static void TellNoVideo();  // for a tap on a button while no video can be had. A play that fails tells it itself
    void ActiveInToRvGet(std::string_view placement, Payer payer, Callback<> done);
    static ResList DrawBonus(std::string_view placement);  // moves on to the next reward, where they take turns

    void SetClickTimeRecord(std::string_view placement);
    void ADPlayRecord(std::string_view placement);  // counts one view
    void BeginPause(std::string_view placement);    // as a view does; for a player who has said no
    void ADClearRecord(std::string_view placement);

    // A reward may take several views.
    int GetCurrentPlayCount(std::string_view placement);
    int GetNeedPlayCount(std::string_view placement) const;
    int GetSuccessGetRewardCount(std::string_view placement);
    std::string GetRvText(std::string_view placement);  // "1/3", or empty if one view is enough

    // Each gate returns true if the video must not show.
    bool IsFailedByRvConfiged(std::string_view placement);
    bool IsFailedByRvReached(std::string_view placement);
    bool IsFailedByRVWithinLimit(std::string_view placement);
    bool IsFailedByRVCDOK(std::string_view placement);
    bool IsFailedRVByAdNotFilled(std::string_view) { return !IsRVReady(); }

    // ---- Interstitials. The player chooses an active one in place of a video; a passive one comes unasked.

    bool CanPlayInterstitial(std::string_view placement);
    void PlayInterstital(std::string_view placement, Outcome done = {});  // does not ask the gates
    void TryPlayInterstitial(std::string_view placement);                 // asks them first
    void TryPlayOnFreeScreen(std::string_view placement);  // and never comes over a window, a lesson or the story
    void TryRefreshInAdOrderNum();                         // counts a finished order
    void OnApplicationPause(bool pauseStatus) override;
    CallbackList<> passiveInterstitialEnded;  // the moment to offer the removal of ads

    bool IsReachInterstitialOpenLimit(std::string_view placement) const;
    bool IsReachInterstitialDailyLimit(std::string_view placement);
    bool TryResetInPlayCount(std::string_view placement);

    bool IsFailedByInterstitalConfiged(std::string_view placement);
    bool IsFailedInterstitalByNoAdsPaid(std::string_view) { return IsBuyNoAds(); }
    bool IsFailedByInterstitialLevelReached(std::string_view placement);
    bool IsFailedByInterstitalShareCDOK(std::string_view placement);
    bool IsFailedInterstitalByAdNoFilled(std::string_view placement);
    bool IsFailedByInterstitalLoginTimeOK(std::string_view placement);

    // ---- Freedom from interstitials

    bool IsBuyNoAds() const;
    bool IsInNoAdsTime() const;
    int GetNoAdsLeftTime() const;  // seconds
    std::string GetNoAdsLeftTimeString() const;
    void DebugSetNoAddTime(int seconds);

    // ---- The player's age; spans are milliseconds

    LocalDate InstallTime() const;
    int64_t TimeAfterInstall() const;
    int64_t TimeAfterFirstLogin() const;  // of the day

    bool isPlayRv = false;  // a video has started, so the next return from the background is its end

private:
    void RegAdManager();
    bool BeginPlay(AdState state, std::string_view placement, const Outcome& done);
    Outcome EndingPlay(Outcome onEnd);
    static void ExcuseMissingAd();  // unless the player has seen the ad and broken it off
    bool IsAdClickPlayTimeSameDay(std::string_view placement) const;

    StorageAdPlayRecord& VideoRecord(std::string_view placement);
    bool TryResetRvPlayCount(std::string_view placement);
    void OnVideoWatched(std::string_view placement, Payer payer, Callback<> done);
    void AdRewardRecord(std::string_view placement);

    StorageAdPlayRecord& InterstitialRecord(std::string_view placement);
    void CountInterstitial(std::string_view placement);

    AdState playingAdState = AdState::None;
    bool isInited = false;
    bool skipPauseInt = false;  // a video spares the player the next interstitial on return
    OrderedMap<std::string, int64_t> adClickTimeRecord;
};

}

extern template class Framework::Singleton<Game::AdSubSystem>;
