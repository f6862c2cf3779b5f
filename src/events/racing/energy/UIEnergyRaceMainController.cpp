#include "events/racing/energy/UIEnergyRaceMainController.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "events/kit/views/EventNotice.h"
#include "events/racing/RaceEvents.h"
#include "events/racing/energy/EnergyRaceConfigManager.h"
#include "events/racing/energy/EnergyRaceModel.h"
#include "events/racing/energy/UIEnergyRaceLevel.h"
#include "events/racing/energy/UIEnergyRacePlayer.h"
#include "events/racing/rounds/RaceResult.h"
#include "game/economy/RewardExchange.h"
#include "game/orders/strip/OrderDelivery.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

constexpr const char* heap = "Root/Scroll View/Viewport/Content";
constexpr double beforeNews = 0.5;
constexpr int podium = static_cast<int>(EnergyRaceSeats::Podium);
constexpr const char* podiumPlaces[] = {"Root/OneRewardGroup", "Root/TwoRewardGroup", "Root/ThreeRewardGroup"};

EnergyRaceModel& Climb() {
    return EnergyRaceModel::Instance();
}

}

void UIEnergyRaceMainController::PrivateAwake() {
    BindHelp(UINameConst::UIEnergyRaceHelp);
    BindClick("Root/Button", [this] {
        if (!IsBusy()) AnimCloseWindow(EventNotice::GoToBoard);
    });
    for (int rank = 0; const char* place : podiumPlaces) {
        std::string button = std::string(place) + "/HelpButton";
        BindClick(button, [this, rank] { ShowPodiumPrize(rank); });
        RewardTipController::RegisterTips(Child(button));
        ++rank;
    }
    for (int level = 0; level < podium; ++level)
        Child(Format("{0}/Level{1}", heap, level)).Require<UIEnergyRaceLevel>();
    EventEnum::ENERGY_RACING_JOIN.Listen({this, &UIEnergyRaceMainController::ShowLadder});
    EventEnum::ENERGY_RACING_SCORE_UPDATE.Listen({this, &UIEnergyRaceMainController::OnScoreUpdate});
}

void UIEnergyRaceMainController::OnOpen() {
    ShowLadder();
    OnScoreUpdate();
}

UIEnergyRaceLevel& UIEnergyRaceMainController::Level(int index) const {
    return Child<UIEnergyRaceLevel>(Format("{0}/Level{1}", heap, index));
}

Node& UIEnergyRaceMainController::GetTransform(int level, int seat) const {
    return level == podium ? Child(podiumPlaces[seat]).Child("HeadGroup") : Level(level).GetSeatsTrans(seat);
}

UIEnergyRacePlayer* UIEnergyRaceMainController::HeadAt(int level, int seat) const {
    for (const Ref<UIEnergyRacePlayer>& head : heads)
        if (head && head->IsAt(level, seat)) return head.Get();
    return nullptr;
}

void UIEnergyRaceMainController::ShowPodiumPrize(int rank) {
    RewardTipController::ShowAbove(Child(podiumPlaces[rank]).Child("HelpButton"),
                                   Climb().CurrentGroupEnergyRaceRewards().back()->PrizeAt(rank));
}

// --- The ladder

void UIEnergyRaceMainController::ShowLadder() {
    const auto& ladder = Climb().CurrentGroupEnergyRaceRewards();
    int current = Climb().GetCurrentIndex();
    for (int level = 0; level < podium; ++level) {
        UIEnergyRaceLevel& bale = Level(level);
        if (level < current)
            bale.HideAnimatorState();
        else
            bale.ResetAnimator();
        // A bale shows what getting there pays.
        const ResList prize = level > 0 ? WhatArrives(ladder[static_cast<size_t>(level) - 1]->PrizeAt(0)) : ResList{};
        if (!prize.empty()) bale.SetReward(prize.front());
        bale.SetRewardState(level > current && !prize.empty());
    }
    BuildHeads();
    UpdatePlayerScore();
}

