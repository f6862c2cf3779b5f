#pragma once
#include "ui/windows/Window.h"

namespace Game {

class DecoArea;

struct BuildingFinishArgs {
    int areaId = 0;
    Callback<> callBack = {};  // runs however the window closes
};

// Celebrates an area in which every place is mended.
class UIPopupBuildingFinishController : public Window<BuildingFinishArgs> {
public:
    static void ShowUI(int areaId, Callback<> callBack);

    void OnCloseWindow(bool /*destroy*/) override { std::exchange(args.callBack, {})(); }

private:
    void OnOpen() override;
    void ShowPlaces(const DecoArea& area);
};

}
