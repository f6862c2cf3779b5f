#include "game/merge/popups/Bag.h"

#include "game/merge/popups/UIPopupMergePackageController.h"
#include "game/merge/popups/UIPopupNoBackpackController.h"
#include "sdk/storage/records/Home.h"

namespace Game {

void OpenBag(BagType area) {
    UIManager::Open<UIPopupMergePackageController>({area});
}

void TapBag() {
    constexpr int helpIsDue = 1, helpWasShown = 2;
    auto& home = SavedHome();
    if (home.bagHelpLevel != helpIsDue) return OpenBag();
    UIManager::Open<UIPopupNoBackpackController>();
    home.bagHelpLevel = helpWasShown;
}

}
