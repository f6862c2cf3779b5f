#include "events/racing/coin/UICoinRaceRacingMainController.h"

#include <optional>
#include <string>
#include <utility>

#include "events/kit/ranks/RankButton.h"
#include "events/kit/views/DropPanel.h"
#include "events/racing/coin/CoinRaceRacingConfigManager.h"
#include "events/racing/coin/CoinRaceRacingModel.h"
#include "events/racing/coin/CoinRaceRacingPlayerItem.h"
#include "events/racing/rounds/RaceResult.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

constexpr int prizes = 3;

void ShowDashPrize(int rank, const Node& button) {
    if (const CoinRaceRacingModel::Row* race = CoinRaceRacingModel::Instance().CurRacing())
        RewardTipController::ShowAbove(button, race->PrizeOf(rank));
}

}

void UICoinRaceRacingMainController::PrivateAwake() {
    Node& help = Child("Root/HelpButton/Help");
    help.Require<DropPanel>()->Bind({.area = &help.Child("Image")});
    BindClick("Root/HelpButton", [&help] { help.SetActive(true); });
    for (int rank = 0; rank < prizes; ++rank) {
        std::string button = Format("Root/Rank{0}/TipsBtn", rank + 1);
        BindClick(button, [rank](Node& node) { ShowDashPrize(rank, node); });
        RewardTipController::RegisterTips(Child(button));
    }
    CoinRaceRacingModel::Instance().Events().scoreUpdate.Listen(
        Callback<>{this, &UICoinRaceRacingMainController::ScoreUpdate});
    GuideSubSystem::Instance().RegisterTarget(CoinRaceRacingSelf, &Child("Root/MiddleGruop/0"));
    GuideSubSystem::Instance().RegisterTarget(CoinRaceRacingEnd, &Child("Root/Rank1"));
}

void UICoinRaceRacingMainController::OnOpen() {
    CoinRaceRacingModel& dash = CoinRaceRacingModel::Instance();
    if (!dash.CurRacing() || !playerItems.empty()) return;
    Child<Text>("Root/RoundsTextCount").SetText(Utils::FormatNumber(dash.Storage().runRounds.Get()));
    Child("Root/ButtonRank").Require<RankButton>()->Init(dash.LeaderBoard().Current());
    InitPlayer();
    ShowGoal();
    RefreshBoxShow();
    TellResult();
    if (!IsBusy()) GuideSubSystem::Instance().Trigger(CoinRaceRacingSelf);
}

void UICoinRaceRacingMainController::InitPlayer() {
    std::vector<Node*> rows;
    std::vector<float> places;
    for (int seat = 0; seat <= RaceRules{}.robots; ++seat) {
        rows.push_back(&Child(Format("Root/MiddleGruop/{0}", seat)));
        places.push_back(rows.back()->AnchoredPosition().y);
    }
    for (const Racer& racer : CoinRaceRacingModel::Instance().Storage().playerList) {
        auto seat = static_cast<size_t>(racer->seat.Get());
        if (seat < rows.size())
            playerItems.emplace_back(rows[seat]->Require<CoinRaceRacingPlayerItem>())->Init(racer, places);
    }
}

void UICoinRaceRacingMainController::ShowGoal() {
    const CoinRaceRacingModel::Row* race = CoinRaceRacingModel::Instance().CurRacing();
    if (!race) return;
    Child<Text>("Root/Integral/Text").SetText(Utils::FormatNumber(race->Collect));
    for (int rank = 0; rank < prizes; ++rank)
        Child(Format("Root/Rank{0}", rank + 1)).SetActive(rank < race->RewardRank);
}

// Those who are home have taken their chests.
void UICoinRaceRacingMainController::RefreshBoxShow() {
    const auto& racers = CoinRaceRacingModel::Instance().Storage().playerList;
    for (int rank = 0; rank < prizes && static_cast<size_t>(rank) < racers.Count(); ++rank) {
        bool isTaken = racers[static_cast<size_t>(rank)]->isDone;
        Node& chest = Child(Format("Root/Rank{0}/{0}", rank + 1));
        chest.Child("Icon").SetActive(!isTaken);
        chest.Child("Iconed").SetActive(isTaken);
    }
}

void UICoinRaceRacingMainController::ScoreUpdate() {
    constexpr double rowsArrive = 1;
    // A closed window still hears events until the frame ends, but nobody would see the result there.
    if (IsBusy() || IsClosing() || !IsWindowOpened()) return;
    for (const Ref<CoinRaceRacingPlayerItem>& row : playerItems)
        if (row) row->DoRefreshAnim();
    After(this, rowsArrive, [this] { RefreshBoxShow(); });
    TellResult();
}

void UICoinRaceRacingMainController::TellResult() {
    if (auto result = CoinRaceRacingModel::Instance().TakeResult()) StartShared(DoEndAnim(this, std::move(*result)));
}

void UICoinRaceRacingMainController::OnCloseWindow(bool /*destroy*/) {
    for (int rank = 0; const Racer& racer : CoinRaceRacingModel::Instance().Storage().playerList) {
        racer->lastShowScore = racer->curScore;
        racer->lastShowRank = rank++;
    }
}

Routine UICoinRaceRacingMainController::DoEndAnim(Ref<UICoinRaceRacingMainController> window, RaceResult result) {
    constexpr double rowsArrive = 1.8, beforeBox = 0.5;
    WindowTurn turn;
    const Busy busy = window->StayOpen();
    std::optional<PrizeBoxArgs> prize;
    if (result.isWon) prize = result.Box();
    co_await Seconds(result.isWon ? rowsArrive + beforeBox : rowsArrive);
    if (!window) co_return;
    RaceWindows windows{.start = UINameConst::UICoinRaceRacingStart,
                        .main = UINameConst::UICoinRaceRacingMain,
                        .fail = UINameConst::UICoinRaceRacingFail,
                        .openBox = UINameConst::UICoinRaceRacingOpenBox};
    CoinRaceRacingModel* dash = &CoinRaceRacingModel::Instance();
    Callback<> openNext{dash, &CoinRaceRacingModel::TryOpenMain};
    co_await TellRaceResult(windows, std::move(prize), dash->Events().award, std::move(openNext), dash->ShowEntrance());
}

}
