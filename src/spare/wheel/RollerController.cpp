#include "spare/wheel/RollerController.h"

#include <algorithm>
#include <cmath>

namespace Game {

namespace {

constexpr float RoundValue = 360, Clockwise = -1, UntilTheResult = 1e9f;

// A phase without a length is complete at once.
float ShareOfPhase(float time, float length) {
    return length > 0 ? time / length : 1;
}

}

RollerController::RollerController(Node& roller, const RollerControllerConfig& config)
    : config(config),
      roller(&roller),
      initRotation(roller.LocalAngle() / Clockwise),
      reduceSpeedRotation(config.loopSpeed * config.reduceSpeedTime / 3) {}

void RollerController::BuildRollerStateList() {
    auto add = [this](RollerState kind, State::RotationFunc rotation = {}, State::DurationFunc duration = {}) {
        usingRollerStateList.push_back(std::make_unique<State>(kind, std::move(rotation), std::move(duration)));
    };
    auto lasting = [](float seconds) { return [seconds](const State&) { return seconds; }; };
    auto speedUp = [this](float t) { return config.loopSpeed * t * ShareOfPhase(t, config.addSpeedTime) / 2; };
    auto run = [this](float t) { return config.loopSpeed * t; };
    auto slowDown = [this](float t) {
        const float left = 1 - ShareOfPhase(t, config.reduceSpeedTime);
        return reduceSpeedRotation * (1 - left * left * left);
    };
    auto bounce = [this](float t) { return -config.bonuceBackRotation * ShareOfPhase(t, config.bounceBackTime); };

    add(RollerState::Idle);
    add(RollerState::AddSpeed, speedUp, lasting(config.addSpeedTime));
    add(RollerState::Loop, run, [this](const State& loop) { return LoopDuration(loop); });
    add(RollerState::ReduceSpeed, slowDown, lasting(config.reduceSpeedTime));
    add(RollerState::BounceBack, bounce, lasting(config.bounceBackTime));
    add(RollerState::Stop);
}

// The constant speed lasts just so long that the slow-down ends on the result.
float RollerController::LoopDuration(const State& loop) {
    if (!receiveData) return UntilTheResult;
    if (!loopSpeedTime) {
        const float least = std::max(loop.stateDuration, config.leastLoopSpeedTime);
        const float rest = std::fmod(loop.lastEndRotation + least * config.loopSpeed + reduceSpeedRotation, RoundValue);
        float extra = resultRotation - rest;
        while (extra < 0) extra += RoundValue;
        loopSpeedTime = least + (config.loopSpeed > 0 ? extra / config.loopSpeed : 0);
    }
    return *loopSpeedTime;
}

void RollerController::SetResult(float rotation) {
    receiveData = true;
    resultRotation = std::fmod(config.bonuceBackRotation + rotation, RoundValue);
}

std::unique_ptr<RollerController::State>* RollerController::FindState(RollerState kind, int index) {
    if (usingRollerStateList.empty()) BuildRollerStateList();
    for (auto& state : usingRollerStateList)
        if (state->rollerState == kind && index-- == 0) return &state;
    return nullptr;
}

RollerController::State* RollerController::GetState(RollerState kind, int index) {
    auto* place = FindState(kind, index);
    return place ? place->get() : nullptr;
}

bool RollerController::ReplaceState(RollerState kind, std::unique_ptr<State> state, int index) {
    auto* place = FindState(kind, index);
    if (!place || !state) return false;
    *place = std::move(state);
    return true;
}

Task<bool> RollerController::StartRolling() {
    if (usingRollerStateList.empty()) BuildRollerStateList();
    rollingTask = {};
    lastAccumulateTime = 0;
    lastRotation = initRotation;
    stateIndex = 0;
    loopSpeedTime.reset();
    usingRollerStateList.at(0)->SetLastStateInfo(0, initRotation);
    frames = std::make_unique<SimpleUpdater>();
    frames->BindingUpdateAction({this, &RollerController::Update});
    return rollingTask.GetTask();
}

void RollerController::StopRolling() {
    rollingTask.Complete(true);
}

void RollerController::Update(SimpleUpdater& updater) {
    const float now = updater.GetAccumulateTime();
    float rotation = lastRotation;
    while (auto endTime = usingRollerStateList[stateIndex]->GetRotation(now, rotation)) {
        if (++stateIndex == usingRollerStateList.size()) break;
        usingRollerStateList[stateIndex]->SetLastStateInfo(*endTime, rotation);
    }
    if (now > lastAccumulateTime)
        updateSpeedProgress((rotation - lastRotation) / (now - lastAccumulateTime) / config.loopSpeed);
    lastRotation = rotation;
    lastAccumulateTime = now;
    if (roller) roller->SetLocalAngle(rotation * Clockwise);
    if (stateIndex < usingRollerStateList.size()) return;
    updater.StopUpdater();
    StopRolling();  // whoever waits may destroy this controller
}

}
