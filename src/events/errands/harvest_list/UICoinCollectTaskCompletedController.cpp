#include "events/errands/harvest_list/UICoinCollectTaskCompletedController.h"

#include <utility>

#include "events/errands/harvest_list/CoinCollectTaskItem.h"
#include "platform/scene/Node.h"

namespace Game {

void UICoinCollectTaskCompletedController::OnOpen() {
    if (args.prize) untold.push_back(std::exchange(args, {}));
    if (!telling.IsRunning()) telling = Start(this, TellAll());
}

Routine UICoinCollectTaskCompletedController::TellAll() {
    while (!untold.empty()) {
        FinishedHarvestTask news = std::move(untold.front());
        untold.pop_front();
        auto* row = Child("Root").Require<CoinCollectTaskItem>();
        row->Init(news.task);
        co_await row->PerformCompletedTask(news.oldValue, *news.prize);
    }
    AnimCloseWindow();
}

}
