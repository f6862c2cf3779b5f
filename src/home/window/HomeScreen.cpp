// Registers the home window and offers its places to the event icons.
#include "framework/Feature.h"
#include "home/entries/Aux_RemoveAds.h"
#include "home/entries/Aux_StarBox.h"
#include "home/window/UIHomeMainController.h"
#include "liveops/entries/EntryPlaces.h"
#include "ui/windows/UINameConst.h"

namespace Game {
namespace {

Node* SideBarContent(UIHomeMainController::AuxUIType side) {
    SuperMainController* bar =
        UIHomeMainController::mainController ? UIHomeMainController::GetAuxController(side) : nullptr;
    return bar ? bar->GetTransform() : nullptr;
}

Node* CardButtonHolder() {
    const auto& home = UIHomeMainController::mainController;
    return home ? home->MainCardBtnParentTransform() : nullptr;
}

}

void AddHomeScreen(Feature& feature) {
    RegisterComponents<Aux_RemoveAds, Aux_StarBox>();
    feature.Window<UIHomeMainController>(UINameConst::UIMainHome);
    feature.Add(EntryHost{EntryPlace::LeftBar, [] { return SideBarContent(UIHomeMainController::AuxUIType::Left); }});
    feature.Add(EntryHost{EntryPlace::RightBar, [] { return SideBarContent(UIHomeMainController::AuxUIType::Right); }});
    feature.Add(EntryHost{EntryPlace::CardButton, CardButtonHolder});
}

}
