// Joins Button's Big Dig to the game.
#include "events/hunts/HuntWindows.h"
#include "events/hunts/dig/GardenTreasureModel.h"
#include "events/hunts/dig/UIGardenTreasureMainController.h"
#include "events/kit/EventSetup.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/packs/PackWindow.h"
#include "events/kit/views/EventViewCache.h"
#include "framework/DebugPanel.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "platform/data/JsonValue.h"
#include "platform/scene/Node.h"
#include "ui/popups/Unasked.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

GardenTreasureModel& TheDig() {
    return GardenTreasureModel::Instance();
}

// Points itself out once, when nothing else happens at home.
class Home_GardenTreasure : public EventIcon {
    void OnRefresh() override {
        if (TheDig().CanPlay() && SceneFsm::IsAtHome() && MayOpen(Unasked::News))
            IntroduceEntry(TheDig().GetFace().homeIcon, GardenTreasureStart);
    }
};

// One spade is a dot without a number.
EventEntry HomeIcon() {
    GardenTreasureModel* dig = &TheDig();
    return {.key = dig->GetFace().homeIcon,
            .view = "Prefabs/Activity/GardenTreasure/DynamicHome_GardenTreasure",
            .open = {dig, &Hunt::OpenMainPopup},
            .redDot = {dig, [dig] { return dig->CanPlay() ? UserData::Instance().GetRes(UserData::GardenShovel) : 0; }},
            .countsFrom = 2,
            .tokens = dig->GetFace().tools};
}

EventEntry BoardIcon() {
    EventEntry entry = HomeIcon();
    entry.key = TheDig().GetFace().boardIcon;
    entry.view = "Prefabs/Activity/GardenTreasure/DynamicGame_GardenTreasure";
    entry.isShown = {&TheDig(), &GardenTreasureModel::CanPlay};
    entry.progress = {&TheDig(), &GardenTreasureModel::ToNextShovel};
    return entry;
}

// Digs one cell after another until the lawn is done.
ResList FinishLawn() {
    if (!TheDig().CanPlay()) return {};
    const RewardTrack track = TheDig().Track();
    const ResList rewards = track.Next(TheDig().GetProgress())->rewards;
    for (int cell = 0;; ++cell) {
        if (TheDig().IsOpen(cell)) continue;
        UserData::Instance().AddRes(UserData::GardenShovel, 1, {});
        std::optional<DigResult> result = TheDig().Dig(UserData::GardenShovel, cell);
        if (!result) return {};
        if (result->prizes) return rewards;
    }
}

int Describe(const std::string& what) {
    if (what == "spades") return UserData::Instance().GetRes(UserData::GardenShovel);
    if (what == "firecrackers") return UserData::Instance().GetRes(UserData::GardenBomb);
    if (what == "lawn") return TheDig().Storage().showLevelId;
    if (what == "open") return static_cast<int>(TheDig().Storage().openGrids.Count());
    throw ScriptFailure("ask for spades, firecrackers, lawn or open");
}

void SetTools(int tool, int count) {
    UserData& data = UserData::Instance();
    if (count > 0)
        data.SetRes(tool, count, {});
    else
        data.ConsumeRes(tool, -count, {});
}

void DealOutChosenLawn() {
    TheDig().Storage().boardId = 0;
    TheDig().InitServerDataFinish();
}

void ChooseLawn(bool isRandom, int id) {
    TheDig().RequireSheets();
    const auto* lawn = GardenTreasureConfigManager::Instance().GardenTreasureLevelConfigList.Find(id);
    if (!lawn || lawn->IsRandom != isRandom) throw ScriptFailure("there is no such lawn");
    StorageGardenTreasure& record = TheDig().Storage();
    (isRandom ? record.randomLevelId : record.normalLevelId) = id;
    if (isRandom == TheDig().IsFinished()) DealOutChosenLawn();
}

void SetFinished(bool isFinished) {
    if (isFinished == TheDig().IsFinished()) return;
    TheDig().Storage().isRandomLevel = isFinished;
    DealOutChosenLawn();
}

