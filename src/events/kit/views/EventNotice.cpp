#include "events/kit/views/EventNotice.h"

#include "framework/SceneFsm.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"

namespace Game {

void EventNotice::PrivateAwake() {
    BindClick("Root/Button", [this] { OnButton(); });
}

void EventNotice::OnOpen() {
    if (!args.rewards.empty()) Child<RewardRow>("Root/Rewards").Show(args.rewards, {.info = PrizeInfo::Source});
}

void EventNotice::GoToBoard() {
    if (SceneFsm::Current() != StatusType::Game) SceneFsm::Get()->TransitionGame(/*isMain=*/true);
}

}
