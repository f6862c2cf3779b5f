#pragma once
#include "sdk/core/SdkEvents.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// Shows two states of the game, this device's and the server's.
class ProgressWindow : public UIWindowController {
public:
    void SetData(const ServerProfile& profile);
    void PrivateAwake() override;

protected:
    static constexpr const char *ServerSide = "ChooseProgress/Progress1", *LocalSide = "ChooseProgress/Progress2";
    virtual void Pick(bool isServer) = 0;
    ServerProfile serverProfile;
};

// Asks the player who has gone on in two places which progress to keep. Nobody leaves without picking one.
class UIPopupChooseProgressController : public ProgressWindow {
public:
    static inline bool IsOpenWindow = false;  // the back key then does not offer to quit
    static void Open(const ServerProfile& profile);

    void PrivateAwake() override;
    void OnCloseWindow(bool) override { IsOpenWindow = false; }
    bool OnBack() override { return true; }

private:
    void Pick(bool isServer) override;
};

// Shows the picked one again, and makes it the player's. Leaving it leads back to the choice.
class UIPopupConfirmProgressController : public ProgressWindow {
public:
    void SetData(const ServerProfile& profile, bool isPickedServerData);
    void PrivateAwake() override;
    bool OnBack() override;

private:
    void Pick(bool isServer) override;
    void ChooseAgain();
};

}
