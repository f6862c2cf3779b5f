#pragma once
#include <string_view>

#include "game/economy/ResData.h"
#include "ui/windows/Window.h"

namespace Sdk {
class StorageBuildEmail;
}

namespace Game {

class BindEmailPanel;

// Offers a reward for binding an e-mail address, in five steps. The step is saved, so that a player who leaves the game
// to fetch the code finds the window where they left it.
class UIPopupBindEmailController : public Window<> {
public:
    enum Stage : int { ShowReward, Eighteen, InputEmail, Code, GetReward };

    static bool CanShowBindEmailButton();
    static bool CanShow();        // for the pop-up queue; opens the window if it returns true
    static void NoteSeenToday();  // the player has opened or left it by hand, which counts as the day's pop-up
    static std::string_view GetErrorKeyByCode(int code);
    static Sdk::StorageBuildEmail& Progress();
    static ResList Rewards();

    void NextStage(int stage);
    void ShowErrorTips(std::string_view key = {});  // asks whether the player wants to leave; the key is not shown

    void PrivateAwake() override;
    void OnCloseClicked() override;
    bool OnBack() override;

private:
    void OnOpen() override;

    std::vector<Ref<BindEmailPanel>> steps;
    Ref<BindEmailPanel> exitPanel;
};

}
