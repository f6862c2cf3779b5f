#include "events/racing/rounds/views/SpeedRaceOpenBox.h"

#include <string>

#include "events/racing/rounds/SpeedRaceModel.h"
#include "framework/Registry.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

void ShowSpeedRacePlace(const Component& window, int place) {
    Node& view = window.GetNode();
    view.Child<Text>("Root/Text").SetText(Localized("speed_race_place", Utils::FormatNumber(place)));
    if (auto head = HeadIconUtils::GetMyHead()) view.Child<Image>("Root/Player/Head").SetSprite(head);
}

void RacePrizeBox::OnOpen() {
    PrizeBox::OnOpen();
    ShowSpeedRacePlace(*this, args.look);
}

// The race's other windows leave first, because they hide the counters and icons that the prize flies to.
void RacePrizeBox::OnCollect() {
    for (UIWindow* window : UIManager::Instance().ShownWindows()) {
        const EventWindowRow* row = Registry<EventWindowRow>::Find(&EventWindowRow::path, window->WindowName());
        if (window != this && row && row->event == &Owner()) window->AnimCloseWindow();
    }
}

void SpeedRaceOpenBox::OnOpen() {
    RacePrizeBox::OnOpen();
    if (auto sound = Owner<SpeedRaceModel>().Edition().boxSound) AudioManager::PlaySound(*sound);
}

}
