#pragma once
// Where features join the way from the start to home, and between home and board. The scene states in program/ raise
// these hooks and ask these questions.
//
//   SceneHooks::Instance().homeEntered.Add(HomeStep::Mail, [] { MailDataModel::Instance().RequestMailList(); });
#include <string>

#include "framework/OrderedCallbacks.h"
#include "framework/Replaceable.h"
#include "framework/Singleton.h"
#include "platform/core/Callback.h"
#include "platform/core/Value.h"
#include "platform/data/OrderedMap.h"
#include "platform/time/Task.h"

namespace Framework {

// --- Hooks

enum class LoginStep {
    FirstRoom,  // after the save adaptation, before InitManager
    Ads,        // this and the following come after EnterGame
    Other,
};

enum class HomeStep {
    Payments,     // before the event EnterHome
    RewardTrack,  // this and the following come after it
    Mail,
    OldUserRoom,  // this and the following come after the opening or the home sequence has begun
    Other,
};

class SceneHooks : public Singleton<SceneHooks> {
public:
    Platform::CallbackList<> loginShown;   // the login window has opened
    OrderedCallbacks<LoginStep> loggedIn;  // half a second after every login, a failed one too
    Platform::CallbackList<> loggedOut;    // on the way back to the login, after all windows have closed

    OrderedCallbacks<HomeStep> homeEntered;   // once per login
    OrderedCallbacks<HomeStep> homeReturned;  // on each return from the board

    Platform::CallbackList<> boardSettled;  // two seconds after the board's entry pop-ups
    Platform::CallbackList<> boardClosed;   // the merge screen has disappeared

    // Lower storeys raise these, and the states listen.
    Platform::CallbackList<bool /*success*/> loginEnded;  // enters the game, as the login window's buttons do
    Platform::CallbackList<> backKeyUnhandled;            // no window wanted the back key
    Platform::CallbackList<> homeGuideDue;                // runs home's tutorial check, as after a story
    Platform::CallbackList<> levelUpDue;                  // runs the pop-ups of a new level
};

// A tutorial step that an event starts at home. It is tried after the steps of the opening and of decorating.
struct HomeGuideStep {
    bool (*trigger)();  // returns true if a step has started
};

// --- Questions

// The privacy consent answers this. Loading waits for the event GDPR_ACCEPTED while consent is missing.
class PrivacyGate : public Replaceable<PrivacyGate> {
public:
    virtual bool ShouldShowPrivacy() const { return false; }
    virtual void TryToShowPrivacy() {}
    virtual void SetPrivacyAgreed(bool /*agreed*/) {}
};

// The server's announcements answer this. When one is due, its window opens after the login or on the way home.
class AnnouncementState : public Replaceable<AnnouncementState> {
public:
    virtual bool IsReadyToShow() const { return false; }  // it is open and its picture has arrived
};

// The pop-up that saves the player's progress provides this for the login window.
class SocialLogin : public Replaceable<SocialLogin> {
public:
    virtual void SendLoginEvent() = 0;
    virtual void OnBindFacebookResult(bool success) = 0;  // closes the spinner; raises loginEnded on success
};

// The rooms provide this, together with HomeChoice. Without them every player lives in the world.
class RoomScene : public Replaceable<RoomScene> {
public:
    // Loading. AddMissingBundles writes MD5s by bundle name, and returns false if it could not list them.
    virtual void UpdateRoomChapterStorage() = 0;
    virtual bool AddMissingBundles(Platform::OrderedMap<std::string, std::string>& files) = 0;
    virtual bool IsLastRoomOnDevice() const = 0;  // also true for a player without a room

    virtual void EnterRoom(int roomId, Platform::Callback<> onEntered) = 0;
    virtual bool IsRoomReady() const = 0;
    virtual int LastRoomId() const = 0;
    virtual int CurRoomId() const = 0;
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void CloseDetail() = 0;  // leaves the close view of a room and hides the decoration panel
    virtual void Release() = 0;

    virtual void UpdateBubbles() = 0;
    virtual void ShowBubbles(bool shown) = 0;
    virtual void ChooseBubble(int roomNodeId) = 0;
    virtual Platform::Task<> ShowRewardBox() = 0;  // ends at once if none is due

    // The end of the opening story. The first returns false if the room map is not open.
    virtual bool HideMapWidgets() = 0;
    virtual void PlayCarAnimation() = 0;
};

// The cleaning game provides this.
class FlushGameScene : public Replaceable<FlushGameScene> {
public:
    virtual void Enter(const Platform::Value& parameters) = 0;
    virtual void Update(float /*deltaTime*/) {}
    virtual void Exit() = 0;
};

}

extern template class Framework::Singleton<Framework::SceneHooks>;
