#include "events/racing/balloon/SpeedRacePlayerItem.h"

#include <string>

#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void SpeedRacePlayerItem::ShowScore(int score) {
    Child<Text>("Player/TopBubble/NumText").SetText(Utils::FormatNumber(score));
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
