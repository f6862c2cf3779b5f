#include "events/racing/balloon/UIBalloonRacingRewardController.h"

#include "events/racing/balloon/CarRacingModel.h"
#include "events/racing/rounds/views/SpeedRaceOpenBox.h"
#include "services/audio/AudioManager.h"

namespace Game {

void UIBalloonRacingRewardController::PrivateAwake() {
    BindClick("Root/ButtonClose", [this] { GoToChest(); });
}

void UIBalloonRacingRewardController::OnOpen() {
    ShowSpeedRacePlace(*this, args.place, "Root/Box");
    AudioManager::PlaySound(SoundId::GrandPrize);
}

bool UIBalloonRacingRewardController::OnBack() {
    GoToChest();
    return true;
}

void UIBalloonRacingRewardController::GoToChest() {
    CarRacingModel* race = &CarRacingModel::Instance();
    auto goOn = [race] {
        race->Edition().events.award.Post();
        race->TryOpenMain();
    };
    SpeedRaceBoxArgs box{
        .rewards = args.rewards, .place = args.place, .grant = Grant::Now, .animEndCall = {race, goOn}};
    if (UIWindow* main = UIManager::Instance().GetOpenedWindowByPath(race->Edition().windows.main))
        main->AnimCloseWindow();
    AnimCloseWindow({race, [race, box] { UIManager::OpenAt<SpeedRaceOpenBox>(race->Edition().windows.openBox, box); }});
}

}
