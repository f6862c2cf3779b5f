#include "events/racing/rounds/views/SpeedRaceOpenBox.h"

#include <string>

#include "events/racing/rounds/SpeedRaceModel.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

void ShowSpeedRacePlace(const Component& window, int place) {
    Node& view = window.GetNode();
    view.Child<Text>("Root/Text")
        .SetText(
            LocalizationManager::Instance().GetLocalizedStringWithFormats("speed_race_place", std::to_string(place)));
    if (auto head = HeadIconUtils::GetMyHead()) view.Child<Image>("Root/Player/Head").SetSprite(head);
}

void SpeedRaceOpenBox::OnOpen() {
    PrizeBox::OnOpen();
    ShowSpeedRacePlace(*this, args.look);
    if (auto sound = Owner<SpeedRaceModel>().Edition().boxSound) AudioManager::PlaySound(*sound);
}

// The main window leaves first, because it hides the counters and icons that the prize flies to.
void SpeedRaceOpenBox::OnCollect() {
    if (UIWindow* main = UIManager::Instance().GetOpenedWindowByPath(Owner<SpeedRaceModel>().Edition().windows.main))
        main->AnimCloseWindow();
}

}
