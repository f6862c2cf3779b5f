#include "game/rewards/chest/UIPopupBoxController.h"

#include "framework/SceneFsm.h"

namespace Game {

void UIPopupBoxController::PrivateAwake() {
    BindClick("Root/ButtonGroup/ButtonAds", [this] {
        CloseNow();
        SceneFsm::Get()->TransitionGame(/*isMain=*/true);
    });
}

}
