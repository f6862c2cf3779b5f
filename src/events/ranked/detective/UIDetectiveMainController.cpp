#include "events/ranked/detective/UIDetectiveMainController.h"

#include "events/kit/views/ProgressBar.h"
#include "events/ranked/RankedModel.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "platform/animation/SkeletonView.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"

namespace Game {

void UIDetectiveMainController::PlaceFigure(int /*level*/) {
    const RankedModel& event = Owner<RankedModel>();
    Child("Root/Slider/Trough/Fill").Require<ProgressBar>()->Show(event.ToNextLevel());
    int prize = event.NextPrize();
    Child("Root/Slider/IconGroup").SetActive(prize != 0);
    if (prize != 0) Child<Image>("Root/Slider/IconGroup/Slot/Icon1").SetSprite(UserData::GetResourceIcon(prize));
    bool hasFoundPie = prize == 0;
    Figure().Child<SkeletonView>("").Set(0, hasFoundPie ? "Happy" : "Idle", /*loop=*/true);
    const bool isOnBoard = SceneFsm::Current() == StatusType::Game;
    Child("Root/Button").SetActive(!hasFoundPie && !isOnBoard);
    Child("Root/Hint").SetActive(!hasFoundPie && isOnBoard);
}

void UIDetectiveMainController::Climb(int level) {
    constexpr double joy = 1.5;
    Figure().Child<SkeletonView>("").Set(0, "Happy", /*loop=*/true);
    After(this, joy, [this, level] { PlaceFigure(level); });
}

}
