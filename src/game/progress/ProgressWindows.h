#pragma once
#include "sdk/core/SdkEvents.h"
#include "ui/windows/Window.h"

namespace Game {

struct ProgressArgs {
    ServerProfile serverProfile;
    bool isPickedServerData = false;  // only the confirmation reads it
};

// Shows two states of the game, this device's and the server's.
class ProgressWindow : public Window<ProgressArgs> {
public:
    void PrivateAwake() override;

protected:
    static constexpr const char *ServerSide = "ChooseProgress/Progress1", *LocalSide = "ChooseProgress/Progress2";
    void OnOpen() override;
    virtual void Pick(bool isServer) = 0;
};

// Asks the player who has gone on in two places which progress to keep. Nobody leaves without picking one.
class UIPopupChooseProgressController : public ProgressWindow {
public:
    // It, or a notice, wants an answer first, so the back key does not offer to quit.
    static bool IsOpenWindow();
    static void Open(const ServerProfile& profile);

    void PrivateAwake() override;
    bool OnBack() override { return true; }

private:
    void Pick(bool isServer) override;
};

// Shows the picked one again, and makes it the player's. Leaving it leads back to the choice.
class UIPopupConfirmProgressController : public ProgressWindow {
public:
    void OnCloseClicked() override { ChooseAgain(); }
    bool OnBack() override;

private:
    void OnOpen() override;
    void Pick(bool isServer) override;
    void ChooseAgain();
};

}
