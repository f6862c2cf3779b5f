#include "events/kit/views/ClaimIcon.h"

#include <string_view>
#include <utility>

#include "common/view/ScrollTo.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ScrollView.h"

namespace Game {

void ClaimIcon::OnBound() {
    Child<Button>("Root/Button").clicked.Add({this, [this] { Claim(); }});
}

void ClaimIcon::OnRefresh() {
    constexpr float seconds = 0.3f;
    bool canClaim = CanClaim();
    Child("Root/Button").SetActive(canClaim);
    if (auto* picture = Child("Root/ItemIcon").Get<Animator>()) {
        std::string_view state = canClaim ? "due" : "idle";
        if (picture->CurrentState() != state) picture->Play(state);
    }
    if (std::exchange(couldClaim, canClaim) || !canClaim) return;
    if (auto* strip = GetNode().GetInParents<ScrollView>())
        CommonUtils::ScrollViewMoveTarget(*strip, GetNode(), *strip->Viewport(), {}, seconds);
}

}
