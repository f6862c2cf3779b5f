#include "platform/App.h"

#include <cmath>
#include <utility>

#include "platform/Cover.h"
#include "platform/LazyPicture.h"
#include "platform/assets/Assets.h"
#include "platform/audio/Audio.h"
#include "platform/core/Clock.h"
#include "platform/core/Lockstep.h"
#include "platform/core/Log.h"
#include "platform/core/Threads.h"
#include "platform/data/Preferences.h"
#include "platform/draw/DrawList.h"
#include "platform/input/Input.h"
#include "platform/net/HttpInLockstep.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/scene/Stage.h"
#include "platform/scene/StandIn.h"
#include "platform/scene/Tree.h"
#include "platform/time/Routine.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"

namespace Platform {

namespace {

constexpr double fixedStep = 1.0 / 50;
constexpr int mostFixedSteps = 5;

double fixedRest = 0;
bool inBackground = false, isCovered = false;
int outsideScreens = 0;
DrawList picture;
uint64_t pictureOf = 0;  // the state of the tree that it shows
bool putsOffPicture = false, isPictureOwed = false;
bool inFrame = false, quitRequested = false, quitting = false;

void RunFixedSteps() {
    fixedRest += Clock::FrameTime();
    // A rounding error must not delay a step to the next frame.
    int due = static_cast<int>(std::floor(fixedRest / fixedStep + 1e-6));
    fixedRest -= due * fixedStep;
    for (int i = 0; i < std::min(due, mostFixedSteps); ++i) {
        Tree::RunSteps(ComponentType::Fixed);
        StepFixedRoutines();
    }
}

void DrawPicture() {
    isPictureOwed = false;
    if (pictureOf == Tree::Changes()) return;
    pictureOf = Tree::Changes();
    Stage::Draw(picture);
}

}

void App::Frame(double realSeconds) {
    if (inFrame) {
        Log::Error("a frame was asked for inside a frame");
        return;
    }
    inFrame = true;
    Clock::BeginFrame(realSeconds);
    Audio::Step(realSeconds);
    if (Lockstep::IsOn()) {
        WaitForWorkers();
        StepHttpInLockstep();
    }
    DrainMainQueue();
    Input::Step();
    RunFixedSteps();
    Tree::RunStarts();
    Tree::RunSteps(ComponentType::Frame);
    StepRoutines();
    StepTweens();
    StepTimers();
    Tree::RunStarts();
    Tree::RunSteps(ComponentType::Late);
    Tree::RunStarts();
    StepLayout();
    isPictureOwed = std::exchange(putsOffPicture, false);
    if (!isPictureOwed) DrawPicture();
    StepEndOfFrame();
    Tree::Sweep();
    inFrame = false;
}

void PutOffNextPicture() {
    putsOffPicture = true;
}

const DrawList& App::LastFrame() {
    if (isPictureOwed) DrawPicture();
    return picture;
}
uint64_t App::PictureNumber() {
    if (isPictureOwed) DrawPicture();
    return pictureOf;
}

static void SignalPause(bool paused) {
    if (!paused) return Tree::Signal("OnPause", false, [](Component& c) { c.OnPause(false); });
    Tree::Signal("OnPause", false, [](Component& c) { c.OnPause(true); });
    Preferences::Flush();  // a paused app may be killed without notice
}

void App::Pause(bool paused) {
    inBackground = paused;
    if (!isCovered) SignalPause(paused);
}

void CoverGame(bool covered) {
    isCovered = covered;
    if (!inBackground && !App::IsQuitting()) SignalPause(covered);
}

bool IsInBackground() {
    return inBackground;
}
bool IsPaused() {
    return inBackground || isCovered;
}

void CountOutsideScreen(bool isOpening) {
    outsideScreens += isOpening ? 1 : -1;
}

bool IsOutsideScreenOpen() {
    return outsideScreens > 0;
}

void App::Focus(bool hasFocus) {
    if (hasFocus)
        Tree::Signal("OnFocus", false, [](Component& c) { c.OnFocus(true); });
    else
        Tree::Signal("OnFocus", false, [](Component& c) { c.OnFocus(false); });
}

void App::LowMemory() {
    Tree::Signal("OnLowMemory", false, [](Component& c) { c.OnLowMemory(); });
    Assets::FreeUnused();
}

void App::RequestQuit() {
    quitRequested = true;
}
bool App::QuitRequested() {
    return quitRequested;
}
bool App::IsQuitting() {
    return quitting;
}

void App::Quit() {
    if (quitting) return;
    quitting = true;
    Tree::Signal("OnQuit", true, [](Component& c) { c.OnQuit(); });
    LastWrites().Raise();
    Preferences::Flush();
    Audio::End();  // its thread plays what goes now
    StopAllShared();
    Node::Root().DestroyChildren();
    if (Node* missing = StandInNode().Parent()) missing->DestroyNow();  // what was attached there may have timers
    AbortHttpInLockstep();
    Tree::Sweep();
    Assets::FreeUnused();  // views that were kept for copies
    Tree::Sweep();
}

CallbackList<>& App::LastWrites() {
    static CallbackList<> writes;
    return writes;
}

void App::Begin() {
    quitRequested = quitting = inBackground = isCovered = false;
    fixedRest = 0;
    Input::Begin();
}

}
