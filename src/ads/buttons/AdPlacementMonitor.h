#pragma once
// A monitor watches a button and tells analytics each time its placement becomes exposed: the player can see the
// button and could get the ad. AdLogicManager has it check ten times a second, also while its node is hidden.
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Platform {
class Button;
}

namespace Game {

class AdLogicManager;

class AdPlacementMonitor : public Component {
public:
    using CustomCheck = Query<bool>;  // a further condition of the screen; may be empty

    AdPlacementMonitor() = default;
    AdPlacementMonitor(const AdPlacementMonitor&) = delete;

    void Check();
    void OnCreate() override;
    void OnDestroy() override;

protected:
    // Attaches a T. A node that has one already keeps it, and an error is logged.
    template <class T>
    static void BindAs(Node& button, std::string_view placement, CustomCheck check);

    virtual bool CanShowAd() const = 0;
    virtual void ReportExposure() const = 0;

    std::string placementId;

private:
    Ref<AdLogicManager> registry;
    Ref<Button> button;
    CustomCheck customCheck;
    bool validShould = false;  // the present exposure has been reported
    double lastCheckTime = 0;  // real time
};

class AdRewardedVideoPlacementMonitor : public AdPlacementMonitor {
public:
    static void Bind(Node& button, std::string_view placement, CustomCheck check = {});
    static void Release(Node& button);

private:
    bool CanShowAd() const override;
    void ReportExposure() const override;
};

// An offer wall has no gates, and its button counts wherever it lies.
class AdOfferWallPlacementMonitor : public AdPlacementMonitor {
public:
    static void Bind(Node& button, std::string_view placement, CustomCheck check = {});

private:
    bool CanShowAd() const override { return true; }
    void ReportExposure() const override;
};

}
