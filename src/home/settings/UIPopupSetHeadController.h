#pragma once
#include <map>

#include "ui/windows/Window.h"

namespace Game {

// Lets the player choose a head. Every way out leads back to the settings.
class UIPopupSetHeadController : public Window<> {
public:
    void PrivateAwake() override;
    void OnCloseClicked() override;

private:
    void OnOpen() override;
    void BuildCells();
    void OnCellClicked(int avatarId);
    void Mark(int avatarId);
    void Confirm();

    int headIconId = 0;
    std::map<int, Ref<Node>> choiceObjs;  // the selection marks by avatar id
};

}
