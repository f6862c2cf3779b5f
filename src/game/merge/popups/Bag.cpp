#include "game/merge/popups/Bag.h"

#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void OpenBag(BagType area) {
    UIManager::Instance().OpenWindow(UINameConst::UIPopupMergePackage, {area});
}

void TapBag() {
    constexpr int helpIsDue = 1, helpWasShown = 2;
    auto& home = StorageManager::GetStorage<StorageHome>();
    if (home.bagHelpLevel != helpIsDue) return OpenBag();
    UIManager::Instance().OpenWindow(UINameConst::UIPopupNoBackpack);
    home.bagHelpLevel = helpWasShown;
}

}
