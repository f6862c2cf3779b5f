// Joins The Sweet Machine to the game.
#include "events/errands/sweet_machine/CandyModel.h"
#include "events/errands/sweet_machine/UICandyOpenBoxController.h"
#include "events/errands/sweet_machine/UIPopupCandyMainController.h"
#include "events/kit/EventSetup.h"
#include "events/kit/views/EventNotice.h"
#include "game/economy/ResourceOwner.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

CandyModel& Machine() {
    return CandyModel::Instance();
}

// Spends energy for hearts, and hearts for turns, until a card is full.
ResList FillCard() {
    while (Machine().IsRunning()) {
        while (!Machine().CanTurn())
            BoardHooks::Instance().energyTapped.RaiseRange(EnergyTapOrder::Candy, EnergyTapOrder::Candy,
                                                           EnergyTap{.energy = 1});
        std::optional<CandyModel::Turn> turn = Machine().LuckyDraw();
        if (turn && !turn->won.empty()) return turn->won;
    }
    return {};
}

void AddMachineOptions(Feature& feature) {
    constexpr const char* category = "扭蛋机";
    constexpr int lastSeconds = 10;
    feature.Option({"ResetCandy", category, "重置扭蛋机"}, [] { Machine().RestartRun(); });
    feature.Option({"ResetCandyGuide", category, "重置扭蛋机引导"}, [] {
        EventTrials::ForgetGuideSteps({3600, 3601, 3602, 3603});
        Machine().AddScore(1);
    });
    feature.Option({"SetCandyTime", category, "设置倒计时10s"}, [] { Machine().SetTempEndTime(lastSeconds); });
    feature.Option(
        {"CandyItemId", category, "添加扭蛋币"},
        [](int hearts) { Machine().Storage().curScore = Machine().Storage().totalScore = hearts; },
        [] { return Machine().GetScore(); });
    feature.Option(
        {"CandyGroupId", category, "随机扭蛋组ID"}, [](int round) { Machine().DebugSetRound(round); },
        [] { return Machine().Storage().randomGroupId.Get(); });
}

}

void AddSweetMachine(Feature& feature) {
    EventSetup event(feature, Machine(), {.join = [] {}, .earn = FillCard});
    event.Window<UIPopupCandyMainController>(UINameConst::UIPopupCandyMain);
    event.Window<UICandyOpenBoxController>(UINameConst::UICandyOpenBox,
                                           {.sweets = {UserData::Candy1, UserData::Candy3, UserData::Candy1}});
    event.Window<EventNotice>(UINameConst::UIPopupCandyHelp);
    event.Window<EventNotice>(UINameConst::UIPopupCandyRounds);
    event.PopUp("CandyModel.CanShowGuide", [] { return Machine().CanShowGuide(); });
    event.PopUp("CandyModel.CanShowPopupEachDay", [] { return Machine().CanShowPopupEachDay(); });
    for (auto [key, view] : {std::pair{"Dc_GameCandy", "Prefabs/Activity/Candy/DynamicGame_Candy"},
                             std::pair{"Dc_HomeCandy", "Prefabs/Activity/Candy/DynamicHome_Candy"}})
        event.Entry({.key = key,
                     .view = view,
                     .open = {&Machine(), &CandyModel::OpenMainPopup},
                     .redDot = {&Machine(), &CandyModel::GetScore},
                     .tokens = {UserData::CandyScore},
                     .progress = {&Machine(), &CandyModel::ToNextHeart},
                     .introduction = CandyEntrance});
    BoardHooks::Instance().energyTapped.Add(EnergyTapOrder::Candy, {&Machine(), &CandyModel::AddEnergy});
    feature.Add(ResourceOwner{
        .ids = {UserData::CandyScore},
        .get = {&Machine(), &CandyModel::GetScore},
        .add = {&Machine(), [](int /*id*/, int count, const ItemChangeReasonArgs&) { Machine().AddScore(count); }}});

    // "hearts", "round", "turns" made, or "sweets" on the cards.
    feature.ScriptKey("machine", [](const std::string& what) {
        const StorageCandy& record = Machine().Storage();
        if (what == "hearts") return record.curScore.Get();
        if (what == "round") return Machine().GetCurrentRound();
        if (what == "turns") return record.drawNum.Get();
        int sweets = 0;
        for (const auto& [sweet, count] : record.candyNums) sweets += count;
        return sweets;
    });
    AddMachineOptions(feature);
}

}
