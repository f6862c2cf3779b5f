#include "events/racing/regatta/CityExpressPopups.h"

#include <utility>

#include "events/kit/guides/WindowLessons.h"
#include "events/racing/regatta/CityExpressConfigManager.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "events/racing/rounds/RaceResult.h"
#include "events/racing/rounds/views/SpeedRaceOpenBox.h"
#include "framework/SceneFsm.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "platform/time/Routine.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeText.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UntilWindowClosed.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

// Shows a prize that has been paid, and offers the next race. It belongs to no window.
Routine TellPrize(PrizeBoxArgs box) {
    WindowTurn turn;
    co_await UntilWindowClosed(UINameConst::UICityExpressReward);
    if (!box.rewards.empty()) UIManager::Open<UICityExpressOpenBoxController>(std::move(box));
    co_await UntilWindowClosed(UINameConst::UICityExpressOpenBox);
    CityExpressModel& race = CityExpressModel::Instance();
    const bool hasIcon = SceneFsm::IsAtHome() && !race.IsAllDone();  // the board has one only while boats sail
    OfferNextRace({&race, &CityExpressModel::TryOpenMain}, hasIcon);
}

}

// --- The start

void UIPopupCityExpressStartController::OnOpen() {
    constexpr double beforeLesson = 0.5;
    CityExpressModel& race = CityExpressModel::Instance();
    race.StartRound();
    Child<Text>("Root/Round/TextTitle").SetText(Localized("regatta_round", race.GetRoundString()));
    if (const StorageCityExpressRound* round = race.CurRound())
        Child<RewardRow>("Root/Rewards")
            .Show(Config::CityExpressConfigManager::Instance().GetRewardsByRank(round->roundConfigId, 1));
    Node* button = &Child("Root/Button");
    GuideSubSystem::Instance().RegisterTarget(CityExpressStartUIBtn, button, {.topLayers = {button}});
    TeachAfter(*this, beforeLesson, [] {
        GuideSubSystem& guide = GuideSubSystem::Instance();
        if (!guide.IsShowingGuide()) guide.Trigger(CityExpressStartUIDes);
    });
}

void UIPopupCityExpressStartController::OnButton() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CITYEXPRESS_ENTER);
    AnimCloseWindow([] { CityExpressModel::Instance().TryOpenMain(); });
}

// --- The prize

void UICityExpressRewardController::PrivateAwake() {
    BindClick("Root/ButtonClose", [this] { Collect(); });
}

void UICityExpressRewardController::OnOpen() {
    const CityExpressModel& race = CityExpressModel::Instance();
    const bool hasPrize = !args.paid.empty() || !race.IsPrizeWaiting() || !race.CurRound()->unCollectRewards.IsEmpty();
    AudioManager::PlaySound(SoundId::GrandPrize);
    ShowBox(Child("Root/Box"), hasPrize ? args.rank : 0);
    Child("Root/ButtonClose/Text").Require<LocalizeText>()->SetTerm(hasPrize ? "UI_button_claim" : "UI_button_ok");
    ShowSpeedRacePlace(*this, args.rank);
}

bool UICityExpressRewardController::OnBack() {
    Collect();
    return true;
}

void UICityExpressRewardController::Collect() {
    if (!args.paid.empty())
        StartShared(TellPrize({.rewards = args.paid, .look = args.rank}));
    else if (auto prize = CityExpressModel::Instance().CollectRound())
        StartShared(TellPrize(PrizeBoxArgs::Paid(prize->rewards, prize->rank)));
    if (UIWindow* main = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UICityExpressMain))
        main->AnimCloseWindow();
    AnimCloseWindow();
}

void UICityExpressOpenBoxController::OnOpen() {
    PrizeBox::OnOpen();
    const std::vector<int> ranks = CityExpressModel::Instance().FinishedRanks();
    ShowSpeedRacePlace(*this, ranks.empty() ? args.look : ranks.back());
}

// --- The end

void UIPopupCityExpressEndController::PrivateAwake() {
    BindClick("Root/Button", [this] { AnimCloseWindow(); });
}

void UIPopupCityExpressEndController::OnOpen() {
    constexpr int lastRosette = 3;
    std::vector<int> rosettes = args.ranks;
    std::erase_if(rosettes, [](int rank) { return rank > lastRosette; });
    ShowRosettes(*this, rosettes);
}

void UIPopupCityExpressEndController::OnCloseWindow(bool /*destroy*/) {
    CityExpressModel::Instance().CompletedStorageActivity(args.week);
}

}
