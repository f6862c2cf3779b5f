#pragma once
// The two questions that a player answers to delete the account. Nothing is lost until the server has agreed.
#include "ui/windows/Window.h"

namespace Game {

// Warns, and unlocks its confirm button only after a countdown.
class UIPopupDeleteArchive1Controller : public Window<> {
public:
    void PrivateAwake() override;

private:
    void OnOpen() override { CountDown(); }
    void CountDown();

    int secondsToWait = 10;  // seconds
};

// Asks for a random code, then deletes the account and quits. To close it, in whatever way, is to change one's mind.
class UIPopupDeleteArchive2Controller : public Window<> {
public:
    void PrivateAwake() override;
    void AnimCloseWindow(Callback<> closeCall = {}, CloseMode mode = CloseMode::Destroy) override;
    void OnCloseWindow(bool destroy) override;

private:
    void OnOpen() override;
    void OnRefused();  // nothing has happened, and the player may try again
    void UpdateState();

    int random = 0;
    bool isWaiting = false;  // for the server's answer
};

}
