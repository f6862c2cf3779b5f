#include "events/racing/balloon/SpeedRacePlayerItem.h"

#include <string>

#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"

namespace Game {

void SpeedRacePlayerItem::ShowScore(int score) {
    Child<Text>("Player/TopBubble/NumText").SetText(std::to_string(score));
}

void SpeedRacePlayerItem::ShowProgress(float share) {
    constexpr float _balloonStartPosY = -312, _balloonMaxMove = 527;
    Node &balloon = Child("Player"), &trail = Child("Trail");
    balloon.SetAnchoredPosition({balloon.AnchoredPosition().x, _balloonStartPosY + _balloonMaxMove * share});
    trail.SetSizeDelta({trail.SizeDelta().x, _balloonMaxMove * share});
}

void SpeedRacePlayerItem::ShowMoving(bool isMoving) {
    Child("Player/Icon (1)").SetActive(isMoving);
}

}
