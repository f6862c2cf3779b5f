#include "events/racing/order/OrderRacingHeadItem.h"

#include "game/rewards/FlyObjectManager.h"
#include "platform/animation/Animator.h"
#include "platform/core/Random.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

void OrderRacingHeadItem::Init(const Racer& racer, bool isShown) {
    Child("Root/Mine").SetActive(racer->isMe);
    Child("Root/Other").SetActive(!racer->isMe);
    auto head =
        HeadIconUtils::GetHeadIcon(racer->isMe ? HeadIconUtils::GetMyViewState() : HeadIconUtils::GetViewState(*racer));
    if (head) Child<Image>(racer->isMe ? "Root/Mine/Head" : "Root/Other/Head").SetSprite(head);
    Show(isShown);
}

void OrderRacingHeadItem::Show(bool isShown) {
    GetNode().Require<CanvasGroup>()->SetAlpha(isShown ? 1 : 0);
}

void OrderRacingHeadItem::DoFallAnim() {
    constexpr float slowly = 0.5f;
    auto& animator = Child<Animator>("");
    animator.speed = slowly;
    animator.Play(Random::Shared().Int(0, 4) == 3 ? "Disappear_01" : "Disappear_02");
}

float OrderRacingHeadItem::FlightScale() const {
    return GetNode().WorldScale().x / FlyObjectManager::Instance().EffectRoot().WorldScale().x;
}

}
