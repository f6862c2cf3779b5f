// Joins Up the Mill to the game.
#include "events/kit/EventTrial.h"
#include "events/kit/model/EventSheets.h"
#include "events/minigames/tower_climb/ClimbTowerModel.h"
#include "events/minigames/tower_climb/ClimbTowerPopups.h"
#include "events/minigames/tower_climb/UIClimbTowerMainController.h"
#include "framework/Feature.h"
#include "platform/data/JsonValue.h"
#include "store/model/DailyShopModel.h"
#include "store/model/ProductKind.h"
#include "store/model/PurchaseTrial.h"
#include "store/window/ShopHooks.h"
#include "ui/windows/PlayersWindow.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

void DeliverClimb(const Config::TableShop&) {
    Tower().PurchaseSuccess();
    UIManager::Close<UIPopupClimbTowerPayController>();
    UIClimbTowerMainController::OpenClimb();
}

// The free climb of the day is over, and the other one is still to be bought.
TrialSale OfferClimb() {
    StorageClimbTower& tower = ClimbTowerModel::ClimbTower();
    tower.freeTimes = 0;
    tower.payTimes = 1;
    tower.isPayLevel = false;
    Tower().RestClimbTower();
    tower.state = ClimbTowerModel::Finish;
    return {.shopId = Tower().GetShopId()};
}

void AddTowerOptions(Feature& feature) {
    constexpr const char* category = "一站到底";
    auto& tower = ClimbTowerModel::ClimbTower;
    feature.Option({"RestClimbTower", category, "重置跳爬塔"}, [&tower] { StorageBase::Clear(tower()); });
    feature.Option({"ResetClimbTowerGuide", category, "重置跳爬塔引导"}, [] {
        EventTrials::ForgetGuideSteps({9403, 9404});
    });
    feature.Option({"RestRefreshTime", category, "重置刷新时间"}, [&tower] { tower().refreshTime = 0; });
    feature.Option(
        {"ClimbTowerFreeTime", category, "免费次数"}, [&tower](int times) { tower().freeTimes = times; },
        [&tower] { return int{tower().freeTimes}; });
    feature.Option(
        {"ClimbTowerPayTime", category, "付费次数"}, [&tower](int times) { tower().payTimes = times; },
        [&tower] { return int{tower().payTimes}; });
    feature.Option(
        {"ClimbTowerIsPay", category, "是否付费过"}, [&tower](bool hasPaid) { tower().isPay = hasPaid; },
        [&tower] { return bool{tower().isPay}; });
    feature.ScriptKey("mill-level", [] { return Tower().LevelId(ClimbTowerModel::ClimbTower().isPayLevel); });
    feature.ScriptKey("mill-ready", [] {
        const auto* screen = UIManager::Opened<UIClimbTowerMainController>();
        return screen && screen->CanClick();
    });
    feature.ScriptKey("mill-state", [] { return int{ClimbTowerModel::ClimbTower().state}; });
}

}

void AddClimbTower(Feature& feature) {
    feature.Window<UIClimbTowerMainController>(UINameConst::UIClimbTowerMain);
    feature.Window<UIClimbTowerMainController>(UINameConst::UIClimbTowerMainPay, {.isPay = true});
    feature.Window<UIPopupClimbTowerPayController>(UINameConst::UIPopupClimbTowerPay);
    feature.Window<UIPopupClimbTowerQuitController>(UINameConst::UIPopupClimbTowerQuit);
    feature.Window<UIPopupClimbTowerQuitController>(UINameConst::UIPopupClimbTowerCollect);
    using namespace UINameConst;
    for (std::string_view path :
         {UIClimbTowerMain, UIClimbTowerMainPay, UIPopupClimbTowerPay, UIPopupClimbTowerQuit, UIPopupClimbTowerCollect})
        feature.Add(PlayersWindow{std::string(path)});

    feature.OnLoad(LoadStep::ClimbTowerTables, [] { LoadSheets<Config::ClimbTowerConfigManager>({}); });
    feature.Add(ShopTile{ShopTile::ClimbTower, ClimbTowerShopItem::AddTo});
    feature.Add(FreeShopOffer{[] { return Tower().IsCanEnter(); }});
    feature.Add(ProductKind{.type = eProductType::ClimbTower,
                            .grant = DeliverClimb,
                            .canGrant = [](const Config::TableShop&) { return !Tower().IsUnderWay(); }});
    feature.Add(PurchaseTrial{.type = eProductType::ClimbTower, .offer = OfferClimb, .extras = [] {
                                  return ClimbTowerModel::ClimbTower().isPayLevel ? 1 : 0;
                              }});
    AddTowerOptions(feature);
}

}
