#include "liveops/slots/Aux_ItemBase.h"

namespace Game {

void Aux_ItemBase::OnCreate() {
    button = GetNode().Get<Button>();
    if (button) button->clicked.Add({this, &Aux_ItemBase::OnButtonClick});
}

}
