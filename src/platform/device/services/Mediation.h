#pragma once
// The ad mediation service. It loads one ad for each unit, which takes a moment and needs a network. A full-screen ad
// pauses the game while it shows. Banners and medium rectangles are loaded and recorded, but not drawn.
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/Math.h"
#include "platform/device/services/DeviceService.h"

namespace Platform {

enum class AdFormat { Interstitial, Rewarded, Banner, Mrec };
enum class AdEvent { Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, RevenuePaid, RewardReceived, Hidden };

struct AdInfo {
    std::string adUnitId, adFormat, networkName, networkPlacement, placement, creativeId, revenuePrecision, dspName;
    double revenue = 0;  // US dollars
};

struct AdReport {
    AdFormat format;
    AdEvent event;
    std::string adUnitId;
    std::optional<AdInfo> info;
    std::string error;
};

class Mediation : public DeviceService<Mediation> {
public:
    static constexpr const char* name = "mediation";

    CallbackList<> onInitialized;  // is never raised if the start fails
    CallbackList<const AdReport&> onReport;

    void SetSdkKey(const std::string& key) { hasKey = !key.empty(); }
    void Initialize();
    void SetVerboseLogging(bool on) { Note("verbose {0}", on); }
    void SetUserId(const std::string& id) { Note("user {0}", id); }
    void SetTestDevices(const std::vector<std::string>& advertisingIds);
    void SetMuted(bool value) { isMuted = value; }
    bool IsMuted() const { return isMuted; }

    // A load of an ad that is loaded already reports it again.
    void SetLocalExtraParameter(const std::string& unitId, const std::string& key, const std::string& value);
    void Load(AdFormat format, const std::string& unitId);
    bool IsReady(const std::string& unitId) const;
    void Show(const std::string& unitId, const std::string& placement);
    void Dispose(const std::string& unitId);  // also an ad that is to be shown and has not appeared yet
    bool IsShowing() const { return showing.has_value(); }

    enum class ViewPosition { BottomCenter, Centered };
    void CreateView(AdFormat format, const std::string& unitId, ViewPosition position);
    void SetViewBackground(const std::string& unitId, Color color) { Note("background {0} {1}", unitId, color.a); }
    void SetViewPlacement(const std::string& unitId, const std::string& placement);
    void ShowView(const std::string& unitId);
    void HideView(const std::string& unitId) { Note("hide {0}", unitId); }
    void MoveView(const std::string& unitId, float x, float y) { Note("move {0} {1} {2}", unitId, x, y); }
    void SetViewWidth(const std::string& unitId, float width) { Note("width {0} {1}", unitId, width); }

    // Switches for scripts and tests
    enum class Outcome {
        Ask,      // the player sees the spot and decides
        Watch,    // the ad runs to its end within a moment, without a screen
        Skip,     // the same, but it is closed before its end
        NoFill,   // loaded ads are gone, and loads fail
        Expired,  // every ad has expired by the time it is to be shown
        Fail,     // ads fail to appear
        Lose,     // ads do not appear, and nothing is reported of them
        Late,     // ads appear after a long silence, unless they are disposed of meanwhile
    };
    void SetOutcome(Outcome value) { outcome = value; }
    void SetRevenue(double dollars) { revenue = dollars; }  // of the ads that load from now on

private:
    struct Unit {
        AdFormat format = AdFormat::Interstitial;
        bool isLoading = false, isLate = false;
        std::optional<AdInfo> ad;
        int creative = 0;
        std::string placement;
    };

    void FinishLoad(const std::string& unitId);
    void Present(AdFormat format, const AdInfo& ad, int creative);
    void Report(AdEvent event);  // about the ad that is showing
    void Close();

    std::map<std::string, Unit> units;
    std::optional<AdReport> showing;
    Outcome outcome = Outcome::Ask;
    double revenue = 0.012;
    int adsLoaded = 0;
    bool hasKey = false, isInitialized = false, isMuted = false;
};

// The header-bidding companion of the mediation service. It answers each request once.
class HeaderBidding : public DeviceService<HeaderBidding> {
public:
    static constexpr const char* name = "bidding";

    struct Options {
        std::string appId, mediationNetwork;
        bool testing = false, logging = false;
    };
    void Initialize(const Options& options);
    bool IsTestMode() const { return isTestMode; }

    struct Bid {
        bool isError = false;
        std::string content;
    };
    void RequestBid(const std::string& slotId, int width, int height, Callback<const Bid&> onAnswer);

private:
    bool isWorking = false, isTestMode = false;
};

// A component implements this to get the messages that native code addresses to its node.
class NativeMessageReceiver {
public:
    virtual void OnNativeMessage(std::string_view method, const std::string& message) = 0;

protected:
    ~NativeMessageReceiver() = default;
};

// Watches the mediation service from the native side and describes its ads in the messages "OnLoaded", "OnImpression"
// and "OnClicked".
class AdInfoBridge : public DeviceService<AdInfoBridge> {
public:
    static constexpr const char* name = "ad-info";

    void Initialize(std::string receiverNode, const std::string& rewardedUnit, const std::string& interstitialUnit,
                    const std::string& bannerUnit);
    void DisposeInterstitialAd(const std::string& unitId) { Dispose(unitId); }
    void DisposeRewardedVideoAd(const std::string& unitId) { Dispose(unitId); }

private:
    void Dispose(const std::string& unitId);
    void OnReport(const AdReport& report);

    std::string receiver;
    std::vector<std::string> watchedUnits;
};

}
