// Joins Under the Counter to the game.
#include "events/offers/mystery/MysteryGiftModel.h"
#include "events/offers/mystery/UIPopupMysteryGiftPackController.h"
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/PlayersWindow.h"

namespace Game {

void AddMysteryGift(Feature& feature) {
    feature.Window<UIPopupMysteryGiftPackController>(UINameConst::UIPopupMysteryGift, {.itemId = 11211});
    feature.Add(PlayersWindow{std::string(UINameConst::UIPopupMysteryGift)});
    feature.Add(AutoPopUp{.name = "UIPopupMysteryGiftPackController.CanShowUI",
                          .popAction = UIPopupMysteryGiftPackController::CanShowUI});
    SceneHooks::Instance().loggedIn.Add(LoginStep::Other,
                                        {&MysteryGiftModel::Instance(), &MysteryGiftModel::BeginWait});
}

}
