// Joins June's Attic to the game.
#include <memory>

#include "config/merge/GameConfigManager.h"
#include "events/kit/EventSetup.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/views/EventNotice.h"
#include "events/minigames/newbie_room/NewbieRoomEntries.h"
#include "events/minigames/newbie_room/NewbieRoomModel.h"
#include "events/minigames/newbie_room/NewbieRoomWindows.h"
#include "events/minigames/newbie_room/UINewbieRoomMainController.h"
#include "events/minigames/newbie_room/UIPopupNewbieRoomMergeBoardController.h"
#include "framework/NumberOption.h"
#include "game/economy/ResourceOwner.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardKind.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/data/JsonValue.h"
#include "tutorial/LessonBoard.h"

namespace Game {

namespace {

class AtticBoardRules : public EventBoard {
    void OnUseItem(int cell, int itemId) override {
        if (itemId != UIPopupNewbieRoomMergeBoardController::Saw) return;
        Attic().AddKnifeCount(1);
        if (auto* window = UIManager::Opened<UIPopupNewbieRoomMergeBoardController>()) window->OnUseItem(cell);
    }
};

// Furnishes on to the next box.
ResList OpenNextBox() {
    while (!Attic().IsFinishAllNode()) {
        if (Attic().GetKnifeCount() < 1) Attic().AddKnifeCount(1);
        Attic().OpenBox();
        if (std::optional<PaidBox> paid = Attic().BuyNode(*Attic().GetCurrentNewbieRoomNode()))
            return ResData::FromLists(paid->box->RewardId, paid->box->RewardCount);
    }
    return {};
}

void AddAtticOptions(Feature& feature) {
    constexpr const char* category = "新手房间";
    feature.Option({"NewbieRoomClear", category, "重置"}, [] {
        Attic().RestartRun();
        EventTrials::ForgetGuideSteps({2001, 2002, 2003, 2004, 2007});
    });
    auto level = AddNumberOption(feature, {"NewbieRoomItemLevel", category, "设置棋子等级"}, 1);
    feature.Option({"GetNewbieRoomItem", category, "获取该等级的活动棋子"}, [level] {
        if (const Config::TableMergeItem* item = NewbieRoomModel::GetMergeItemConfig(*level))
            Attic().UnSetItems().Add(item->id);
    });
    feature.Option({"AddKnife", category, "加一把刀"}, [] { Attic().AddKnifeCount(1); });
    feature.ScriptKey("saws", [] { return Attic().GetKnifeCount(); });
    feature.ScriptKey("attic-pieces", [] { return static_cast<int>(Attic().Storage().nodesData.Count()); });
    feature.ScriptKey("attic-energy", [] { return Attic().GetExp(); });
}

}

void AddNewbieRoom(Feature& feature) {
    EventSetup event(feature, Attic(), {.join = [] { Attic().RecordShowStart(); }, .earn = OpenNextBox});
    event.Window<UIPopupNewbieRoomStartController>(UINameConst::UIPopupNewbieRoomStart);
    event.Window<UINewbieRoomMainController>(UINameConst::UINewbieRoomMain);
    event.Window<UIPopupNewbieRoomEndController>(UINameConst::UIPopupNewbieRoomEnd);
    event.Window<EventNotice>(UINameConst::UINewbieRoomHelp);
    event.Window<UIPopupNewbieRoomMergeBoardController>(UINameConst::UIPopupNewbieRoomMergeBoard);
    event.PopUp("UIPopupNewbieRoomStartController.CanShowUI", [] { return Attic().CanShowUI(); });
    event.PopUp("NewbieRoomModel.SayGoodbye",
                [] { return Attic().IsGoodbyeDue() && UIManager::Open<UINewbieRoomMainController>(); });

    auto saws = [] { return Attic().IsOpened() && !Attic().IsFinishAllNode() ? Attic().GetKnifeCount() : 0; };
    event.Entry<Home_NewbieRoom>({.key = "Dc_HomeNewbieRoom",
                                  .view = "Prefabs/NewbieRoom/DynamicHome_NewbieRoom",
                                  .open = Home_NewbieRoom::Open,
                                  .redDot = saws,
                                  .timeText = [] { return Attic().GetLeftTimeString(); },
                                  .tokens = {UserData::NewbieRoomExp, UserData::NewbieRoomKnife}});
    event.Entry<Game_NewbieRoom>({.key = "Dc_GameNewbieRoom",
                                  .view = "Prefabs/NewbieRoom/DynamicGame_NewbieRoom",
                                  .open = Game_NewbieRoom::Open,
                                  .isShown = [] { return Attic().IsEarningSaws(); },
                                  .redDot = saws,
                                  .tokens = {UserData::NewbieRoomExp, UserData::NewbieRoomKnife},
                                  .progress = [] { return Attic().ToNextSaw(); }});
    feature.Add(EventGuide{
        .event = GuidedEvent::NewbieRoom,
        .isRunning = [] { return Attic().IsOpened() && Attic().IsShowStart(); },
        .entry = [] { return ActivityDynamicEntryManager::Instance().GetDynamicEntry("Dc_GameNewbieRoom"); }});

    feature.OnLoad(LoadStep::NewbieRoomTables, [] { Attic().RequireSheets(); });
    feature.OnLoad(LoadStep::NewbieRoom, {&Attic(), &NewbieRoomModel::InitFirstRoom});
    feature.OnPlayerChanged({&Attic(), &NewbieRoomModel::InitFirstRoom});
    feature.Add(ResourceOwner{.ids = {UserData::NewbieRoomExp},
                              .get = [] { return Attic().GetExp(); },
                              .add = [](int, int count, const ItemChangeReasonArgs&) { Attic().AddExp(count); }});
    feature.Add(ResourceOwner{.ids = {UserData::NewbieRoomKnife},
                              .get = [] { return Attic().GetKnifeCount(); },
                              .add = [](int, int count, const ItemChangeReasonArgs&) { Attic().AddKnifeCount(count); },
                              .grants = ResourceOwner::Grants::HubTellsBefore});
    BoardHooks::Instance().energyTapped.Add(EnergyTapOrder::NewbieRoom, {&Attic(), &NewbieRoomModel::OnProduct});
    feature.Add(BoardKind{MergeBoardEnum::NewbieRoom, "NewbieRoom", NewbieRoomModel::BOARD_WIDTH,
                          NewbieRoomModel::BOARD_HEIGHT, "初始化新手房间棋盘"});
    feature.Add(EventBoardRow{MergeBoardEnum::NewbieRoom, std::make_shared<AtticBoardRules>()});
    feature.Add(
        LessonBoard{.window = UINameConst::UIPopupNewbieRoomMergeBoard, .guideType = -1});  // it teaches nothing
    AddAtticOptions(feature);
}

}
