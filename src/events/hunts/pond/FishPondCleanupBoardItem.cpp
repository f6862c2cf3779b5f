#include "events/hunts/pond/FishPondCleanupBoardItem.h"

#include <string>

#include "events/hunts/pond/FishPondCleanupModel.h"
#include "game/economy/UserData.h"
#include "platform/animation/Animator.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void FishPondCleanupBoardItem::SetData(const FishPondCleanupModel& pond, int cell) {
    model = &pond;
    index = cell;
    Child<Animator>("").Play("idle");
    UpdateStatus();
}

// Another run may have taken the place of this one during an animation. Its ponds are not there yet.
void FishPondCleanupBoardItem::UpdateStatus() {
    constexpr float outOfReach = 0.8f;
    if (!model->GetBoard()) return;
    const bool isRevealed = model->GetBoard()->isReveal, isTidy = model->IsTidy(index);
    const bool isAsking = isRevealed && !isTidy, isHave = isAsking && model->IsHave(model->ItemOf(index));
    const bool ownsLilies = UserData::Instance().CanAfford(UserData::Fishpond_token, 1);
    Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(model->ItemOf(index)));
    Child<Text>("Coupons/Text").SetText(Utils::FormatNumber(model->GetFishTokenCount(index)));
    Child("QuestionMark").SetActive(!isRevealed);
    Child("Finish").SetActive(isTidy);
    Child("BG").SetActive(!isTidy);
    Child("Icon").SetActive(isAsking);
    Child("Icon").Require<CanvasGroup>()->SetAlpha(isHave || model->CanPayWithLilies(index) ? 1 : outOfReach);
    Child("BGGreen").SetActive(isHave);
    Child("Possess").SetActive(isHave);
    Child("Coupons").SetActive(isAsking && !isHave && ownsLilies && model->GetFishTokenCount(index) > 0);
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

Routine FishPondCleanupBoardItem::LiftFog() {
    co_await PlayAni("QuestionMark_disappear");
    UpdateStatus();
}

}
