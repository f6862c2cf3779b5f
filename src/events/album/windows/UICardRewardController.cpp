#include "events/album/windows/UICardRewardController.h"

#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"

namespace Game {

namespace {

void ShowNextPrize() {
    CommonRewardManager::Instance().PopupCacheReward();
}

}

void UICardRewardController::PrivateAwake() {
    BindGoOn("Root/ButtonClose", [this] { Collect(); });
}

void UICardRewardController::OnOpen() {
    constexpr double secondsToLook = 1.5;
    if (!args.completed) return;
    if (args.completed->book) CardFace::ShowBook(Child("Root/CardBook/BGGroup"), *args.completed->book);
    prizes.clear();
    const ResList& rewards = args.completed->rewards;
    const std::vector<Node*> cells = CardFace::ShowRewards(Child("Root/RewardGroup/Item"), rewards);
    for (size_t i = 0; i < cells.size(); ++i) {
        RewardData& prize = prizes.emplace_back(RewardData::FromSlot(*cells[i]));
        prize.type = rewards[i].id;
        prize.num = rewards[i].count;
    }
    canGoOn = false;
    After(this, secondsToLook, [this] { canGoOn = true; });
}

void UICardRewardController::Collect() {
    Child("Root/ButtonClose").SetActive(false);
    FlyObjectManager::Instance().FlyObject(prizes, nullptr, ShowNextPrize);
    args.expected.Release();  // the flights hold the counters back from here on
    AnimCloseWindow(args.closed);
}

}
