#include "game/progress/ProgressChoice.h"

#include "game/progress/ProgressWindows.h"
#include "sdk/core/EventManager.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// A new installation, on which there is nothing to lose yet.
bool IsAtTheBeginning() {
    auto& home = StorageManager::GetStorage<StorageHome>();
    return home.curRoomId < 1 && home.level <= 1;
}

void OnConflict(const ProfileConflictEvent& conflict) {
    WaitingManager::CloseWindow();
    auto& storage = StorageManager::Instance();
    ServerProfile copy = conflict.serverProfile;  // the conflict's own goes with its end
    if (IsAtTheBeginning()) storage.ResolveProfileConfict(copy, true);
    if (storage.IsInConflict()) UIPopupChooseProgressController::Open(copy);
}

}

void AddProgressChoice(Feature&) {
    UIManager::AddWindowClass<UIPopupChooseProgressController>(UINameConst::UIPopupChooseProgress);
    UIManager::AddWindowClass<UIPopupConfirmProgressController>(UINameConst::UIPopupConfirmProgress);
    EventManager::Subscribe<ProfileConflictEvent>(&OnConflict);
}

}
