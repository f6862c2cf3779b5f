#include "game/widgets/UIMainRewardItemController.h"

#include "platform/scene/Node.h"
#include "platform/time/Tween.h"

namespace Game {

void UIMainRewardItemController::PrivateAwake() {
    BindClick("Root/ButtonStart", [this] { args.onClickEnd(); });
}

void UIMainRewardItemController::RewardBoxHide(Vec3 targetPos, float moveTime) {
    Vec3 start = GetNode().Position(), halfWay = (start.XY() + targetPos.XY()) / 2;
    Tween::Path(Child("Root/Package"), {start, halfWay, targetPos}, moveTime, /*smooth=*/true);
}

}
