#include "game/merge/board/MergeBoardFullController.h"

#include "common/view/ScreenShape.h"
#include "game/merge/board/MergePromptManager.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Layout.h"
#include "platform/widgets/Text.h"
#include "services/view/PlayAnimation.h"
#include "ui/windows/UIRoot.h"

namespace Game {

void MergeBoardFullController::OnOpen() {
    constexpr float margin = 16, rise = 88;  // as far as the words move up before they fade
    MergePromptManager::Place(GetNode(), args.position, args.scale);
    Child<Text>("Text").SetText(args.content);
    RebuildNow(GetNode());
    UIRoot::Instance().FitUIPos(&GetNode(), ScreenShape::BelowNotch() + margin + rise, margin, margin, margin);
    Start(this, CommonUtils::PlayAnimation(&Child<Animator>(""), "appear", "", [this] { CloseWindowWithinUIMgr(); }));
}

}
