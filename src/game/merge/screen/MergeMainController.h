#pragma once
#include "ui/windows/UIWindow.h"

namespace Game {

class MergeBoard;

// The merge screen: the main board, the customers above it, and the bar below. Made at start and kept; it hears what
// happens on the board while it is hidden, too.
class MergeMainController : public UIWindowController {
public:
    static MergeMainController* Get();  // none before it is made

    MergeBoard* Board() const { return board.Get(); }

    void PrivateAwake() override;

private:
    Ref<MergeBoard> board;
};

}
