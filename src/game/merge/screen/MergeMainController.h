#pragma once

#include "platform/core/Callback.h"
#include "ui/windows/Window.h"

namespace Game {

class MergeBoard;
class MergeClickTips;

// The merge screen: the main board, the customers above it, and the bar below. Made at start and kept; it hears what
// happens on the board while it is hidden, too.
//
// Features attach their own views to it in BoardHooks::screenMade.
class MergeMainController : public Window<> {
public:
    static MergeMainController* Get();  // none before it is made

    MergeBoard* Board() const { return board.Get(); }
    MergeClickTips* Bar() const { return bar.Get(); }
    Node& BagButtonNode() const;
    Node& BackDecoGuideObj() const;  // the tutorial's arrow over the home button
    bool RewardItemIsShow() const;

    // "appear" or "disappear", for the way from and to the lane.
    void PlayAnimation(bool isAppear, Callback<> callBack);
    void UpdateTaskRedPoint();
    void GoHome();              // unless the tutorial keeps the player on the board
    Vec3 RevealRewardButton();  // scrolls the order strip to it and returns its world position

    void PrivateAwake() override;
    void OnActivateWindow() override;

private:
    Ref<MergeBoard> board;
    Ref<MergeClickTips> bar;
    Ref<Node> rewardButton;
};

}
