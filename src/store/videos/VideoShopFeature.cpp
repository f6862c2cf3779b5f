#include "framework/Feature.h"
#include "game/economy/ExperenceModel.h"
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/OrderStripWidgets.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "liveops/slots/HomeSlots.h"
#include "platform/data/JsonValue.h"
#include "store/videos/DailyRVModel.h"
#include "store/videos/UIDailyRVController.h"
#include "store/videos/UIPopupDailyBounsController.h"
#include "store/videos/UIPopupDailyController.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

class VideoShopInStrip : public DailyVideoShop {
    // The strip asks every second. Whoever stays on the board after midnight does not meet the icon at home.
    bool IsRVShopOpen() const override {
        DailyRVModel::Instance().UpdateRVShopState();
        return DailyRVModel::Instance().IsRVShopOpen();
    }
    void Open() override { UIDailyRVController::Open(); }
};

class VideoShopAtHome : public DailyRvEntrance {
    void UpdateRVShopState() override { DailyRVModel::Instance().UpdateRVShopState(); }
    bool IsRVShopOpen() const override { return DailyRVModel::Instance().IsRVShopOpen(); }
    bool IsNextFree() const override {
        const DailyRVModel::Item* next = DailyRVModel::Instance().CurrentTicket().item;
        return next && (next->ConsumeType == DailyRVModel::Free || next->ConsumeType == DailyRVModel::Video);
    }
};

}

void AddVideoShop(Feature& feature) {
    feature.Window<UIDailyRVController>(UINameConst::UIDailyRV);
    feature.Window<UIPopupDailyBounsController>(UINameConst::UIPopupDailyBouns);
    feature.Window<UIPopupDailyController>(UINameConst::UIPopupDaily);
    feature.Provide<VideoShopInStrip>();
    feature.Provide<VideoShopAtHome>();
    feature.Add(AutoPopUp{.name = "UIDailyRVController.CanShowUI",
                          .popAction = [] { return UIDailyRVController::CanShowUI(); },
                          .needsNoEvent = true});
    AddPackProduct(feature, DailyRVModel::Instance(),
                   {.contents = {AdConfigExtendConfigManager::path, "RewardID", "Amount"}});
    feature.OnInit([] {
        ExperenceModel::Instance().levelRaised.Add(LevelRaisedOrder::AdShop,
                                                   [](int) { DailyRVModel::Instance().LevelPassed4RVShop(); });
        OrderHooks::Instance().finished.Add(OrderFinished::DailyVideoShop,
                                            [](const ServedOrder&) { DailyRVModel::Instance().LevelPassed4RVShop(); });
    });

    feature.Option({.name = "video-shop-renew", .label = "Start a new list in the video shop"},
                   [] { DailyRVModel::Instance().RefreshRVShopList(); });
    feature.ScriptKey("video-shop", [] { return DailyRVModel::Instance().CurRvShopElementIdx(); });
}

}
