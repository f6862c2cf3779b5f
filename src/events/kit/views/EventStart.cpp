#include "events/kit/views/EventStart.h"

#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void EventStart::PrivateAwake() {
    EventNotice::PrivateAwake();
    buttonText = Child<Text>("Root/Button/Text").GetText();
}

void EventStart::ShowPhase() {
    bool isPreview = Owner().Phase() == EventPhase::Preview;
    Child("Root/Soon").SetActive(isPreview);
    Child("Root/Steps").SetActive(!isPreview);
    Child<Text>("Root/Button/Text").SetText(isPreview ? Localized("UI_button_ok") : buttonText);
}

void EventStart::OnTimeUp() {
    if (!Owner().IsRunning()) return EventNotice::OnTimeUp();
    ShowPhase();
}

void EventStart::OnButton() {
    AnimCloseWindow(Owner().IsRunning() ? Starter() : Callback<>());
}

}
