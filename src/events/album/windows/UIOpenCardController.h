#pragma once
#include <vector>

#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/CardFace.h"
#include "ui/windows/Window.h"

namespace Game {

struct OpenCardArgs {
    OpenedCardPackage package;
    Callback<> closed;
};

// Shows what came out of a pack: the cards jump out one by one, and a tap sends them into the album.
class UIOpenCardController : public Window<OpenCardArgs> {
public:
    void ClickUIMask() override {}

private:
    void PrivateAwake() override;
    void OnOpen() override;

    void LayOutCards();
    Routine PlayOpening();
    void PopOut(Node& slot);
    Routine Collect();
    Routine FlyIntoAlbum(Ref<Node> slot, Vec3 target);

    std::vector<Node*> slots;  // in the order in which they are shown
};

}
