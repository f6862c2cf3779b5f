#include "events/racing/mole/UIMoleBurrowingMainController.h"

#include "events/racing/mole/MoleBurrowingRacingModel.h"
#include "events/racing/mole/MoleGround.h"
#include "events/racing/mole/MoleRacePlayerItem.h"
#include "platform/scene/Node.h"

namespace Game {

void UIMoleBurrowingMainController::OnOpen() {
    SetObjState(MoleBurrowingRacingModel::Instance().ShowBgIndex());
    SpeedRaceWindow::OnOpen();
}

SpeedRaceRow* UIMoleBurrowingMainController::AttachRow(Node& view) {
    return view.Attach<MoleRacePlayerItem>();
}

void UIMoleBurrowingMainController::SetObjState(int showIndex) {
    ShowMoleGround(GetNode(), "Root/BG2/BG{0}", showIndex);
    ShowMoleGround(GetNode(), "Root/Integral/LandIntegralBG{0}", showIndex);
}

}
