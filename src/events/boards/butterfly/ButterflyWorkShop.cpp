// Joins Butterfly House to the game.
#include <memory>

#include "config/merge/GameConfigManager.h"
#include "events/boards/butterfly/ButterflyWorkShopModel.h"
#include "events/boards/butterfly/ButterflyWorkShopPopups.h"
#include "events/boards/butterfly/UIButterflyWorkShopMainController.h"
#include "events/kit/EventSetup.h"
#include "events/kit/packs/PackWindow.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardKind.h"
#include "platform/data/JsonValue.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/LessonBoard.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

ButterflyWorkShopModel& Butterflies() {
    return ButterflyWorkShopModel::Instance();
}

class ButterflyBoardRules : public EventBoard {
    void OnUseItem(int cell, int itemId) override { Butterflies().OnUseItem(cell, itemId); }
};

ResList ReleaseButterfly() {
    std::optional<ButterflyRelease> release = Butterflies().OnUseItem(0, ButterflyWorkShopModel::TopItem);
    return release ? ResList{ButterflyWorkShopModel::RewardOfSlot(release->slot)} : ResList();
}

ResList WaitingInBasket() {
    ResList items;
    for (int id : Butterflies().UnSetItems()) items.push_back({id, 1});
    items.push_back({Butterflies().TopItem, UserData::Instance().GetRes(Butterflies().TopItem)});
    return items;
}

void AddButterflyOptions(Feature& feature) {
    constexpr const char* category = "胡蝶工坊";
    feature.Option({"ResetButterflyWorkShop", category, "重置胡蝶工坊"}, DebugPanel::HideThen([] {
                       Butterflies().DebugClear();
                       EventTrials::ForgetGuideSteps({4102, 4103, 4104, 4105, 4106});
                   }));
    auto level = AddNumberOption(feature, {"ButterflyItemLevel", category, "设置棋子等级"}, 1);
    feature.Option({"GetButterflyItem", category, "获取该等级的活动棋子"}, [level] {
        if (const TableMergeItem* item = ButterflyWorkShopModel::GetMergeItemConfig(*level))
            Butterflies().UnSetItems().Add(item->id);
    });
    // Nothing starts this lesson in play.
    feature.Option({.name = "butterfly-play-lesson", .label = "Point at the garden's play button"},
                   [] { GuideSubSystem::Instance().Trigger(ButterFlyWorkShopEnterGame); });
    feature.ScriptKey("butterfly-round", [] { return Butterflies().Storage().level + 1; });
    feature.ScriptKey("butterfly-waiting", [] { return static_cast<int>(Butterflies().UnSetItems().Count()); });
    feature.ScriptKey("butterfly-flowers",
                      [] { return static_cast<int>(Butterflies().Storage().claimedItem.Count()); });
}

}

void AddButterflyWorkShop(Feature& feature) {
    using Model = ButterflyWorkShopModel;
    EventSetup event(feature, Butterflies(),
                     {.join = [] { Butterflies().Storage().isStart = true; }, .earn = ReleaseButterfly});
    event.Window<UIButterflyWorkShopMainController>(UINameConst::UIButterflyWorkShopMain);
    event.Window<PackWindow>(UINameConst::UIPopupButterflyWorkShop);
    event.Window<UIPopupButterflyWorkShopStartController>(UINameConst::UIPopupButterflyWorkShopStart);
    event.Window<EventNotice>(UINameConst::UIPopupButterflyWorkShopEnd);
    event.Window<EventNotice>(UINameConst::UIButterflyWorkShopHelp);
    event.Window<EventNotice>(UINameConst::UIPopupButterflyWorkTip);
    using RewardWindow = UIPopupButterflyWorkShopRewardController;
    event.Window<RewardWindow>(RewardWindow::Path, {.itemId = Model::TopItem, .closed = {}});
    event.PopUp("ButterflyWorkShopModel.CanShowUI", [] { return Butterflies().CanShowUI(); });
    event.EndPopUp("ButterflyWorkShopModel.SayGoodbye", {&Butterflies(), &Model::SayGoodbye});

    auto waiting = [] { return Butterflies().UnSetItemsCount(); };
    event.Entry({.key = "Dc_HomeButterflyWorkShop",
                 .view = "Prefabs/Activity/ButterflyWorkShop/DynamicHome_ButterflyWorkShop",
                 .open = Model::OpenMainPopup,
                 .redDot = waiting,
                 .introduction = ButterFlyWorkShopStart});
    event.Entry({.key = "Dc_GameButterflyWorkShop",
                 .view = "Prefabs/Activity/ButterflyWorkShop/DynamicGame_ButterflyWorkShop",
                 .open = Model::OpenMainPopup,
                 .isShown = [] { return Butterflies().IsStart(); },
                 .redDot = waiting,
                 .introduction = ButterFlyWorkShopStart});

    feature.Add(
        BoardKind{Model::BoardId, "ButterflyWorkShop", Model::BOARD_WIDTH, Model::BOARD_HEIGHT, "初始化蝴蝶棋盘"});
    feature.Add(EventBoardRow{Model::BoardId, std::make_shared<ButterflyBoardRules>()});
    feature.Add(LessonBoard{.window = UINameConst::UIButterflyWorkShopMain, .guideType = 11});
    BoardHooks::Instance().energyTapped.Add(EnergyTapOrder::ButterflyWorkshop,
                                            {&Butterflies(), &Model::TryProductActivityItem});
    AddPacks(feature, Butterflies(),
             {.contents = {Config::ButterflyWorkShopConfigManager::path, "RewardId", "RewardCount"},
              .waiting = WaitingInBasket,
              .isOnlyForBoards = Butterflies().IsOnlyForBoards});
    AddButterflyOptions(feature);
}

}
