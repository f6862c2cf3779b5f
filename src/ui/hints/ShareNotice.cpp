#include "framework/Feature.h"
#include "platform/device/services/ShareSheet.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"

namespace Game {

// Stands in for the share sheet of a phone.
void AddShareNotice(Feature& feature) {
    feature.OnInit([] {
        ShareSheet::Get().onShown.Add([](const ShareSheet::Request& request) {
            Sdk::EventManager::Trigger(
                Sdk::ConfirmWindowEvent{.descString = request.title + "\n" + request.text + "\n" + request.file});
        });
    });
}

}
