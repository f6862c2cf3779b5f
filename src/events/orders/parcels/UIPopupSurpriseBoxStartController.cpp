#include "events/orders/parcels/UIPopupSurpriseBoxStartController.h"

#include <algorithm>

#include "events/orders/parcels/ActivitySurpriseBoxModel.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/scene/Node.h"
#include "platform/time/Durations.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeText.h"

namespace Game {

void UIPopupSurpriseBoxStartController::PrivateAwake() {
    BindClick("Root/Button", [this] { OnCloseClicked(); });
}

// It lasts no longer than its run.
void UIPopupSurpriseBoxStartController::OnOpen() {
    const auto& stray = Owner<ActivitySurpriseBoxModel>();
    const int64_t ofRun = (stray.GetActivityLeftTime() + MinuteMs - 1) / MinuteMs;
    Child<Text>("Root/Box/Text")
        .SetText(Localized("stray_parcels_time", std::min<int64_t>(stray.OpenMinutes(), ofRun)));
    auto* count = Child("Root/AcailableText").Require<LocalizeText>();
    count->SetTerm("stray_parcels_count");
    count->SetTermFormats({"1", "1"});
    expected = CurrencyGroupManager::Instance().Expect({args.parcel, 1});
}

void UIPopupSurpriseBoxStartController::OnCloseClicked() {
    FlyObjectManager& flights = FlyObjectManager::Instance();
    auto fly = [&flights, parcel = args.parcel, expected = expected, from = Child("Root/Box").Position()] {
        flights.FlyToItemTarget({parcel, 1}, from, {.time = 1.2f, .srcScale = 2, .destScale = 1});
    };
    AnimCloseWindow({&flights, fly});
}

bool UIPopupSurpriseBoxStartController::OnBack() {
    OnCloseClicked();
    return true;
}

}
