// Joins The Tombola to the game.
#include "events/errands/tombola/CoinSpinModel.h"
#include "events/errands/tombola/UICoinSpinMainController.h"
#include "events/kit/EventSetup.h"
#include "events/kit/views/EventNotice.h"
#include "events/kit/views/PrizeBox.h"
#include "game/economy/UserData.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

CoinSpinModel& Tombola() {
    return CoinSpinModel::Instance();
}

// Earns the coins for a spin, and spins.
ResList WinField() {
    if (!Tombola().IsPlaying()) return {};
    while (Tombola().GetCoinSpinNum() < 1)
        UserData::Instance().coinsEarned.RaiseRange(UserData::CounterOrder::CoinSpin, UserData::CounterOrder::CoinSpin,
                                                    UserData::Coin, Tombola().ToNextSpin().need);
    const CoinSpinModel::Stage* stage = Tombola().GetCoinSpinStage(Tombola().CurrentWheel());
    std::optional<CoinSpinModel::Spin> spin = Tombola().UseCoinSpin();
    if (!spin) return {};
    ResList won = spin->box;
    for (const CoinSpinModel::WonField& field : spin->fields)
        for (const ResData& prize : CoinSpinModel::PrizeOf(*stage, field.field)) won.push_back(prize);
    return won;
}

void AddTombolaOptions(Feature& feature) {
    constexpr const char* category = "金币抽奖";
    constexpr int lastSeconds = 10;
    feature.Option({"ResetCoinSpin", category, "重置金币抽奖"}, [] { Tombola().RestartRun(); });
    feature.Option({"ResetCoinSpinGuide", category, "重置金币抽奖引导"}, [] {
        EventTrials::ForgetGuideSteps({3800, 3801, 3802, 3803});
        Tombola().Storage().coinSpinNum += 1;
    });
    feature.Option({"SetCoinSpinTime", category, "设置倒计时10s"}, [] { Tombola().SetTempEndTime(lastSeconds); });
    feature.Option({"SetCoinSpinPreTime", category, "修改预热时间为开始时间"}, [] { Tombola().SetPreviewLeft(0); });
    feature.Option(
        {"CoinSpinItemId", category, "添加抽奖券"}, [](int spins) { Tombola().Storage().coinSpinNum = spins; },
        [] { return Tombola().GetCoinSpinNum(); });
    feature.Option(
        {"CoinSpinGroupId", category, "分组"}, [](int group) { Tombola().Storage().groupId = group; },
        [] { return Tombola().Storage().groupId.Get(); });
    feature.Option({"DebugSetCoinSpinGroup", category, "重新设置分组"},
                   [] { Tombola().Storage().groupId = Tombola().PlayerGroup(); });
}

}

void AddTombola(Feature& feature) {
    EventSetup event(feature, Tombola(), {.join = [] {}, .earn = WinField});
    event.Window<UICoinSpinMainController>(UINameConst::UICoinSpinMain);
    event.Window<PrizeBox>(UINameConst::UICoinSpinOpenBox,
                           {.rewards = {{UserData::Energy, 13}, {UserData::Diamond, 2}}, .look = 2});
    event.Window<EventNotice>(UINameConst::UIPopupCoinSpinStart);
    event.Window<EventNotice>(UINameConst::UICoinSpintHelp);
    event.Window<EventNotice>(CoinSpinModel::GoodbyeWindow);
    event.PopUp("CoinSpinModel.CanShowGuide", [] { return Tombola().CanShowGuide(); });
    event.PopUp("CoinSpinModel.CanShowPopupEachDay", [] { return Tombola().CanShowPopupEachDay(); });
    event.EndPopUp("CoinSpinModel.SayGoodbye", {&Tombola(), &CoinSpinModel::SayGoodbye});
    event.Entry({.key = "Dc_GameCoinSpin",
                 .view = "Prefabs/Activity/CoinSpin/DynamicGame_CoinSpin",
                 .open = [] { Tombola().TryOpenMain(); },
                 .isShown = {&Tombola(), &CoinSpinModel::IsPlaying},
                 .redDot = {&Tombola(), &CoinSpinModel::GetCoinSpinNum},
                 .progress = {&Tombola(), &CoinSpinModel::ToNextSpin},
                 .introduction = CoinSpinEntrance});
    event.Entry({.key = "Dc_HomeCoinSpin",
                 .view = "Prefabs/Activity/CoinSpin/DynamicHome_CoinSpin",
                 .open = [] { Tombola().TryOpenMain(); },
                 .isShown = [] { return !Tombola().IsEnd(); },
                 .redDot = [] { return Tombola().IsPlaying() ? Tombola().GetCoinSpinNum() : 0; },
                 .introduction = CoinSpinEntrance});
    UserData::Instance().coinsEarned.Add(UserData::CounterOrder::CoinSpin,
                                         {&Tombola(), [](int /*id*/, int count) { Tombola().AddCoin(count); }});

    // "spins" that the player has, the "wheel", or the fields that are "left" on it.
    feature.ScriptKey("tombola", [](const std::string& what) {
        if (what == "spins") return Tombola().GetCoinSpinNum();
        if (what == "wheel") return Tombola().CurrentWheel();
        return static_cast<int>(Tombola().FieldsLeft(Tombola().CurrentWheel()).size());
    });
    AddTombolaOptions(feature);
}

}
