#include "events/racing/order/UIOrderRacingMainController.h"

#include <algorithm>
#include <string>
#include <utility>

#include "events/kit/guides/WindowLessons.h"
#include "events/kit/views/EventNotice.h"
#include "events/racing/RaceEvents.h"
#include "events/racing/order/OrderRacingConfigManager.h"
#include "events/racing/order/OrderRacingModel.h"
#include "events/racing/order/OrderRacingPopups.h"
#include "events/racing/rounds/RaceResult.h"
#include "game/economy/UserData.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UntilWindowClosed.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

constexpr float betweenHops = 0.02f;
constexpr int drawnHops = 4;  // The pond shows as many, the last one to the goal.

OrderRacingModel& Model() {
    return OrderRacingModel::Instance();
}

// Makes room for all stones between the first and the last that are drawn. The goal stays where it is.
void Crowd(const std::vector<Node*>& way) {
    constexpr float smaller = 0.75f;
    const size_t stages = way.size() - 1;
    const Node &first = *way.front(), &last = *way[drawnHops - 1];
    const Vec2 begin = first.AnchoredPosition(), end = last.AnchoredPosition();
    const float large = first.LocalScale().x, small = last.LocalScale().x;
    for (size_t i = 0; i < stages; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(stages - 1);
        way[i]->SetAnchoredPosition({i % 2 == 0 ? begin.x : end.x, Lerp(begin.y, end.y, share)});
        way[i]->SetLocalScale(Lerp(large, small, share) * smaller);
    }
    for (Node* stone : way) stone->SetSibling(0);  // The nearer ones lie in front.
}

}

void UIOrderRacingMainController::PrivateAwake() {
    constexpr int allFish = 4;
    // New sheets may have fewer stones than the player has crossed.
    const OrderRacingModel::Row* round = Model().CurRacing();
    LayStones(std::max(round ? round->StageCount() : drawnHops, Model().Storage().curProgressIndex + 1));
    for (int i = 1; i <= allFish; ++i) {
        fish.emplace_back(Child(Format("Root/Content/Fish{0}", i)).Require<OrderRacingFish>());
        fish.back()->Begin(i);
    }
    Node* help = BindClick("Root/HelpButton", [] { UIManager::Instance().OpenWindow(UINameConst::UIOrderRacingHelp); });
    GuideSubSystem::Instance().RegisterTarget(OrderRacingHelp, help, {.topLayers = {help}});
    EventEnum::ORDER_RACING_SCORE_UPDATE.Listen({this, &UIOrderRacingMainController::OnScoreUpdate});
}

// A shorter round begins nearer to the goal. A longer one needs more stones than are drawn.
void UIOrderRacingMainController::LayStones(int stages) {
    const int first = std::max(drawnHops - stages, 0);
    const bool isLong = stages > drawnHops;
    for (int i = 0; i < drawnHops; ++i) Child(Format("Root/Content/Hop{0}", i)).SetActive(i >= first && !isLong);

    auto stone = [this](int i) { return &Child(Format("Root/Content/MiddleGroup/Level{0}", i)); };
    std::vector<Node*> way;
    for (int i = first; i < drawnHops; ++i) way.push_back(stone(i));
    for (int i = drawnHops + 1; i <= stages; ++i) way.push_back(stone(i));
    way.push_back(stone(drawnHops));
    if (isLong) Crowd(way);
    for (int i = 0; i <= Config::OrderRacingReward::MostStages; ++i)
        stone(i)->SetActive(std::ranges::count(way, stone(i)) > 0);
    for (Node* each : way) levels.emplace_back(each->Require<OrderRacingLevelItem>());
}

void UIOrderRacingMainController::OnOpen() {
    const OrderRacingModel::Row* round = Model().CurRacing();
    const StorageOrderRacing& record = Model().Storage();
    if (!round || record.isAward) return;
    racers = record.playerList.Copy();
    Racers entrants;
    for (const Racer& racer : racers)
        if (racer->isMe || record.lastCompleteList.Contains(racer->seat)) entrants.push_back(racer);
    const auto current = static_cast<size_t>(record.curProgressIndex);
    for (size_t i = 0; i < current; ++i) levels[i]->Show(false, false);
    levels[current]->InitRobots(entrants);
    levels[current]->ShowTime();
    levels[current]->Show(true, true);
    levels[current]->GetNode().SetLastSibling();
    OnScoreUpdate();
    if (!IsBusy()) GuideSubSystem::Instance().Trigger(OrderRacingHelp);
}

void UIOrderRacingMainController::OnCloseWindow(bool /*destroy*/) {
    UIManager::Instance().CloseWindow(UINameConst::UIOrderRacingHelp);
}

void UIOrderRacingMainController::ShowRound() {
    const OrderRacingModel::Row* round = Model().CurRacing();
    const StorageOrderRacing& record = Model().Storage();
    if (!round) return;
    const ResData pool = round->ShownPool();
    Child<Text>("Root/Content/TopGroup/IconItem/Text").SetText(Utils::FormatNumber(pool.count));
    Child<Image>("Root/Content/TopGroup/IconItem/Icon").SetSprite(UserData::GetResourceIcon(pool.id));
    Child<Text>("Root/TopGroup/PlayerGroup/PlayerCountText")
        .SetText(Format("{0:N0}/{1:N0}", record.lastCompleteList.Count() + 1, int{round->PlayerCount}));
    Child<Text>("Root/TopGroup/StageGroup/StageCountText")
        .SetText(Format("{0:N0}/{1:N0}", record.curProgressIndex.Get(), round->StageCount()));
    if (int orders = Model().OrdersToNextStone())
        Child<Text>("Root/Host/Speech/Text").SetText(Localized("order_race_left", orders));
}