// Only the heads of the current level and of the next one are in play.
void UIEnergyRaceMainController::BuildHeads() {
    for (const Ref<UIEnergyRacePlayer>& head : std::exchange(heads, {}))
        if (head) head->GetNode().Destroy();
    const Node* original = FindObj(std::string(heap) + "/HeadItem");
    if (!original) return;
    auto add = [&](int level, int seat, int icon, UIEnergyRacePlayer::Place place) {
        Node* head = Node::Copy(*original, &GetTransform(level, seat));
        head->SetActive(true);
        head->SetLocalPosition({});
        heads.emplace_back(head->Require<UIEnergyRacePlayer>())->InitData(icon, level, seat, place);
    };
    int current = Climb().GetCurrentIndex();
    for (int level : {current, current + 1}) {
        auto seats = Climb().Storage().raceLevel.Get(level);
        if (!seats) continue;
        for (size_t i = 0; i < seats->staticSeats.Count(); ++i)
            add(level, seats->staticSeats[i], seats->statticIons[i], UIEnergyRacePlayer::Place::Behind);
        for (size_t i = 0; i < seats->occupationSeats.Count(); ++i)
            add(level, seats->occupationSeats[i], seats->occupationIcons[i], UIEnergyRacePlayer::Place::Seat);
    }
}

void UIEnergyRaceMainController::UpdatePlayerScore() {
    Progress score = Climb().GetCurrentLevel();
    Child<Slider>("Root/TopGroup/Slider")
        .SetValue(static_cast<float>(score.have) / static_cast<float>(std::max(score.need, 1)));
    Child<Text>("Root/TopGroup/Slider/Text").SetText(score.need > 0 ? score.Text() : "");
    Child<Text>("Root/TopGroup/PlayerGroup/CountText").SetText(Climb().GetProgress().Text());
    int next = Climb().GetCurrentIndex() + 1;
    for (int level = 0; level < podium; ++level)
        if (level == next)
            Level(level).SetRemainingNumTxt(Climb().GetFreePlaces());
        else
            Level(level).HideRemainingNum();
}

// --- News

void UIEnergyRaceMainController::OnScoreUpdate() {
    // A closed window still hears events until the frame ends, but nobody would see the result there.
    if (IsBusy() || IsClosing() || !IsWindowOpened()) return;
    UpdatePlayerScore();
    if (auto result = Climb().TakeResult()) {
        StartShared(PlayEnd(this, std::move(*result), Climb().ActivityId));
    } else if (!news.IsRunning()) {
        news = After(this, beforeNews, [this] { MoveHeadsUp(); });
    }
}

void UIEnergyRaceMainController::MoveHeadsUp() {
    int level = Climb().GetCurrentIndex();
    for (const EnergyRaceSeats::Move& move : Climb().MoveHeadsUp())
        if (UIEnergyRacePlayer* head = HeadAt(level, move.seat))
            head->SetPromoted(GetTransform(level + 1, move.toSeat), level + 1, move.toSeat, Child(heap));
}

void UIEnergyRaceMainController::LeaveLevel(int level) {
    Level(level).HideAnimator();
    for (const Ref<UIEnergyRacePlayer>& head : heads)
        if (head && head->Level() == level) head->SetFailed();
}

Routine UIEnergyRaceMainController::PlayEnd(Ref<UIEnergyRaceMainController> window, RaceResult result,
                                            std::string run) {
    constexpr double headsRise = 1, prizeFlies = 1, lookAtHeap = 2;
    WindowTurn turn;
    const Busy busy = window->StayOpen();
    PrizeBoxArgs box = result.Box();
    co_await Seconds(beforeNews);
    if (window) window->MoveHeadsUp();
    co_await Seconds(headsRise);
    if (!window) co_return;
    window->LeaveLevel(result.round);
    int next = result.round + 1;
    if (result.isWon && next < podium) {
        for (const ResData& reward : result.prize)
            OrderDelivery::FlyRewardAnim(reward, window->Level(next).RewardPosition());
        window->Level(next).SetRewardState(false);
        box.expected.Release();  // the flights hold the counters back from here on
        co_await Seconds(prizeFlies);
        EventEnum::ENERGY_RACING_AWARD.Post();
        if (run == Climb().ActivityId) Climb().JoinOrInitRacing();
        co_return;
    }

    co_await Seconds(lookAtHeap);
    if (!window) co_return;
    RaceWindows windows{.start = UINameConst::UIPopupEnergyRaceStart,
                        .main = UINameConst::UIEnergyRaceMain,
                        .fail = UINameConst::UIPopupEnergyRaceFail,
                        .openBox = UINameConst::UIEnergyRaceOpenBox};
    std::optional<PrizeBoxArgs> prize;
    if (result.isWon) prize = std::move(box);
    Callback<> openNext{&Climb(), &EnergyRaceModel::TryOpenMain};
    co_await TellRaceResult(windows, std::move(prize), EventEnum::ENERGY_RACING_AWARD, std::move(openNext));
}

}
