#include "events/racing/order/OrderRacingLevelItem.h"

#include <algorithm>
#include <string>

#include "events/racing/order/OrderRacingModel.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/animation/Animator.h"
#include "platform/core/Random.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"

namespace Game {

void OrderRacingLevelItem::OnCreate() {
    mine = Child("Content/Mine").Require<OrderRacingHeadItem>();
    Child("Content/HeadGroup/Player").SetActive(false);
    Child("Content").Require<CanvasGroup>()->SetAlpha(0);
}

void OrderRacingLevelItem::InitRobots(const Racers& racers) {
    constexpr size_t mostHeads = 21;
    for (const Racer& racer : racers)
        if (racer->isMe || robots.Count() < mostHeads) Seat(racer, /*isShown=*/true);
}

OrderRacingHeadItem& OrderRacingLevelItem::Seat(const Racer& racer, bool isShown) {
    if (racer->isMe) {
        mine->Init(racer, isShown);
        return *mine;
    }
    Node& heap = Child("Content/HeadGroup");
    const Node* sample = heap.Find("Player");
    if (!sample) return *mine;  // the view is broken
    Node* head = Node::Copy(*sample, &heap);
    const bool isFirstStone = GetNode().Name() == "Level0";
    Random& dice = Random::Shared();
    const Vec2 place =
        isFirstStone ? Vec2{dice.Float(-30, 50), dice.Float(-80, -40)} : Vec2{dice.Float(-20, 40), dice.Float(-40, 0)};
    head->SetAnchoredPosition(place);
    head->SetActive(true);
    // Whoever sits lower sits further in front.
    int behind = static_cast<int>(std::ranges::count_if(
        heap.Children(), [&](const Node* other) { return other != head && other->AnchoredPosition().y > place.y; }));
    head->SetSibling(behind);
    auto* item = head->Require<OrderRacingHeadItem>();
    item->Init(racer, isShown);
    robots[racer->seat] = item;
    return *item;
}

OrderRacingHeadItem* OrderRacingLevelItem::GetPlayerItem(const Racer& racer) const {
    if (racer->isMe) return mine.Get();
    const auto* found = robots.Find(racer->seat);
    return found ? found->Get() : nullptr;
}

void OrderRacingLevelItem::ShowTime() {
    UpdateTime();
    Every(this, "UpdateTime", 1, 1, [this] { UpdateTime(); });
}

void OrderRacingLevelItem::UpdateTime() {
    const OrderRacingModel& race = OrderRacingModel::Instance();
    Child<Slider>("Content/Time/Slider").SetValue(race.GetProgressEndTime());
    Child<Text>("Content/Time/Slider/Text").SetText(race.GetProgressEndTimeString());
}

void OrderRacingLevelItem::Show(bool isShown, bool hasTime) {
    GetNode().Require<CanvasGroup>()->SetAlpha(isShown ? 1 : 0);
    Child("Content").Require<CanvasGroup>()->SetAlpha(isShown ? 1 : 0);
    Child("Content/Time").SetActive(hasTime);
}

int OrderRacingLevelItem::DoRobotsFall(const std::vector<int>& arrived) {
    constexpr float between = 0.02f;
    int fallen = 0;
    for (const auto& [seat, head] : robots)
        if (head && std::ranges::find(arrived, seat) == arrived.end())
            Fall(*head, between * static_cast<float>(fallen++));
    return fallen;
}

Node& OrderRacingLevelItem::NextFallPoint() {
    constexpr int points = 3;
    lastFallPoint = (lastFallPoint + 1) % points;
    return Child(std::to_string(lastFallPoint + 1));
}

void OrderRacingLevelItem::Fall(OrderRacingHeadItem& head, float delay) {
    constexpr float seconds = 0.5f, spread = 0.3f, smaller = 0.9f, height = 1;
    Random& dice = Random::Shared();
    Vec3 from = head.GetNode().Position();
    Vec3 to = NextFallPoint().Position() + Vec3{dice.Float(-spread, spread), dice.Float(-spread, spread)};
    const float scale = head.FlightScale();
    auto land = [item = &head, to] {
        item->GetNode().SetPosition(to);
        item->Show(true);
        item->DoFallAnim();
    };
    FlyObjectManager::Instance().FlyObject(&head.GetNode(), from, to,
                                           {.showEffect = true,
                                            .time = seconds,
                                            .delayTime = delay,
                                            .scale = scale * smaller,
                                            .controlX = (to.x - from.x) / 2,
                                            .controlY = height,
                                            .randomStartPos = false,
                                            .ease = Ease::Linear,
                                            .startScale = scale,
                                            .scaleTime = seconds,
                                            .append = false},
                                           {&head, land});
    head.Show(false);
    head.GetNode().SetLocalScale(head.GetNode().LocalScale().x * smaller);
}

void OrderRacingLevelItem::DoHideAnim() {
    constexpr float seconds = 0.5f;
    Child<Animator>("").Play("Disappear");
    Tween::Fade(Child("Content"), 0, seconds);
}

}
