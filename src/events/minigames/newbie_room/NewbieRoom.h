#pragma once
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "events/minigames/newbie_room/NewbieRoomModel.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

class NewbieRoomDragItem;
class UINewbieRoomMainController;

// The attic in the main window: its pieces, the crate with the saws, and the piece that lies loose in it.
class NewbieRoom : public Component {
public:
    void Init(UINewbieRoomMainController& mainWindow);
    void RefreshRoomBtnStatus();  // shows how many saws there are
    void InitBoxStatus();
    Node& RoomButton() const;
    void CheckEnd();  // shows the whole attic once its last piece is in place

private:
    std::vector<Node*> ViewsOf(const Config::NewbieRoomNode& piece) const;
    std::vector<Node*> CurrentViews() const;
    void InitPieces();
    void InitVideoButton();

    void OnRoomBtn();
    Routine OpenBox();

    void OnPieceLifted();
    void OnPieceMoved(bool isInPlace);
    void OnPieceReturned();
    Routine PlacePiece();
    Routine ShowFinishAni();

    Ref<UINewbieRoomMainController> window;
    Ref<NewbieRoomDragItem> loosePiece;
    Busy carrying;  // the piece, until what it brings has been shown
};

}
