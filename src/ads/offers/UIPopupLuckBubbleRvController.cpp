#include "ads/offers/UIPopupLuckBubbleRvController.h"

#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdSceneOperations.h"
#include "common/time/TimeTexts.h"
#include "game/merge/model/MergeManager.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/merge/screen/TakeOffer.h"
#include "game/rewards/Prize.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/Game.h"

namespace Game {

namespace {

// Frees the item just as the video button below the board does.
void BreakBubble(int cell) {
    MergeMainController* screen = MergeMainController::Get();
    if (screen && MergeManager::Instance().IsBubble(cell, MergeBoardEnum::Main))
        TakeOffer(*screen->Board(), cell, /*byVideo=*/true);
}

}

void UIPopupLuckBubbleRvController::PrivateAwake() {
    Every(this, "UpdateCdTime", 0, 1, [this] { UpdateCdTime(); });
}

void UIPopupLuckBubbleRvController::OnOpen() {
    if (auto item = MergeManager::Instance().GetBoardItem(args.bubbleIndex, MergeBoardEnum::Main))
        ShowPrize(Child("Root/ItemGroup/Item"), {item->id, 1});
    AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Open);

    auto onVideoEnd = [cell = args.bubbleIndex, window = Ref<UIWindow>(this)](bool watched) {
        MergeManager::Instance().ResumAllCdTime(MergeBoardEnum::Main);
        if (!watched) return;
        BreakBubble(cell);
        if (!window) return;
        AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Operate);
        window->CloseNow();
    };
    UIAdRewardButton::CreateWithStandIn(
        Child("Root/WatchButton"),
        {.placement = ADConstDefine::RV_BUBBLE_OPEN,
         .style = UIAdRewardButton::ButtonStyle::Disable,
         .done = Unowned(onVideoEnd),
         .pressed = [] { MergeManager::Instance().PauseAllCdTime(MergeBoardEnum::Main); }},
        args.interstitial);
}

void UIPopupLuckBubbleRvController::UpdateCdTime() {
    if (args.bubbleIndex < 0) return;
    const int seconds = MergeManager::Instance().GetBubbleLeftCdTime(args.bubbleIndex, MergeBoardEnum::Main);
    if (seconds <= 0) return CloseNow();
    Child<Text>("Root/TimeGroup/TimeText").SetText(TimeUtils::GetTimeString(seconds, /*shortStr=*/false));
}

void UIPopupLuckBubbleRvController::OnCloseWindow(bool) {
    AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Close,
                                                      AdLocalSkipScene::LuckBubble);
}

}