// --- The end of a stage

void UIOrderRacingMainController::OnScoreUpdate() {
    if (IsBusy() || racers.empty()) return;
    ShowRound();
    if (!Model().IsStageWaiting()) return;
    constexpr double beforeResult = 2.5, forEachRobot = 0.05;
    const StorageOrderRacing& record = Model().Storage();
    Hop hop{.stage = record.curProgressIndex,
            .isPassed = Model().HasPassed(),
            .isFollowed = Model().HasPassedNext(),
            .arrived = record.completeList.Copy()};
    const double delay = beforeResult + forEachRobot * static_cast<double>(hop.arrived.size());
    DropGuideStepAt({OrderRacingHelp});  // The locked button could never finish it.
    if (auto result = Model().TakeResult()) StartShared(PlayEnd(this, std::move(*result), delay));
    Start(this, PlayHop(std::move(hop)));
}

// The fish come after the last of several hops.
Routine UIOrderRacingMainController::PlayHop(Hop hop) {
    constexpr double falling = 0.8, feeding = 0.7, diving = 1;
    const double landing = hop.isFollowed ? 0.45 : 1;
    const Busy busy = StayOpen();
    OrderRacingLevelItem& from = *levels[static_cast<size_t>(hop.stage)];
    OrderRacingLevelItem& to = *levels[static_cast<size_t>(hop.stage) + 1];
    to.Show(true, false);
    to.ShowMine(false);
    to.GetNode().SetLastSibling();
    if (hop.isPassed) {
        for (const Racer& racer : racers)
            if (racer->isMe) HopOn(racer, hop, 0);
        co_await Seconds(landing);
    }
    float delay = 0;
    for (const Racer& racer : racers) {
        if (std::ranges::find(hop.arrived, int{racer->seat}) == hop.arrived.end()) continue;
        HopOn(racer, hop, delay);
        delay += betweenHops;
    }
    co_await Seconds(delay + landing);
    if (!hop.isPassed) from.DoMyFall();
    const double fallen = betweenHops * static_cast<float>(from.DoRobotsFall(hop.arrived)) + falling;
    if (hop.isFollowed) {
        from.Show(true, /*hasTime=*/false);  // the time of the next stone begins
        After(&from, fallen, [&from] { from.DoHideAnim(); });
    } else {
        co_await Seconds(fallen);
        FeedFish(from);
        co_await Seconds(feeding);
        for (const Ref<OrderRacingFish>& one : fish) Start(one.Get(), one->Dive(/*comesBack=*/hop.isPassed));
        from.DoHideAnim();
        co_await Seconds(diving);
    }

    Model().AutoNextProgress();
    if (Model().IsJoinRacing()) {
        to.ShowTime();
        to.Show(true, true);
        ShowRound();
    }
}

void UIOrderRacingMainController::HopOn(const Racer& racer, const Hop& hop, float delay) {
    constexpr float seconds = 0.3f, height = 1;
    OrderRacingHeadItem* head = levels[static_cast<size_t>(hop.stage)]->GetPlayerItem(racer);
    if (!head) return;  // too many have sat there
    OrderRacingHeadItem& seat = levels[static_cast<size_t>(hop.stage) + 1]->Seat(racer, /*isShown=*/false);
    const Vec3 start = head->GetNode().Position(), end = seat.GetNode().Position();
    auto land = [item = &seat, end] {
        FlyObjectManager::Instance().PlayHintStarsEffect(end);
        item->Show(true);
    };
    FlyObjectManager::Instance().FlyObject(&head->GetNode(), start, end,
                                           {.showEffect = true,
                                            .time = seconds,
                                            .delayTime = delay,
                                            .scale = head->FlightScale(),
                                            .controlX = (end.x - start.x) / 2,
                                            .controlY = height,
                                            .randomStartPos = false,
                                            .doScale = false,
                                            .ease = Ease::Linear},
                                           {&seat, land});
    head->Show(false);
}

void UIOrderRacingMainController::FeedFish(OrderRacingLevelItem& level) {
    constexpr float seconds = 0.5f, share = 0.9f;
    const Node& pond = Child("Root/Content");
    for (const Ref<OrderRacingFish>& one : fish) {
        const Vec3 splash = pond.ToLocal(level.NextFallPoint().Position());
        const Vec2 start = one->GetNode().AnchoredPosition();
        one->SwimTo(start + (Vec2{splash.x, splash.y} - start) * share, seconds);
    }
}

// --- The end of a round

// It outlives the window.
Routine UIOrderRacingMainController::PlayEnd(Ref<UIOrderRacingMainController> window, OrderRaceResult result,
                                             double delay) {
    constexpr double beforePrize = 0.5, afterLoss = 0.1;
    WindowTurn turn;
    const Busy busy = window->StayOpen();
    co_await Seconds(delay);
    if (result.isWon) {
        co_await Seconds(beforePrize);
        UIManager::Open<UIOrderRacingOpenBoxController>(std::move(result));
        co_await UntilWindowClosed(UINameConst::UIOrderRacingOpenBox);
    } else {
        UIManager::Instance().OpenWindow(UINameConst::UIOrderRacingFail);
        co_await UntilWindowClosed(UINameConst::UIOrderRacingFail);
        co_await Seconds(afterLoss);
    }
    EventEnum::ORDER_RACING_AWARD.Post();
    OfferNextRace({&Model(), &OrderRacingModel::TryOpenMain}, Model().ShowEntrance());
    if (window) window->CloseNow();
    co_await UntilWindowClosed(UINameConst::UIOrderRacingStart);
}

}
