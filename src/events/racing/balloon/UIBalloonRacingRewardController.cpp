#include "events/racing/balloon/UIBalloonRacingRewardController.h"

#include <utility>

#include "events/racing/balloon/CarRacingModel.h"
#include "events/racing/rounds/views/SpeedRaceOpenBox.h"
#include "services/audio/AudioManager.h"

namespace Game {

void UIBalloonRacingRewardController::PrivateAwake() {
    BindClick("Root/ButtonClose", [this] { GoToChest(); });
}

void UIBalloonRacingRewardController::OnOpen() {
    ShowBox(Child("Root/Box"), args.place);
    ShowSpeedRacePlace(*this, args.place);
    AudioManager::PlaySound(SoundId::GrandPrize);
}

bool UIBalloonRacingRewardController::OnBack() {
    GoToChest();
    return true;
}

void UIBalloonRacingRewardController::GoToChest() {
    if (std::exchange(isLeaving, true)) return;
    CarRacingModel* race = &CarRacingModel::Instance();
    auto goOn = [race] {
        race->Edition().events.award.Post();
        race->TryOpenMain();
    };
    race->GrantPrize(args.rewards);
    PrizeBoxArgs box = PrizeBoxArgs::Paid(args.rewards, args.place);
    box.collected = {race, goOn};
    if (UIWindow* main = UIManager::Instance().GetOpenedWindowByPath(race->Edition().windows.main))
        main->AnimCloseWindow();
    AnimCloseWindow({race, [race, box] { UIManager::OpenAt<SpeedRaceOpenBox>(race->Edition().windows.openBox, box); }});
}

}
