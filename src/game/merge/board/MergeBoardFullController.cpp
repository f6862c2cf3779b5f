#include "game/merge/board/MergeBoardFullController.h"

#include "platform/animation/Animator.h"
#include "platform/scene/Layout.h"
#include "platform/widgets/Text.h"
#include "services/view/PlayAnimation.h"

namespace Game {

void MergeBoardFullController::PlayAnim(const std::string& content, std::function<void()> endCall) {
    auto* animator = GetNode().Get<Animator>();
    if (!animator) return endCall();
    if (auto* text = GetItem<Text>("Text")) text->SetText(content);
    RebuildNow(GetNode());
    Start(this, CommonUtils::PlayAnimation(animator, "appear", "", std::move(endCall)));
}

}
