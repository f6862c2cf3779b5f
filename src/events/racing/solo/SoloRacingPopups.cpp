#include "events/racing/solo/SoloRacingPopups.h"

#include "events/kit/guides/WindowLessons.h"
#include "events/racing/solo/SoloRacingConfigManager.h"
#include "events/racing/solo/SoloRacingModel.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void UIPopupSoloRacingStartController::PrivateAwake() {
    EventNotice::PrivateAwake();
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* button = &Child("Root/Button");
    guide.RegisterTarget(SoloRacingItemResource, &Child("Root/Help/BG1"));
    guide.RegisterTarget(SoloRacingPlay, button, {.topLayers = {button}});
}

void UIPopupSoloRacingStartController::OnOpen() {
    if (const SoloRacingModel::Row* race = SoloRacingModel::Instance().NextRace()) {
        Child<RewardRow>("Root/Rewards").Show(SoloRacingModel::RewardsOf(race));
        Child<Text>("Root/Help/BG1/Target").SetText(Localized("solo_race_target", int{race->Collect}));
    }
    TeachAfter(*this, 0.5, [] { GuideSubSystem::Instance().Trigger(SoloRacingStart); });
}

void UIPopupSoloRacingStartController::OnButton() {
    AnimCloseWindow([] {
        SoloRacingModel::Instance().JoinOrInitRacing();
        SoloRacingModel::Instance().TryOpenMain();
    });
}

bool UIPopupSoloRacingFailController::OnBack() {
    OnButton();
    return true;
}

void UIPopupSoloRacingEndController::OnOpen() {
    StorageSoloRacing& record = SoloRacingModel::Instance().Storage();
    record.isShowEnd = true;

    // Whoever has won nothing is not told so on a golden card.
    constexpr float rowHeight = 124;
    Node &frame = Child("Root"), &wins = Child("Root/Wins");
    const bool hasWon = record.awardList.Count() > 0;
    if (wins.IsActiveSelf() != hasWon) frame.SetSize(frame.Size() + Vec2{0, hasWon ? rowHeight : -rowHeight});
    wins.SetActive(hasWon);
    Child<Text>("Root/Wins/Text").SetText(Localized("solo_race_wins", record.awardList.Count()));
}

}
