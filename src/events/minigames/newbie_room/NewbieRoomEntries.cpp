#include "events/minigames/newbie_room/NewbieRoomEntries.h"

#include "common/events/EventEnum.h"
#include "events/minigames/newbie_room/NewbieRoomModel.h"
#include "events/minigames/newbie_room/NewbieRoomWindows.h"
#include "events/minigames/newbie_room/UINewbieRoomMainController.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

void OpenAttic(const char* source) {
    if (Attic().EndUnseen()) return;
    if (!Attic().IsOpened() || !Attic().IsShowStart()) {
        UIManager::Open<UIPopupNewbieRoomStartController>();
        return;
    }
    UIManager::Open<UINewbieRoomMainController>();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEWBIEROOM_MAIN, source);
}

}

void Home_NewbieRoom::Open() {
    OpenAttic("2");
}

void Home_NewbieRoom::OnRefresh() {
    Child("LvTag").SetActive(!Attic().IsUnlocked());
    Child<Text>("LvTag/Text")
        .SetText(Format(Localized("UI_NewbieRoom_MainButton_Lock"),
                        FunctionUnlock::GetUnlockValue(FuncUnlockType::NewbieRoom)));
}

void Game_NewbieRoom::Open() {
    OpenAttic("3");
}

void Game_NewbieRoom::OnBound() {
    EventEnum::NEWBIE_ROOM_ADDEXP.Listen({this, [this] {
                                              Child<Animator>("Root/RewardIcon").Play("Play");
                                              UpdateUI();
                                          }});
}

void Game_NewbieRoom::OnRefresh() {
    const bool hasSaw = Attic().GetKnifeCount() > 0;
    if (std::exchange(isBoxOpen, hasSaw) == hasSaw) return;
    Child("Root/OpenIocn").SetActive(hasSaw);
    Child("Root/CloseIocn").SetActive(!hasSaw);
    Child<Animator>(hasSaw ? "Root/OpenIocn" : "Root/CloseIocn").Play("appear");
}

}
