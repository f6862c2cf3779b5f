#include "events/racing/energy/Game_EnergyRace.h"

#include <string>
#include <utility>

#include "events/racing/RaceEvents.h"
#include "events/racing/energy/EnergyRaceModel.h"
#include "events/racing/rounds/views/SpeedRaceIcons.h"
#include "framework/SceneFsm.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/windows/UIManager.h"

namespace Game {

void Game_EnergyRace::OnBound() {
    EventEnum::ENERGY_RACING_SCORE_UPDATE.Listen({this, &Game_EnergyRace::ScoreUpdate});
}

void Game_EnergyRace::OnTick() {
    Owner<EnergyRaceModel>().TimeCheckRacingEnding();
}

void Game_EnergyRace::ScoreUpdate() {
    const EnergyRaceModel& climb = Owner<EnergyRaceModel>();
    bool isOnLevel = !climb.CanJoin();
    ShowRaceBar(*this, isOnLevel);
    Child("Root/Places").SetActive(isOnLevel);
    if (!isOnLevel) return;
    int free = climb.GetFreePlaces();
    Child<Text>("Root/Places/CountText").SetText(Utils::FormatNumber(free));
    if (std::exchange(lastPlaces, free) != free) WarnOfFullBale(free);
}

void Game_EnergyRace::WarnOfFullBale(int free) {
    const EnergyRaceModel& climb = Owner<EnergyRaceModel>();
    int half = (climb.GetProgress().need + 1) / 2;
    if (free > half || !climb.IsJoinRacing() || SceneFsm::Current() != StatusType::Game) return;
    if (UIManager::Instance().CanShowOtherWindows())
        UIPopupHintTipsController::ShowTips(Localized("ui_energyrace_left_desc", free));
}

}
