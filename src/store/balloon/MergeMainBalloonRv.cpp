#include "store/balloon/MergeMainBalloonRv.h"

#include "common/time/TimeTexts.h"
#include "game/merge/screen/MergeMainController.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "store/balloon/UIPopupLuckyBalloonController.h"

namespace Game {

MergeMainBalloonRv* MergeMainBalloonRv::Instance() {
    MergeMainController* screen = MergeMainController::Get();
    Node* node = screen ? screen->FindObj("Root/TaskList/Viewport/Content/LuckyBalloonBtn") : nullptr;
    return node ? node->Get<MergeMainBalloonRv>() : nullptr;
}

void MergeMainBalloonRv::OnCreate() {
    Child<Button>("").clicked.Add([] {
        if (LuckyBalloonModel::HasUnfinishedOffer())
            UIManager::Open<UIPopupLuckyBalloonController>({.offer = LuckyBalloonModel::UnfinishedOffer()});
    });
    RefreshTime();
    Every(this, "RefreshTime", 1, 1, [this] { RefreshTime(); });
}

// An offer does not expire while its window is open.
void MergeMainBalloonRv::RefreshTime() {
    const int64_t timeLeft = LuckyBalloonModel::UnfinishedTimeLeft();
    GetNode().SetActive(timeLeft > 0);
    if (timeLeft > 0)
        Child<Text>("Root/TimeGroup/TimeText").SetText(CommonUtils::IconTimeStr(timeLeft));
    else if (LuckyBalloonModel::HasUnfinishedOffer() && !UIManager::Opened<UIPopupLuckyBalloonController>())
        LuckyBalloonModel::DropUnfinishedOffer();
}

}