void AddOptions(Feature& feature, EventSetup& event) {
    constexpr const char* category = "5花园宝藏";
    feature.ScriptKey("dig", Describe);
    feature.Option({"ClearGardenTreasure", category, "重制花园宝藏"}, DebugPanel::HideThen([] {
                       for (int tool : TheDig().GetFace().tools) SetTools(tool, -UserData::Instance().GetRes(tool));
                       TheDig().RestartRun();
                   }));
    event.ResetGuideOption({"ClearGardenTreasureGuide", category, "重制花园宝藏引导"}, {3301, 3302});
    feature.Option({"ClearGardenCurrentLevel", category, "重制当前关卡"}, DebugPanel::HideThen([] {
                       TheDig().Storage().getShapes.Clear();
                       TheDig().Storage().openGrids.Clear();
                   }));
    feature.Option({"SetPreGardenTime", category, "设置预热时间为0s"}, [] { TheDig().SetPreviewLeft(0); });
    feature.Option({"SetPreGardenEndTime", category, "设置活动倒计时时间为10s"}, [] { TheDig().SetTempEndTime(10); });
    for (auto [name, label, tool] :
         {std::tuple{"GardenShovel", "铲子", UserData::GardenShovel}, {"GardenBomb", "炸弹", UserData::GardenBomb}})
        feature.Option(
            {name, category, label}, [tool = tool](int count) { SetTools(tool, count); },
            [tool = tool] { return UserData::Instance().GetRes(tool); });
    feature.Option(
        {"NormalLevelId", category, "普通关卡id"}, [](int id) { ChooseLawn(/*isRandom=*/false, id); },
        [] { return TheDig().Storage().normalLevelId.Get(); });
    feature.Option(
        {"RandomLevelId", category, "随机关卡id"}, [](int id) { ChooseLawn(/*isRandom=*/true, id); },
        [] { return TheDig().Storage().randomLevelId.Get(); });
    feature.Option({"IsRandomLevel", category, "是否进入随机关卡"}, SetFinished, [] { return TheDig().IsFinished(); });
}

}

// The icon of the board for a view that brings it along. A window with it closes for the lawn.
class MergeGardenTreasureEntry : public EventIcon {
    void OnCreate() override {
        EventIcon::OnCreate();
        EventEntry entry = BoardIcon();
        entry.countsFrom = 1;
        entry.open = {
            this, [this] {
                auto* window = GetNode().GetInParents<UIWindow>();
                window ? window->AnimCloseWindow({&TheDig(), &Hunt::OpenMainPopup}) : TheDig().OpenMainPopup();
            }};
        Bind(TheDig(), std::move(entry));
    }
};

void AddBigDig(Feature& feature) {
    GardenTreasureModel* dig = &TheDig();
    const Hunt::Face& face = dig->GetFace();
    EventSetup event(feature, *dig, {.join = {dig, &GardenTreasureModel::Start}, .earn = FinishLawn});
    event.Window<HuntStart>(face.start);
    event.Window<UIGardenTreasureMainController>(face.main);
    event.Window<PackWindow>(face.packs);
    event.Window<HuntOutOfTools>(UINameConst::UIPopupGardenTreasureNoItem);
    event.Window<EventNotice>(UINameConst::UIGardenTreasureHelp);
    event.Window<EventNotice>(GardenTreasureModel::GoodbyeWindow);
    for (const char* dust : {"Activity/GardenTreasure/fx_broken_1", "Activity/GardenTreasure/fx_broken_2"})
        feature.Add(EventViewRow{dust, dig});
    event.PopUp("GardenTreasureModel.CanShowUI", {dig, &GardenTreasureModel::CanShowUI});
    event.EndPopUp("GardenTreasureModel.SayGoodbye", {dig, &GardenTreasureModel::SayGoodbye});

    event.Entry<Home_GardenTreasure>(HomeIcon());
    event.Entry(BoardIcon());
    RegisterComponents<MergeGardenTreasureEntry>();

    BoardHooks::Instance().energyTapped.Add(EnergyTapOrder::GardenTreasure,
                                            {dig, &GardenTreasureModel::TryProductShovel});
    AddPacks(feature, *dig, {.contents = {GardenTreasureConfigManager::path, "RewardId", "RewardCount"}});
    AddOptions(feature, event);
}

}
