#include "events/racing/regatta/CityExpressBoat.h"

#include <cmath>
#include <string>

#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

void CityExpressBoat::BindPlayer(const StorageCityExpressRobot* robot) {
    isMe = !robot;
    Child("Root/Mine").SetActive(isMe);
    Child("Root/Other").SetActive(!isMe);
    auto head = isMe ? HeadIconUtils::GetMyHead() : HeadIconUtils::GetHeadIcon({.HeadIconId = robot->avatarIconId});
    if (head) Face().Child<Image>("Head").SetSprite(head);
}

void CityExpressBoat::ShowRank(int rank) {
    Face().Child<Text>("Text").SetText(Utils::FormatNumber(rank));
}

void CityExpressBoat::PutAt(const Berth& berth) {
    point = berth.point;
    GetNode().SetAnchoredPosition(berth.place);
}

bool CityExpressBoat::IsAt(const Berth& berth) const {
    constexpr float near = 0.01f;
    const Vec2 off = berth.place - GetNode().AnchoredPosition();
    return point == berth.point && std::abs(off.x) < near && std::abs(off.y) < near;
}

Routine CityExpressBoat::SailTo(Berth berth, std::vector<Vec2> between) {
    constexpr float sliding = 0.3f, rest = 0.3f;
    if (point == berth.point) {
        Tween::MoveAnchored(GetNode(), berth.place, sliding).SetEase(Ease::Linear);
        co_await Seconds(sliding);
        co_return;
    }
    point = berth.point;
    for (Vec2 buoy : between) {
        co_await JumpTo(buoy);
        co_await Seconds(rest);
    }
    co_await JumpTo(berth.place);
}

Routine CityExpressBoat::JumpTo(Vec2 place) {
    constexpr float ducking = 0.083f, flying = 0.167f, height = 50;
    Child<Animator>("").Play("jump_succeed");
    co_await Seconds(ducking);
    const Vec2 start = GetNode().AnchoredPosition();
    auto fly = [this, start, place](float share) {
        const Vec2 way = start + (place - start) * share;
        GetNode().SetAnchoredPosition({way.x, way.y + 4 * height * share * (1 - share)});
    };
    Tween::Float(0, 1, flying, {this, fly}).SetEase(Ease::Linear);
    co_await Seconds(flying);
    GetNode().SetAnchoredPosition(place);
}

}
