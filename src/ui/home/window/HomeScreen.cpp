// Registers the home window and offers its places to the event icons.
#include "events/core/slots/HomeSlots.h"
#include "framework/Feature.h"
#include "ui/home/entries/Aux_RemoveAds.h"
#include "ui/home/entries/Aux_StarBox.h"
#include "ui/home/window/UIHomeMainController.h"
#include "ui/windows/UINameConst.h"

namespace Game {
namespace {

class HomeWindowSlots : public HomeSlots {
    Node* Parent(Slot slot) const override {
        using Home = UIHomeMainController;
        if (!Home::mainController) return nullptr;
        if (slot == Slot::CardButton) return Home::mainController->MainCardBtnParentTransform();
        SuperMainController* bar =
            Home::GetAuxController(slot == Slot::Left ? Home::AuxUIType::Left : Home::AuxUIType::Right);
        return bar ? bar->GetTransform() : nullptr;
    }
};

}

void AddHomeScreen(Feature& feature) {
    RegisterComponents<Aux_RemoveAds, Aux_StarBox>();
    feature.Window<UIHomeMainController>(UINameConst::UIMainHome);
    feature.Provide<HomeWindowSlots>();
}

}
