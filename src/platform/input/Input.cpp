#include "platform/input/Input.h"

#include <algorithm>
#include <deque>

#include "platform/input/Finger.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Control.h"

namespace Platform {

namespace {

struct FedTouch {
    int pointer;
    TouchPhase phase;
    Vec2 position;
};

struct State {
    // Fed since the last step.
    std::vector<FedTouch> fed;
    Vec2 fedWheel, wheelPosition;
    bool fedBack = false;
    std::string fedText;

    // The state that is polled this frame.
    std::vector<Touch> touches;
    Vec2 wheel;
    bool back = false;
    bool isTouched = false;

    std::deque<Finger> fingers;  // in order of their first appearance; they keep their address
    Ref<Control> selected;
    bool multiTouch = false;
};

State& Now() {
    static State state;
    return state;
}

Finger& FingerOf(int pointer) {
    auto& fingers = Now().fingers;
    auto found = std::find_if(fingers.begin(), fingers.end(), [&](const Finger& f) { return f.Pointer() == pointer; });
    return found != fingers.end() ? *found : fingers.emplace_back(pointer);
}

// The polled view of a finger.
void Show(const Finger& finger, TouchPhase phase, Vec2 position) {
    auto& touches = Now().touches;
    auto touch =
        std::find_if(touches.begin(), touches.end(), [&](const Touch& t) { return t.pointer == finger.Pointer(); });
    if (touch == touches.end()) {
        touches.push_back({finger.Pointer(), phase, position, {}});
        return;
    }
    touch->phase = phase;
    touch->delta += position - touch->position;
    touch->position = position;
}

void Begin(Finger& finger, Vec2 at) {
    const auto& fingers = Now().fingers;
    bool another = std::any_of(fingers.begin(), fingers.end(), [](const Finger& f) { return f.isDown; });
    if (finger.IsPressing()) finger.Cancel();  // its end got lost
    finger.isDown = Now().isTouched = true;
    finger.isIgnored = finger.ComesTooLate(at) || Input::IsLocked() || (another && !Now().multiTouch);
    if (finger.isIgnored) return finger.PassBy(at);
    Show(finger, TouchPhase::Began, at);
    finger.hasSettled = true;
    Node* below = HitTop(at).node;
    Input::Select(below ? below->GetInParents<Control>() : nullptr);
    finger.Press(at);
}

void Move(Finger& finger, Vec2 to) {
    if (finger.IsInterrupted()) return;  // it will be released where it was
    if (finger.isIgnored || Input::IsLocked()) return finger.PassBy(to);
    if (to == finger.Position()) return;
    if (finger.isDown) Show(finger, TouchPhase::Moved, to);
    finger.Move(to);
}

void End(Finger& finger, Vec2 at, TouchPhase phase) {
    if (finger.IsPressing()) {
        if (phase != TouchPhase::Cancelled) Move(finger, at);
        finger.hasSettled = true;
    }
    if (finger.IsPressing() && !finger.IsInterrupted()) {
        Show(finger, phase, finger.Position());
        if (phase == TouchPhase::Cancelled)
            finger.Cancel();
        else
            finger.Release();
    }
    finger.isDown = finger.isIgnored = false;
}

void Take(const FedTouch& touch) {
    Finger& finger = FingerOf(touch.pointer);
    switch (touch.phase) {
        case TouchPhase::Began: return Begin(finger, touch.position);
        case TouchPhase::Moved:
        case TouchPhase::Still: return Move(finger, touch.position);
        default: return End(finger, touch.position, touch.phase);
    }
}

// Presses interrupted by a lock end at their last position.
void BreakOffInterrupted() {
    for (Finger& finger : Now().fingers) {
        if (!finger.IsInterrupted()) continue;
        Show(finger, TouchPhase::Cancelled, finger.Position());
        finger.Cancel();
        finger.isIgnored = finger.isDown;
    }
}

// A press and its release are told in two frames. On a slow phone quick taps would thus come later and later, and meet
// what has appeared meanwhile. So a finger that has more taps waiting begins the next one when it ends the last.
void TakeTouches() {
    auto& state = Now();
    for (Finger& finger : state.fingers) finger.hasSettled = false;
    std::vector<FedTouch> waiting;
    const std::vector<FedTouch> fed = std::exchange(state.fed, {});
    for (const FedTouch& touch : fed) {
        auto isSameFinger = [&](const FedTouch& other) { return other.pointer == touch.pointer; };
        auto isItsPress = [&](const FedTouch& other) {
            return isSameFinger(other) && other.phase == TouchPhase::Began;
        };
        const Finger& finger = FingerOf(touch.pointer);
        const bool isBehind = isItsPress(touch) && !finger.isDown && std::ranges::count_if(fed, isItsPress) > 1;
        if (std::ranges::any_of(waiting, isSameFinger) || (finger.hasSettled && !isBehind))
            waiting.push_back(touch);
        else
            Take(touch);
    }
    state.fed.insert(state.fed.begin(), waiting.begin(), waiting.end());
}

void TakeWheel(Vec2 notches) {
    auto& state = Now();
    state.wheel = notches;
    PointerEvent event;
    event.wheel = notches;
    event.position = event.pressPosition = state.wheelPosition;
    Hit hit = HitTop(event.position);
    event.hit = hit.node;
    event.hitPoint = hit.point;
    if (hit.node) SendUpwards(*hit.node, PointerEventKind::Wheel, event);
}

}

void Input::Begin() {
    Now() = {};
}

void Input::Step() {
    auto& state = Now();
    std::erase_if(state.touches,
                  [](const Touch& t) { return t.phase == TouchPhase::Ended || t.phase == TouchPhase::Cancelled; });
    for (Touch& touch : state.touches) touch = {touch.pointer, TouchPhase::Still, touch.position, {}};
    state.isTouched = std::ranges::any_of(state.fingers, &Finger::isDown);
    state.wheel = {};
    state.back = std::exchange(state.fedBack, false) && !IsLocked();

    BreakOffInterrupted();
    TakeTouches();
    const Vec2 wheel = std::exchange(state.fedWheel, {});
    if (wheel != Vec2{} && !IsLocked()) TakeWheel(wheel);
    std::string text = std::exchange(state.fedText, {});
    if (!text.empty() && state.selected && !IsLocked()) state.selected->OnTyped(text);
}

const std::vector<Touch>& Input::Touches() {
    return Now().touches;
}

bool Input::IsTouched() {
    return Now().isTouched;
}

bool Input::WentDown(Vec2* where) {
    for (const Touch& touch : Now().touches) {
        if (touch.phase != TouchPhase::Began) continue;
        if (where) *where = touch.position;
        return true;
    }
    return false;
}

bool Input::IsOverWidget(int pointer) {
    const Rect screen{0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    for (const Finger& finger : Now().fingers)
        if (finger.Pointer() == pointer) {
            Hit top = HitTop(finger.Position());
            return ((top.node && !top.inWorld) || !screen.Contains(finger.Position())) && !IsLocked();
        }
    return false;
}

// A tap of the same frame may have locked the input meanwhile.
bool Input::BackPressed() {
    return Now().back && !IsLocked();
}
Vec2 Input::Wheel() {
    return Now().wheel;
}
Node* Input::Selected() {
    return Now().selected ? &Now().selected->GetNode() : nullptr;
}

void Input::Select(Control* control) {
    auto& selected = Now().selected;
    if (selected == control) return;
    Ref<Control> before = std::exchange(selected, control);
    if (before) before->OnSelected(false);
    if (selected == control && control) control->OnSelected(true);
}

void Input::SetMultiTouch(bool on) {
    Now().multiTouch = on;
}

void Input::Feed(int pointer, TouchPhase phase, Vec2 screenPosition) {
    auto& fed = Now().fed;
    // Of several movements between two frames the last one counts.
    bool moves =
        phase == TouchPhase::Moved && !fed.empty() && fed.back().phase == phase && fed.back().pointer == pointer;
    if (moves)
        fed.back().position = screenPosition;
    else
        fed.push_back({pointer, phase, screenPosition});
}

void Input::FeedWheel(Vec2 notches, Vec2 screenPosition) {
    Now().fedWheel += notches;
    Now().wheelPosition = screenPosition;
}

void Input::FeedBack() {
    Now().fedBack = true;
}
void Input::FeedText(const std::string& utf8) {
    Now().fedText += utf8;
}

}
