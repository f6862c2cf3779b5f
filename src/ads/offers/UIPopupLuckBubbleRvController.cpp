#include "ads/offers/UIPopupLuckBubbleRvController.h"

#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdSceneOperations.h"
#include "common/time/TimeTexts.h"
#include "game/economy/ResData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/MergeManager.h"
#include "game/merge/screen/TakeOffer.h"
#include "game/rewards/Prize.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/Game.h"

namespace Game {

namespace {

// Frees the item just as the video button below the main board does.
void BreakBubble(MergeBoardEnum board, int cell) {
    MergeBoard* view = MergeBoard::Of(board);
    if (view && MergeManager::Instance().IsBubble(cell, board)) TakeOffer(*view, cell, /*byVideo=*/true);
}

}

void UIPopupLuckBubbleRvController::PrivateAwake() {
    Every(this, "UpdateCdTime", 0, 1, [this] { UpdateCdTime(); });
}

void UIPopupLuckBubbleRvController::OnOpen() {
    if (auto item = MergeManager::Instance().GetBoardItem(args.bubbleIndex, args.board))
        ShowPrize(Child("Root/ItemGroup/Item"), {item->id, 1});
    AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Open);

    auto onVideoEnd = [board = args.board, cell = args.bubbleIndex, window = Ref<UIWindow>(this)](bool watched) {
        MergeManager::Instance().ResumAllCdTime(board);
        if (!watched) return;
        BreakBubble(board, cell);
        if (!window) return;
        AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Operate);
        window->CloseNow();
    };
    UIAdRewardButton::CreateWithStandIn(
        Child("Root/WatchButton"),
        {.placement = ADConstDefine::RV_BUBBLE_OPEN,
         .style = UIAdRewardButton::ButtonStyle::Disable,
         .done = Unowned(onVideoEnd),
         .pressed = {this, [this] { MergeManager::Instance().PauseAllCdTime(args.board); }}},
        args.interstitial);
}

void UIPopupLuckBubbleRvController::UpdateCdTime() {
    if (args.bubbleIndex < 0) return;
    const int seconds = MergeManager::Instance().GetBubbleLeftCdTime(args.bubbleIndex, args.board);
    if (seconds <= 0) return CloseNow();
    Child<Text>("Root/TimeGroup/TimeText").SetText(TimeUtils::GetTimeString(seconds, /*shortStr=*/false));
}

void UIPopupLuckBubbleRvController::OnCloseWindow(bool) {
    AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Close,
                                                      AdLocalSkipScene::LuckBubble);
}

}
