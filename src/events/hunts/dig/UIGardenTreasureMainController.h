#pragma once
#include <vector>

#include "events/hunts/dig/GardenTreasureModel.h"
#include "events/kit/views/EventWindow.h"
#include "platform/time/Routine.h"

namespace Game {

class DigShelf;
class LawnView;

// The lawn in play, the shelf for its things, the way to the last lawn, and the tools. Digging goes on while things fly
// to the shelf.
class UIGardenTreasureMainController : public EventWindow<> {
public:
    int ChosenTool() const { return tool; }
    bool IsLeavingLawn() const { return isLeaving; }  // everything in it is found

private:
    void PrivateAwake() override;
    void OnOpen() override;

    GardenTreasureModel& Dig() const { return Owner<GardenTreasureModel>(); }
    LawnView& GetLawnView() const;
    DigShelf& Shelf() const;

    void ShowTrack();
    void ShowLawn();
    void ShowTools();
    void ChooseTool(int chosen);
    void Teach();

    // --- A tap on the lawn

    void OnTurfTapped(int cell);
    void AimAt(int cell);  // or at nothing, with -1
    void UseTool(int cell);
    Routine CarryToShelf(int thing);
    Routine LeaveLawn(PaidPrize prizes);
    void GoToNextLawn();

    int tool = 0;
    int aim = -1;  // of the firecracker
    std::vector<RoutineHandle> flights;
    bool isLeaving = false;
};

}
