#pragma once
#include "framework/Game.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Game {

class MergeBoard;

// The button with the items that wait for a free cell of the main board: it shows the first one and how many there are,
// and each tap puts one onto the board. It is there only while something waits. Rewards fly to it, and count when they
// have landed.
//
//   node->Attach<RewardQueueButton>()->Bind(board);
class RewardQueueButton : public Component {
public:
    void Bind(MergeBoard& view);
    void Refresh();
    void OnClickRewardBtn();  // takes the first item
    MergeItemPtr First() const { return Landed().first; }

private:
    struct Items {
        MergeItemPtr first;
        int count = 0;
    };
    Items Landed() const;
    void RefreshSoon();
    void Await();

    Ref<MergeBoard> board;
    TimerHandle refreshing;
};

}
