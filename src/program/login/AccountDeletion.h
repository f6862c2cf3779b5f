#pragma once
// Deletes the player's account, and then forgets the player on this device and quits.
//
// The server is told once for each time that the player confirms, and a refusal ends the wish. If its answer is lost,
// nobody knows whether the account is gone, and the game compares the saves until the server tells. A player who has
// changed their mind meanwhile, or has left the game, keeps the progress on this device: it goes on with a new account.
#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Callback.h"

namespace Game {

class AccountDeletion : public Singleton<AccountDeletion> {
public:
    // Returns whether the outcome is awaited now. Otherwise nothing has happened.
    bool Begin();
    // The player has changed their mind.
    void GiveUp() { isGivenUp = true; }
    // At the start of the program: for a deletion of an earlier run.
    void Resume();
    bool HasForgottenPlayer() const { return hasForgottenPlayer; }  // the game is quitting, and nobody is called back

    CallbackList<> refused;  // the account is still there

private:
    void OnCompared();
    void OnGone();
    void End();
    void ForgetPlayer();
    void KeepProgress();

    bool isSent = false;  // and not answered yet
    bool isGivenUp = false;
    bool hasForgottenPlayer = false;
};

}
