// Joins Up the Mill to the game.
#include "events/kit/EventTrial.h"
#include "events/kit/model/EventSheets.h"
#include "events/minigames/tower_climb/ClimbTowerModel.h"
#include "events/minigames/tower_climb/ClimbTowerPopups.h"
#include "events/minigames/tower_climb/UIClimbTowerMainController.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "platform/data/JsonValue.h"
#include "store/model/DailyShopModel.h"
#include "store/model/ProductKind.h"
#include "store/model/PurchaseTrial.h"
#include "store/window/ShopHooks.h"
#include "ui/windows/PlayersWindow.h"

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
    Tower().InvokeUpdate();  // or the day would begin behind it
    tower.freeTimes = 0;
    tower.payTimes = 1;
    tower.isPayLevel = false;
    Tower().RestClimbTower();
    tower.state = ClimbTowerModel::Finish;
    return {.shopId = Tower().GetShopId()};
}

// --- What the windows show as samples

void BeginClimb() {
    ClimbTowerModel::ClimbTower().isPayLevel = false;
    Tower().RestClimbTower();
}

void FillBasket() {
    BeginClimb();
    for (const ResData& found : ResList{{UserData::Energy, 240}, {UserData::Coin, 1'250}, {UserData::Diamond, 60}}) {
        auto banked = std::make_shared<StorageResData>();
        banked->id = found.id;
        banked->count = found.count;
        ClimbTowerModel::ClimbTower().rewards.Add(banked);
    }
}

// The Admiral has been found high up, where it costs gems to go on.
ClimbTowerArgs FailByLamplight() {
    constexpr int highUp = 11;
    FillBasket();
    StorageClimbTower& tower = ClimbTowerModel::ClimbTower();
    tower.isPayLevel = true;
    tower.levelId = highUp;
    tower.stage = (highUp - 1) / ClimbTowerModel::LevelsOfStage;
    tower.state = ClimbTowerModel::Fail;
    return {.isPay = true};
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
    feature.Window<UIClimbTowerMainController>(UINameConst::UIClimbTowerMain, [] {
        BeginClimb();
        return ClimbTowerArgs{};
    });
    feature.Window<UIClimbTowerMainController>(UINameConst::UIClimbTowerMainPay, FailByLamplight);
    feature.Window<UIPopupClimbTowerPayController>(UINameConst::UIPopupClimbTowerPay, [] {
        OfferClimb();
        return NoArgs{};
    });
    for (std::string_view question : {UINameConst::UIPopupClimbTowerQuit, UINameConst::UIPopupClimbTowerCollect})
        feature.Window<UIPopupClimbTowerQuitController>(question, [] {
            FillBasket();
            return ClimbTowerQuestionArgs{};
        });
    using namespace UINameConst;
    for (std::string_view path :
         {UIClimbTowerMain, UIClimbTowerMainPay, UIPopupClimbTowerPay, UIPopupClimbTowerQuit, UIPopupClimbTowerCollect})
        feature.Add(PlayersWindow{std::string(path)});

    feature.OnLoad(LoadStep::ClimbTowerTables, [] { LoadSheets<Config::ClimbTowerConfigManager>({}); });
    feature.Add(ShopTile{ShopTile::ClimbTower, ClimbTowerShopItem::AddTo});
    feature.Add(FreeShopOffer{[] { return Tower().IsCanEnter() && !Tower().IsCanPay(); }});
    feature.Add(ProductKind{.type = eProductType::ClimbTower,
                            .grant = DeliverClimb,
                            .canGrant = [](const Config::TableShop&) { return !Tower().IsUnderWay(); }});
    feature.Add(PurchaseTrial{.type = eProductType::ClimbTower, .offer = OfferClimb, .extras = [] {
                                  return ClimbTowerModel::ClimbTower().isPayLevel ? 1 : 0;
                              }});
    AddTowerOptions(feature);
}

}
