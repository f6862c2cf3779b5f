#pragma once
#include <string_view>

#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

struct CellChange;
class MergeBoard;

// The bag beside the main board: a tap opens it, and what is dropped on it goes in. It asks to be noticed when the
// board is full.
class BagButton : public Component {
public:
    void Bind(MergeBoard& view);
    void Refresh();  // it is not there before its level
    void PlayBagAnim(std::string_view state);

    void OnShow() override { Refresh(); }

private:
    void OnDragIn(Node* belowFinger);
    void OnDrop(Node* belowFinger);
    void OnBoardChanged(const CellChange& change);
    void Swell(bool isAwaiting);
    bool IsHeldFree() const;  // a usable item of the board is in the hand

    Ref<MergeBoard> board;
};

}
