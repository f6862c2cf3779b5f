#pragma once
#include "events/kit/boards/BoardWindow.h"

namespace Game {

// A small board on which odd tools merge into a saw. Nothing opens it in play.
class UIPopupNewbieRoomMergeBoardController : public BoardWindow {
public:
    static constexpr int Saw = 2206105;
    void OnUseItem(int cell);  // the saw is the player's already

private:
    BoardPlace BoardInUse() const override { return {MergeBoardEnum::NewbieRoom, "Root/Middle/MergeMian/Board"}; }
    Basket Waiting() const override;
    int FirstCell() const override { return 0; }
    void OnNewItem(const CellChange&) override { RefreshKnife(); }
    void PrivateAwake() override;
    void OnOpen() override;
    void RefreshKnife();
};

}
