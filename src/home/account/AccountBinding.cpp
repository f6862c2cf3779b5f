// The ways to tie a player's progress to something outside the device: a social account or an e-mail address.
#include "framework/Feature.h"
#include "home/account/FaceBookSubSystem.h"
#include "home/account/Home_BindEmail.h"
#include "home/account/UIPopupBindEmailController.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void AddAccountBinding(Feature& feature) {
    feature.SubSystem<FaceBookSubSystem>(SubSystemOrder::FaceBookSubSystem);
    feature.Window<UIPopupBindEmailController>(UINameConst::UIPopupBindEmail);
    feature.Add(AutoPopUp{.name = "UIPopupBindEmailController.CanShow",
                          .popAction = UIPopupBindEmailController::CanShow,
                          .needsNoEvent = true});
    feature.Add(DynamicEntry::Of<Home_BindEmail>("Dc_HomeBindEmail", EntryPlace::RightBar,
                                                 "Prefabs/Home/DynamicHome_BindEmail",
                                                 UIPopupBindEmailController::CanShowBindEmailButton));
}

}
