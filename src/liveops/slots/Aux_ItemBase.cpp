#include "liveops/slots/Aux_ItemBase.h"

#include "services/audio/AudioManager.h"

namespace Game {

void Aux_ItemBase::OnCreate() {
    button = GetNode().Get<Button>();
    if (button) button->clicked.Add({this, &Aux_ItemBase::OnButtonClick});
}

void Aux_ItemBase::OnButtonClick() {
    AudioManager::PlaySound("sfx_button_m");
}

}
