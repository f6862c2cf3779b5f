#include "events/offers/progress/UIPopupGiftBagProgressTaskCompletedController.h"

#include "events/offers/progress/GiftBagProgressModel.h"
#include "events/offers/progress/GiftBagProgressTaskItem.h"
#include "platform/scene/Node.h"

namespace Game {

void UIPopupGiftBagProgressTaskCompletedController::OnOpen() {
    if (args.task) untold.push_back(args);
    if (!telling.IsRunning()) telling = Start(this, TellAll());
}

// A change of scene may cut the notice short.
void UIPopupGiftBagProgressTaskCompletedController::OnHide() {
    untold.clear();
    GiftBagProgressModel::Instance().IsTextAnim = false;
}

Routine UIPopupGiftBagProgressTaskCompletedController::TellAll() {
    while (!untold.empty()) {
        FinishedGrowingTask news = untold.front();
        untold.pop_front();
        Node &plain = Child("Root/Task"), &timed = Child("Root/TimeTask");
        plain.SetActive(!news.task->IsTimed());
        timed.SetActive(news.task->IsTimed());
        auto* row = (news.task->IsTimed() ? timed : plain).Require<GiftBagProgressTaskItem>();
        row->Init(*news.task);
        co_await row->PerformCompletedTask(news.oldValue, news.newValue);
    }
    GiftBagProgressModel::Instance().IsTextAnim = false;
    AnimCloseWindow();
}

}
