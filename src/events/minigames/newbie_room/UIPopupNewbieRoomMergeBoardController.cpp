#include "events/minigames/newbie_room/UIPopupNewbieRoomMergeBoardController.h"

#include <string>

#include "events/minigames/newbie_room/NewbieRoomModel.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/settings/SettingManager.h"

namespace Game {

Basket UIPopupNewbieRoomMergeBoardController::Waiting() const {
    return {&Attic().UnSetItems()};
}

void UIPopupNewbieRoomMergeBoardController::PrivateAwake() {
    BoardWindow::PrivateAwake();
    BindClick("Root/GoButton", [this] { AnimCloseWindow(); });
}

void UIPopupNewbieRoomMergeBoardController::OnOpen() {
    BoardWindow::OnOpen();
    RefreshKnife();
}

// With a saw in hand, the button leads back to the attic and not to the orders.
void UIPopupNewbieRoomMergeBoardController::RefreshKnife() {
    Child<Text>("Root/NumGroup/Text").SetText(Utils::FormatNumber(Attic().GetKnifeCount()));
    const bool leadsBack = Waiting().IsEmpty() && Attic().GetKnifeCount() > 0;
    Child("Root/GoButton").SetActive(leadsBack);
    if (leadsBack) Child("Root/Button").SetActive(false);
}

void UIPopupNewbieRoomMergeBoardController::OnUseItem(int cell) {
    constexpr float flyTime = 0.8f;
    Node& counter = Child("Root/NumGroup/Icon");
    auto land = [this, &counter] {
        ShakeManager::ShakeLight();
        FlyObjectManager::Instance().PlayHintStarsEffect(counter.Position());
        RefreshKnife();
    };
    FlyObjectManager::Instance().FlyObject(Saw, Board()->IndexToPosition(cell), counter, {.time = flyTime},
                                           {this, land});
}

}
