#pragma once
// The time during which one player is in the game. It begins after the login, when their save is the one in play, and
// ends on the way to the login window, when the account is deleted, and when another save takes the place of theirs.
//
// Whatever waits, is remembered or is about to open for a player belongs to it and is gone for the next one:
//
//   OfPlayer<std::vector<Prize>> unseen;                // a member that is empty again in each presence
//   unseen->push_back(prize);
//   After(Presence::Owner(), 2, [] { ShowOffer(); });   // requests, timers and handlers fall silent with their player
//   if (!Presence::IsThere()) return;                   // nothing is granted and nothing opens at the login window
//
// What must not get lost with an answer is noted in the save before the request. What is worked out from the save, such
// as a model's index, is worked out anew in Feature::OnPlayerChanged.
#include <memory>

#include "framework/Singleton.h"
#include "platform/core/Callback.h"

namespace Framework {

class Presence : public Singleton<Presence> {
public:
    static bool IsThere() { return Instance().isThere; }
    // Never null: before the login it is the owner of what loading prepares for the player whose save lies there.
    static const Platform::Object* Owner() { return Instance().owner.get(); }

    // For what has to be stopped at once, while the windows are still open. Forgetting needs no listener.
    Platform::CallbackList<> ended;

    // For the scenes, which know when a player comes and goes. Ending twice is harmless.
    void Begin() { isThere = true; }
    void End();

private:
    std::unique_ptr<Platform::Object> owner = std::make_unique<Platform::Object>();
    bool isThere = false;
};

// A value that begins anew with each presence. The old one goes at the next access, so keep no locks or handles in it.
template <class T>
class OfPlayer {
public:
    T& operator*() { return Value(); }
    T* operator->() { return &Value(); }
    const T& operator*() const { return Value(); }
    const T* operator->() const { return &Value(); }

private:
    T& Value() const {
        if (!presence.IsAlive()) {
            value = T{};
            presence = Presence::Owner();
        }
        return value;
    }
    mutable T value{};
    mutable Platform::LifeRef presence;
};

}

extern template class Framework::Singleton<Framework::Presence>;
