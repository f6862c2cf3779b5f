// Joins Strong Tea to the game.
#include <cstdint>

#include "events/errands/strong_tea/EightFoldEnergyModel.h"
#include "events/errands/strong_tea/UIPopupEightfoldEnergyStartController.h"
#include "events/kit/EventSetup.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/orders/strip/OrderStripWidgets.h"
#include "platform/data/JsonValue.h"
#include "sdk/api/APIManager.h"

namespace Game {

namespace {

EightFoldEnergyModel& Tea() {
    return EightFoldEnergyModel::Instance();
}

class EightFoldOffer : public EightFoldEnergyEvent {
    bool CanShowX8() const override { return Tea().CanShowX8(); }
};

}

void AddEightFoldEnergy(Feature& feature) {
    EventSetup event(feature, Tea(), {.join = [] { Tea().StartX8(); }, .earn = [] { return ResList{}; }});
    event.Window<UIPopupEightfoldEnergyStartController>(UINameConst::UIPopupEnergyTorrentMainX8);
    event.PopUp("EightFoldEnergyModel.CanShowJoinPanel", [] { return Tea().CanShowJoinPanel(); });
    feature.Provide<EightFoldOffer>();

    constexpr const char* category = "8倍能量狂潮";
    constexpr int buttonGuideStep = 4000, multiplierGuideStep = 4001;
    feature.ScriptKey("multiplier", [] { return EnergyTorrentModel::Instance().GetMultiply(); });
    feature.Option({"ResetEightFoldEnergy", category, "重置"}, [] { Tea().DebugClear(); });
    event.ResetGuideOption({"ResetEightFoldEnergyGuide", category, "重置引导"}, {buttonGuideStep, multiplierGuideStep});
    feature.Option({"ResetEightFoldEnergyTime", category, "设置倒计时10s"}, [] {
        auto now = APIManager::Now();
        EnergyTorrentModel::Instance().SetX8EndTime(now + 10'000);
    });
}

}
