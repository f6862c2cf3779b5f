#include "events/orders/parcels/UIPopupSurpriseBoxStartController.h"

#include "game/rewards/FlyObjectManager.h"
#include "platform/scene/Node.h"
#include "services/localization/LocalizeText.h"

namespace Game {

void UIPopupSurpriseBoxStartController::PrivateAwake() {
    BindClick("Root/Button", [this] { OnCloseClicked(); });
}

void UIPopupSurpriseBoxStartController::OnOpen() {
    auto* count = Child("Root/AcailableText").Require<LocalizeText>();
    count->SetTerm("stray_parcels_count");
    count->SetTermFormats({"1", "1"});
}

void UIPopupSurpriseBoxStartController::OnCloseClicked() {
    FlyObjectManager& flights = FlyObjectManager::Instance();
    auto fly = [&flights, parcel = args.parcel, from = Child("Root/Box").Position()] {
        flights.FlyToItemTarget(parcel, from, {.time = 1.2f, .srcScale = 2, .destScale = 1});
    };
    AnimCloseWindow({&flights, fly});
}

bool UIPopupSurpriseBoxStartController::OnBack() {
    OnCloseClicked();
    return true;
}

}
