// The ad of the desktop's mediation service and web view. On a phone they play real videos.
#include <cmath>

#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/device/services/DeviceService.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "program/device/DeviceWindow.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/story/Portrait.h"

namespace Game {

namespace {

struct LaneShop {
    const char *name, *keeper;
    Color sign;
};
constexpr LaneShop laneShops[DeviceScreens::creativeCount] = {{"bakery", "Marta", {0.94f, 0.38f, 0.30f, 1}},
                                                              {"clocks", "Quill", {0.31f, 0.70f, 0.93f, 1}},
                                                              {"sweets", "Odette", {0.66f, 0.48f, 0.88f, 1}}};

// Plays the spot and counts down. The player can close it at any time; only one that ran to its end is completed.
class AdSpotWindow : public DeviceWindow<DeviceScreens::Spot> {
public:
    void OnFrame() override {
        constexpr double longestStep = 0.1;  // a long frame, such as the first after a pause, was not watched
        if (IsInBackground() || args.isHeld() || IsCompleted()) return;
        watched += std::min(Clock::UnscaledFrameTime(), longestStep);
        ShowProgress();
        if (IsCompleted()) args.onCompleted();
    }

private:
    void PrivateAwake() override {
        BindClick("Bar/Close", [this] { CloseNow(); });
        BindClick("Film/Visit", [this] {
            Child<Text>("Film/Slogan/Text").SetText(Localized("UI_spot_thanks"));
            args.onClicked();
        });
    }

    void Fill() override {
        const LaneShop& shop = laneShops[args.creative];
        Child<Image>("Film/Sign").SetColor(shop.sign);
        Child<Text>("Film/Sign/Text").SetText(Localized(Format("UI_spot_{0}_name", shop.name)));
        Child<Text>("Film/Slogan/Text").SetText(Localized(Format("UI_spot_{0}_line", shop.name)));
        for (int ware = 1; ware <= 3; ++ware)
            Child<Image>(Format("Film/Ware{0}", ware))
                .SetSprite(Assets::FindSprite(Format("SpotAtlas/{0}-{1}", shop.name, ware)));
        Child("Film/Keeper").DestroyChildren();
        Portrait::Create(shop.keeper, Child("Film/Keeper"));
        Child("Reward").SetActive(args.isRewarded);
        watched = 0;
        shownSeconds = -1;
        ShowProgress();
    }

    void ShowProgress() {
        Child<Image>("Progress").SetFillAmount(IsCompleted() ? 1 : static_cast<float>(watched / args.seconds));
        const int seconds = IsCompleted() ? 0 : static_cast<int>(std::ceil(args.seconds - watched));
        if (std::exchange(shownSeconds, seconds) == seconds) return;
        Child("Bar/Countdown").SetActive(seconds > 0);
        Child<Text>("Bar/Countdown/Text").SetText(Utils::FormatNumber(seconds));
        Child<Text>("Reward").SetText(Localized(seconds > 0 ? "UI_spot_reward_wait" : "UI_spot_reward_earned"));
    }

    // The back key does not break a video off, so that no reward is lost by habit.
    bool OnBack() override {
        if (args.heedsBackKey && IsCompleted()) CloseNow();
        return true;
    }

    bool IsCompleted() const { return watched >= args.seconds; }
    void OnGone() override { args.onClosed(); }

    double watched = 0;
    int shownSeconds = -1;
};

}

void AddAdSpot(Feature& feature) {
    static constexpr const char* path = "Device/UIAdSpot";
    AdSpotWindow::Register<AdSpotWindow>(feature, path, {.creative = 1, .seconds = 6, .isRewarded = true});
    DeviceScreens::Get().openSpot = [](const DeviceScreens::Spot& spot) {
        return !UIManager::Instance().GetOpenedWindowByPath(path) && UIManager::Open<AdSpotWindow>(spot) != nullptr;
    };
    DeviceScreens::Get().closeSpot = [] { UIManager::Instance().CloseWindow(path, CloseMode::Destroy); };
}

}
