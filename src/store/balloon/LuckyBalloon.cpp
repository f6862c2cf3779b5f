// Joins the stray balloon to the merge screen and the store.
#include "framework/Feature.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/screen/MergeMainController.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "platform/data/JsonValue.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "store/balloon/MergeMainBalloon.h"
#include "store/balloon/MergeMainBalloonRv.h"
#include "store/balloon/UIPopupLuckyBalloonController.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// Asks for a balloon at intervals while the merge screen is shown.
class BalloonTimer : public Component {
public:
    void OnShow() override {
        const float seconds = AdConfigHandle::Instance().GetBalloonCheckTime();
        timer = Every(this, "CheckBalloon", seconds, seconds, [] {
            if (auto* balloon = MergeMainBalloon::Instance()) balloon->Check();
        });
    }
    void OnHide() override { timer.Cancel(); }

private:
    TimerHandle timer;
};

void AddBalloon(MergeMainController& screen) {
    if (Node* view = Views::Create("Merge/BoxWithBalloon", &screen.GetNode())) {
        view->SetName("BoxWithBalloon");
        view->Attach<MergeMainBalloon>();
    }
    screen.Child("Root/TaskList/Viewport/Content/LuckyBalloonBtn").Attach<MergeMainBalloonRv>();
    screen.GetNode().Attach<BalloonTimer>();
}

void ShowBalloon(const std::optional<BalloonOffer>& offer) {
    if (auto* balloon = MergeMainBalloon::Instance()) balloon->TryShow(offer);
}

void AddBalloonOptions(Feature& feature) {
    feature.ScriptKey("balloon", [] {
        const MergeMainBalloon* balloon = MergeMainBalloon::Instance();
        return balloon && balloon->IsMoving();
    });
    feature.Option("balloon", [] { ShowBalloon(LuckyBalloonModel::Launch()); });
    feature.Option("balloon-item", [](int itemId) { ShowBalloon(BalloonOffer{{{itemId, 1}}}); });
    feature.Option("balloon-pack", [](int packId) {
        if (auto* pack = AdConfigHandle::Instance().GetBallPack(packId)) ShowBalloon(BalloonOffer::OfPack(*pack));
    });
}

}

void AddLuckyBalloon(Feature& feature) {
    BoardHooks::Instance().screenMade.Add(MergeScreenOrder::Balloon, AddBalloon);
    feature.OnPlayerChanged([] {
        if (auto* balloon = MergeMainBalloon::Instance()) balloon->Reset();
    });
    AddPackProduct(feature, LuckyBalloonModel::Instance(),
                   {.contents = {AdConfigExtendConfigManager::path, "Content", "Count"}});
    feature.Window<UIPopupLuckyBalloonController>(UINameConst::UIPopupLuckyBalloon, {.offer = {{{11007, 2}}}});
    AddBalloonOptions(feature);
}

}
