#pragma once

#include "common/events/PlacedCallbacks.h"
#include "platform/core/Callback.h"
#include "ui/windows/Window.h"

namespace Game {

class MergeBoard;
class MergeClickTips;

// The merge screen: the main board, the customers above it, and the bar below. Made at start and kept; it hears what
// happens on the board while it is hidden, too.
//
// Features that have something on the screen put it there when it is made:
//
//   MergeMainController::made.Add(10, [](MergeMainController& screen) {
//       screen.Child("Root/TaskList").Attach<OrderStrip>();
//   });
class MergeMainController : public Window<> {
public:
    static MergeMainController* Get();  // none before it is made
    // Places: 10 orders, 20 balloon, 30 star journey, 40 combo.
    static inline PlacedCallbacks<MergeMainController&> made;
    // How many things on the lane the player could build now.
    static inline Query<int> countAffordable;

    MergeBoard* Board() const { return board.Get(); }
    MergeClickTips* Bar() const { return bar.Get(); }

    // "appear" or "disappear", for the way from and to the lane.
    void PlayAnimation(bool isAppear, Callback<> callBack);
    void UpdateTaskRedPoint();

    void PrivateAwake() override;
    void OnActivateWindow() override;

private:
    void GoHome();

    Ref<MergeBoard> board;
    Ref<MergeClickTips> bar;
};

}
