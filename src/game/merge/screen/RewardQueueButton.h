#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Game {

class MergeBoard;

// The button with the items that wait for a free cell of the main board: it shows the first one and how many there are,
// and each tap puts one onto the board. It is there only while something waits. Rewards fly to it.
//
//   node->Attach<RewardQueueButton>()->Bind(board);
class RewardQueueButton : public Component {
public:
    void Bind(MergeBoard& view);
    void Refresh();
    void OnClickRewardBtn();  // takes the first item

private:
    Ref<MergeBoard> board;
};

}
