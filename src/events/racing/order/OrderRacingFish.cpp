#include "events/racing/order/OrderRacingFish.h"

#include "platform/animation/SkeletonView.h"
#include "platform/core/Random.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "services/view/PlayAnimation.h"

namespace Game {

// A place near a bank, in water that no stone covers. Each fish has its own, so that they rarely meet.
Vec2 OrderRacingFish::PlaceNearBank(bool onTheLeft) const {
    constexpr float edge = 225, spread = 30;
    constexpr float left[] = {-30, -30, 200, 200}, right[] = {100, -210, -210, 100};
    Random& dice = Random::Shared();
    const float x = onTheLeft ? -edge : edge, y = (onTheLeft ? left : right)[number - 1];
    return {x + dice.Float(-spread, spread), y + dice.Float(-spread, spread)};
}

void OrderRacingFish::Begin(int fishNumber) {
    number = fishNumber;
    GetNode().SetAnchoredPosition(PlaceNearBank(IsAtHomeOnTheLeft()));
    Child<SkeletonView>("").timeScale = Random::Shared().Float(0.8f, 1);
    Wander();
}

// The picture looks to the left.
void OrderRacingFish::Turn(float towardX) {
    GetNode().SetLocalScale({towardX > GetNode().AnchoredPosition().x ? -1.f : 1.f, 1, 1});
}

void OrderRacingFish::Wander() {
    const Vec2 place = PlaceNearBank(GetNode().AnchoredPosition().x > 0);
    Tween::KillOf(&GetNode());
    Turn(place.x);
    Tween::MoveAnchored(GetNode(), place, Random::Shared().Float(10, 15))
        .SetEase(Ease::Linear)
        .SetDelay(Random::Shared().Float(1, 2))
        .OnEnd({this, &OrderRacingFish::Wander});
}

void OrderRacingFish::SwimTo(Vec2 place, float seconds) {
    Tween::KillOf(&GetNode());
    Turn(place.x);
    Tween::MoveAnchored(GetNode(), place, seconds).SetEase(Ease::Linear);
}

Routine OrderRacingFish::Dive(bool comesBack) {
    constexpr bool once = false, forever = true;
    auto* figure = GetNode().Get<SkeletonView>();
    figure->timeScale = 1;
    co_await XUtility::PlaySkeletonAnimation(figure, "dive", 1, once);
    if (!comesBack) co_return;
    const float backwards = Random::Shared().Float(-1, -0.8f);
    GetNode().SetAnchoredPosition(PlaceNearBank(IsAtHomeOnTheLeft()));
    co_await XUtility::PlaySkeletonAnimation(figure, "dive", backwards, once);
    figure->timeScale = -backwards;
    figure->Set(0, "fish", forever);
    Wander();
}

}
