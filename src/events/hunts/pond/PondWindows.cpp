#include "events/hunts/pond/PondWindows.h"

#include <string>
#include <utility>

#include "events/hunts/pond/FishPondCleanupModel.h"
#include "game/economy/RewardExchange.h"
#include "game/rewards/Prize.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

// --- Start

void UIPopupFishPondCleanupStartController::OnOpen() {
    EventNotice::OnOpen();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FISHBOND_CLEAN_PARTICIPATE);
}

void UIPopupFishPondCleanupStartController::OnButton() {
    if (std::exchange(isLeaving, true)) return;
    auto& pond = Owner<FishPondCleanupModel>();
    pond.StartActivity();
    AnimCloseWindow({&pond, &FishPondCleanupModel::OpenMainPopup});
}

bool UIPopupFishPondCleanupStartController::OnBack() {
    OnButton();
    return true;
}

// --- Handing in

void UIPopupFishPondCleanupSubmitController::PrivateAwake() {
    BindClick("Root/ButtonGroup/Button", [this] { AnimCloseWindow(args.give); });
}

void UIPopupFishPondCleanupSubmitController::OnOpen() {
    const auto& pond = Owner<FishPondCleanupModel>();
    ShowPrize(Child("Root/Item"), pond.PriceOf(args.cell, args.isUseToken), {.info = PrizeInfo::Nothing});
    // The last cell of a pond has up to nine rewards, and many are of one kind.
    Child<RewardRow>("Root/RewardGroup").Show(AddUp(pond.GetTurnInReward(args.cell)), {.info = PrizeInfo::Nothing});
}

// --- The end

void UIPopupFishpondCleanupEndController::OnOpen() {
    const auto& pond = Owner<FishPondCleanupModel>();
    Child<Text>("Root/Host/Speech/Text")
        .SetText(Localized(pond.IsActivityFinish() ? "ui_cleanup_desc14" : "ui_cleanup_desc9"));
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FISHBOND_CLEAN_END_DATA,
                                            std::to_string(pond.GetRevealNum()));
}

}
