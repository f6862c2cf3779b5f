#include "events/kit/views/EventStart.h"

#include "platform/scene/Node.h"
#include "services/localization/LocalizeText.h"

namespace Game {

void EventStart::PrivateAwake() {
    EventNotice::PrivateAwake();
    buttonText = Child("Root/Button/Text").Require<LocalizeText>()->GetTerm();
}

void EventStart::ShowPhase() {
    bool isPreview = Owner().Phase() == EventPhase::Preview;
    Child("Root/Soon").SetActive(isPreview);
    Child("Root/Steps").SetActive(!isPreview);
    Child("Root/Button/Text").Require<LocalizeText>()->SetTerm(isPreview ? "UI_button_ok" : buttonText);
}

void EventStart::OnTimeUp() {
    if (!Owner().IsRunning()) return EventNotice::OnTimeUp();
    ShowPhase();
}

void EventStart::OnButton() {
    AnimCloseWindow(Owner().IsRunning() ? Starter() : Callback<>());
}

}
