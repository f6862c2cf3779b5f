#include "events/racing/regatta/UICityExpressMainController.h"

#include <algorithm>
#include <array>
#include <string>

#include "common/events/EventEnum.h"
#include "config/global/GuideTables.h"
#include "events/kit/views/EventNotice.h"
#include "events/racing/regatta/CityExpressConfigManager.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "events/racing/regatta/CityExpressPopups.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UntilWindowClosed.h"

namespace Game {

namespace {

constexpr const char* course = "Root/Scroll View/Viewport/Content";
constexpr int buoys = 10, piers = 3;

CityExpressModel& Regatta() {
    return CityExpressModel::Instance();
}

bool IsStep(const Config::TableGuide& step, GuideTriggerPosition position) {
    return step.triggerPosition == static_cast<int>(position);
}

// The boats at one buoy lie side by side, the best one in the middle.
Vec2 GetPointOffset(int index) {
    constexpr int apart = 30;
    const int x = (index + 1) / 2 * apart;
    return {static_cast<float>(index % 2 == 1 ? -x : x), 0};
}

}

void UICityExpressMainController::PrivateAwake() {
    Child(std::string(course) + "/Player").SetActive(false);
    Child("Root/Guide").SetActive(false);
    BindClick("Root/Button", [this] { AnimCloseWindow(EventNotice::GoToBoard); });
    for (int rank = 1; rank <= piers; ++rank)
        if (Node* pier = BindClick(course + ("/Reward" + std::to_string(rank)), [this, rank] { ShowPrize(rank); }))
            RewardTipController::RegisterTips(*pier);
    EventEnum::GuideFinish.Listen({this, &UICityExpressMainController::OnLessonFinished});
}

void UICityExpressMainController::OnOpen() {
    const StorageCityExpressRound* round = Regatta().CurRound();
    if (!round || !Regatta().IsRacing()) return;
    Child<Text>("Root/Guide/Host/Speech/Text").SetText(Localized("regatta_guide", round->maxScore.Get()));
    Child<Text>("Root/Round/TextTitle").SetText(Localized("regatta_round", Regatta().GetRoundString()));
    if (boats.empty()) AddBoats();
    auto sail = [this] {
        if (!jumping.IsRunning()) jumping = Start(this, PerformJumpPoint());
    };
    Every(this, "PerformJumpPoint", 0.5, 1, sail);
    Every(this, "ShowControls", 1, 1, [this] { ShowControls(); });
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.IsShowingGuide() || Regatta().IsPrizeWaiting()) return;
    if (guide.Trigger(CityExpressMainUIDes)) ShowControls();
}

void UICityExpressMainController::OnCloseWindow(bool /*destroy*/) {
    UIManager::Close<RewardTipController>();
    CityExpressModel::Berths& seen = *Regatta().seen;
    seen = {.round = Regatta().Storage().currencyRoundIndex};
    for (const Ref<CityExpressBoat>& boat : boats) seen.points.push_back(boat ? boat->Point() : 0);
}

// --- Where the boats lie

// They begin where the player saw them last.
void UICityExpressMainController::AddBoats() {
    Node& water = Child(course);
    const Node* sample = water.Find("Player");
    if (!sample) return;  // the view is broken
    const StorageCityExpressRound& round = *Regatta().CurRound();
    for (size_t seat = 0; seat <= round.robotList.Count(); ++seat) {
        Node* node = Node::Copy(*sample, &water);
        node->SetActive(true);
        boats.emplace_back(node->Require<CityExpressBoat>());
        boats.back()->BindPlayer(seat < round.robotList.Count() ? round.robotList[seat].get() : nullptr);
    }
    Regatta().UpdateAll();
    const Boats players = CityExpressPlayerSortController(round).Players();
    const CityExpressModel::Berths& seen = *Regatta().seen;
    const bool isKnown = seen.round == round.roundConfigId && seen.points.size() == boats.size();
    std::array<int, buoys> lying{};  // boats at each buoy
    for (size_t i = 0; i < players.size(); ++i) {
        CityExpressBoat& boat = BoatOf(players[i]);
        CityExpressBoat::Berth berth = GetPlayerAnchorPosition(players, i);
        if (isKnown) {
            const size_t seat = players[i].IsMe() ? boats.size() - 1 : static_cast<size_t>(players[i].seat);
            berth.point = std::min(berth.point, seen.points[seat]);
        }
        if (berth.point < buoys) berth.place = PlaceAtBuoy(berth.point, lying[static_cast<size_t>(berth.point)]++);
        boat.PutAt(berth);
        boat.ShowRank(static_cast<int>(i) + 1);
    }
    UpdateSibling(players);
}

CityExpressBoat& UICityExpressMainController::BoatOf(const CityExpressPlayerSortController::Boat& racer) const {
    return *(racer.IsMe() ? boats.back() : boats[static_cast<size_t>(racer.seat)]);
}

