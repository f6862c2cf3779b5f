#include "events/hunts/pond/FishPondCleanupBoardItem.h"

#include <string>

#include "events/hunts/pond/FishPondCleanupModel.h"
#include "game/economy/UserData.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void FishPondCleanupBoardItem::SetData(const FishPondCleanupModel& pond, int cell) {
    model = &pond;
    index = cell;
    Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(pond.ItemOf(cell)));
    Child<Text>("Coupons/Text").SetText(Utils::FormatNumber(pond.GetFishTokenCount(cell)));
    Child<Animator>("").Play("idle");
    UpdateStatus();
}

void FishPondCleanupBoardItem::UpdateStatus() {
    const bool isRevealed = model->GetBoard()->isReveal, isTidy = model->IsTidy(index);
    const bool isAsking = isRevealed && !isTidy, isHave = isAsking && model->IsHave(model->ItemOf(index));
    Child("QuestionMark").SetActive(!isRevealed);
    Child("Finish").SetActive(isTidy);
    Child("BG").SetActive(!isTidy);
    Child("Icon").SetActive(isAsking);
    Child("BGGreen").SetActive(isHave);
    Child("Possess").SetActive(isHave);
    Child("Coupons").SetActive(isAsking && !isHave);
}

void FishPondCleanupBoardItem::ShowTidy() {
    for (const char* part : {"QuestionMark", "BG", "Icon", "BGGreen", "Possess", "Coupons"})
        Child(part).SetActive(false);
    Child("Finish").SetActive(true);
}

Routine FishPondCleanupBoardItem::PlayAni(std::string_view state) {
    auto& animator = Child<Animator>("");
    animator.Play(state);
    co_await Seconds(animator.CurrentLength());
}

}
