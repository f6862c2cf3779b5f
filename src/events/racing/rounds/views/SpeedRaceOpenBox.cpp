#include "events/racing/rounds/views/SpeedRaceOpenBox.h"

#include <string>
#include <utility>

#include "events/racing/rounds/SpeedRaceModel.h"
#include "framework/Registry.h"
#include "platform/core/Format.h"
#include "platform/scene/LayoutGroup.h"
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

void ShowRosettes(const Component& window, const std::vector<int>& looks) {
    constexpr size_t inRow = 6;
    Node &frame = window.Child("Root"), &rows = window.Child("Root/RewardGroup");
    Node &first = rows.Child("1-6"), &second = rows.Child("7-12");
    Node* sample = first.Find("RewardNode");
    if (!sample) return;  // the view is broken
    for (const Node* row : {&first, &second})
        for (Node* old : row->Children()) old->SetActive(false);
    for (size_t i = 0; i < looks.size(); ++i) {
        Node& row = i < inRow ? first : second;
        const std::string name = Format("Rosette{0}", i + 1);
        Node* rosette = row.Find(name);
        if (!rosette) {
            rosette = Node::Copy(*sample, &row);
            rosette->SetName(name);
        }
        rosette->SetActive(true);
        ShowLook(*rosette, looks[i]);
    }

    const auto* column = rows.Get<LayoutGroup>();
    const float rowHeight = sample->Size().y + (column ? column->GetRules().spacing.y : 0);
    for (auto [row, isNeeded] : {std::pair(&first, !looks.empty()), std::pair(&second, looks.size() > inRow)}) {
        if (row->IsActiveSelf() != isNeeded) frame.SetSize(frame.Size() + Vec2{0, isNeeded ? rowHeight : -rowHeight});
        row->SetActive(isNeeded);
    }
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