CityExpressBoat::Berth UICityExpressMainController::GetPlayerAnchorPosition(const Boats& players, size_t rank) const {
    const float unit = static_cast<float>(Regatta().CurRound()->maxScore) / buoys;
    auto pointOf = [&](size_t i) {
        const int point = static_cast<int>(static_cast<float>(players[i].score) / unit);
        return point >= buoys && i >= piers ? buoys - 1 : std::min(point, buoys);  // The others find no pier.
    };
    const int point = pointOf(rank);
    if (point == buoys) return {point, PlaceOf("Reward" + std::to_string(rank + 1))};
    int ahead = 0;
    for (size_t i = 0; i < rank; ++i) ahead += pointOf(i) == point;
    return {point, PlaceAtBuoy(point, ahead)};
}

Vec2 UICityExpressMainController::PlaceAtBuoy(int point, int ahead) const {
    return PlaceOf(std::to_string(point + 1)) + GetPointOffset(ahead);
}

Vec2 UICityExpressMainController::PlaceOf(const std::string& node) const {
    return Child(course).Child(node).AnchoredPosition();
}

std::vector<Vec2> UICityExpressMainController::Between(int from, int to) const {
    std::vector<Vec2> places;
    for (int point = from + 1; point < to; ++point) places.push_back(PlaceAtBuoy(point, 0));
    return places;
}

// The leading boat is drawn above all others.
void UICityExpressMainController::UpdateSibling(const Boats& players) {
    for (auto player = players.rbegin(); player != players.rend(); ++player) BoatOf(*player).GetNode().SetLastSibling();
}

// --- Sailing

Routine UICityExpressMainController::PerformJumpPoint() {
    if (!Regatta().IsRacing() || boats.empty()) co_return;
    Regatta().UpdateAll();
    const Boats players = CityExpressPlayerSortController(*Regatta().CurRound()).Players();
    std::vector<RoutineHandle> moves;
    for (size_t i = 0; i < players.size(); ++i) {
        CityExpressBoat& boat = BoatOf(players[i]);
        const CityExpressBoat::Berth berth = GetPlayerAnchorPosition(players, i);
        if (!boat.IsAt(berth)) moves.push_back(Start(&boat, boat.SailTo(berth, Between(boat.Point(), berth.point))));
        boat.ShowRank(static_cast<int>(i) + 1);
    }
    if (!moves.empty()) {
        UpdateSibling(players);
        Busy busy = StayOpen();
        ShowControls();
        for (const RoutineHandle& move : moves) co_await Finished(move);
        busy.reset();
        ShowControls();
    }
    const StorageCityExpressRound* round = Regatta().CurRound();
    if (!Regatta().IsRacing() || !CityExpressModel::IsComplete(*round)) co_return;
    UIManager::Open<UICityExpressRewardController>({.rank = Regatta().MyRank()});
    co_await UntilWindowClosed(UINameConst::UICityExpressReward);
}

void UICityExpressMainController::OnLessonFinished(const Config::TableGuide& step) {
    if (IsStep(step, CityExpressMainUIDes)) ShowPrize(1, /*closesByItself=*/false);
    if (!IsStep(step, CityExpressMainUIProgress)) return;
    if (auto* prize = UIManager::Opened<RewardTipController>()) prize->AnimCloseWindow();  // also if it was skipped
    ShowControls();
}

// They give way to sailing boats and to the lesson.
void UICityExpressMainController::ShowControls() {
    const GuideSubSystem::Row* step = GuideSubSystem::Instance().CurrentConfig();
    const bool isTaught = step && (IsStep(*step, CityExpressMainUIDes) || IsStep(*step, CityExpressMainUIProgress));
    const bool isShown = !IsBusy() && !isTaught;
    Child("Root/Button").SetActive(isShown);
    Child("Root/CloseButton").SetActive(isShown);
    ShowGuide(isShown);
}

void UICityExpressMainController::ShowGuide(bool isShown) {
    if (isShown == isGuideShown) return;
    isGuideShown = isShown;
    Child("Root/Guide").SetActive(true);
    Child<Animator>("Root/Guide").Play(isShown ? "appear" : "disappear");
}

// The next step of the lesson speaks of the first one.
void UICityExpressMainController::ShowPrize(int rank, bool closesByItself) {
    const StorageCityExpressRound* round = Regatta().CurRound();
    if (!round) return;
    const Node& pier = Child(course).Child("Reward" + std::to_string(rank));
    const ResList prize = Config::CityExpressConfigManager::Instance().GetRewardsByRank(round->roundConfigId, rank);
    if (prize.empty()) return;
    UIManager::Open<RewardTipController>(
        {.position = pier.ToWorld({0, 120}), .rewards = prize, .closesByItself = closesByItself});
}

}
