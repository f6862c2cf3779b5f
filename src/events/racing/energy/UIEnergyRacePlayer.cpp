#include "events/racing/energy/UIEnergyRacePlayer.h"

#include "events/racing/energy/EnergyRaceSeats.h"
#include "platform/core/Random.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

void UIEnergyRacePlayer::InitData(int iconId, int level, int seatId, Place at) {
    ownLevel = level;
    ownSeat = seatId;
    place = at;
    bool isMe = iconId == EnergyRaceSeats::MyHead;
    Child("Root/Content/MineBG").SetActive(isMe);
    Child("Root/Content/OtherBG").SetActive(!isMe);
    auto picture = isMe ? HeadIconUtils::GetMyHead() : HeadIconUtils::GetHeadIcon({.HeadIconId = iconId});
    if (picture) Child<Image>("Root/Content/Head").SetSprite(picture);
}

void UIEnergyRacePlayer::SetPromoted(Node& anchor, int level, int seatId, Node& layer) {
    constexpr float mostDelay = 0.2f, fastest = 0.4f, slowest = 0.6f;
    ownLevel = level;
    ownSeat = seatId;
    GetNode().SetParent(&layer, Keep::World);
    Vec3 to = layer.ToLocal(anchor.Position());
    Random& random = Random::Shared();
    Tween rise = Tween::MoveLocalY(GetNode(), to.y, random.Float(fastest, slowest)).SetEase(Ease::OutBack);
    auto sitDown = [this, anchor = Ref<Node>(&anchor)] {
        if (anchor) GetNode().SetParent(anchor.Get(), Keep::World);
    };
    Sequence()
        .Interval(random.Float(0, mostDelay))
        .Append(rise)
        .Join(Tween::MoveLocalX(GetNode(), to.x, random.Float(fastest, slowest)))
        .OnEnd({this, sitDown});
}

void UIEnergyRacePlayer::SetFailed() {
    constexpr float seconds = 1, scale = 0.9f;
    for (Node* part : Child("Root/Content").Children()) Tween::Fade(*part, 0, seconds);
    Tween::Scale(GetNode(), scale, seconds);
}

}
