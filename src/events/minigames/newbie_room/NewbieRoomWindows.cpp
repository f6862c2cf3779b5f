#include "events/minigames/newbie_room/NewbieRoomWindows.h"

#include "events/kit/views/EventNotice.h"
#include "events/minigames/newbie_room/NewbieRoomModel.h"
#include "events/minigames/newbie_room/UINewbieRoomMainController.h"
#include "game/economy/FunctionUnlock.h"
#include "platform/core/Format.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

// --- Start

void UIPopupNewbieRoomStartController::PrivateAwake() {
    BindHelp(UINameConst::UINewbieRoomHelp);
    BindClick("Root/MergeButton", [this] { AnimCloseWindow(); });
    BindClick("Root/RoomButton", [this] { AnimCloseWindow([] { UIManager::Open<UINewbieRoomMainController>(); }); });
}

void UIPopupNewbieRoomStartController::OnOpen() {
    NewbieRoomModel& attic = Attic();
    const bool isUnlocked = attic.IsUnlocked();
    Child("Root/RoomButton").SetActive(isUnlocked);
    Child("Root/MergeButton").SetActive(!isUnlocked);
    Child<Text>("Root/BGGroup/Text")
        .SetText(isUnlocked ? Localized("UI_NewbieRoom_PopUp_Introduce")
                            : Format(Localized("UI_NewbieRoom_PopUp_Lock"),
                                     FunctionUnlock::GetUnlockValue(FuncUnlockType::NewbieRoom)));
    if (isUnlocked) attic.RecordShowStart();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEWBIEROOM_POPUP, args.source, isUnlocked ? "1" : "2");
}

int64_t UIPopupNewbieRoomStartController::TimeLeft() const {
    return Attic().GetLeftTime();
}

// --- End

void UIPopupNewbieRoomEndController::PrivateAwake() {
    auto leave = [] {
        auto* room = UIManager::Opened<UINewbieRoomMainController>();
        if (!room) return EventNotice::GoToBoard();
        room->AnimCloseWindow([] { EventNotice::GoToBoard(); });
    };
    BindClick("Root/OKButton", [this, leave] { AnimCloseWindow(leave); });
}

}
