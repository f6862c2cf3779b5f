#include "events/minigames/cleaning_game/MakeOverController.h"

#include <algorithm>

#include "events/minigames/cleaning_game/FlushGameManager.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"

namespace Game {

void MakeOverController::OnCreate() {
    if (Node* figure = GetNode().Find("SkeletonGroup/CleanSkeleton")) skeletonView = figure->Get<SkeletonView>();
}

void MakeOverController::Init(Callback<> allCompleted) {
    onAllStepsCompleted = std::move(allCompleted);
    Reset();
    buttons.clear();
    for (Button* button : GetNode().GetInChildren<Button>(/*hiddenToo=*/false)) {
        button->clicked.RemoveAll();
        button->clicked.Add({this, [this, index = buttons.size()] { OnButtonClicked(index); }});
        buttons.emplace_back(button);
    }
    OfferStep();
}

void MakeOverController::Reset() {
    currentStepIndex = 0;
    playing.Stop();
}

bool MakeOverController::IsForCurrentStep(const Button& button) const {
    const Config::FlushGameClickStep* step = FlushGameManager::Instance().GetClickStep(currentStepIndex);
    if (!step) return false;
    std::string name = step->ButtonName;
    name.erase(0, name.find_first_not_of(" \t"));
    name.erase(name.find_last_not_of(" \t") + 1);
    return button.GetNode().Name().find(name) != std::string::npos;
}

void MakeOverController::OfferStep() {
    for (const Ref<Button>& button : buttons) button->GetNode().SetActive(false);
    const Config::FlushGameClickStep* step = FlushGameManager::Instance().GetClickStep(currentStepIndex);
    if (!step) return;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ASMR_STAGE_ENTER, std::to_string(int(step->Id)));
    auto offered = std::ranges::find_if(buttons, [&](const Ref<Button>& button) { return IsForCurrentStep(*button); });
    if (offered != buttons.end()) return (*offered)->GetNode().SetActive(true);

    // The first levels have no return button, so a step that cannot be tapped plays by itself.
    Log::Error("The cleaning step {0} has no button", int(step->Id));
    playing = Start(this, PlayStep());
}

void MakeOverController::OnButtonClicked(size_t index) {
    if (playing.IsRunning() || !IsForCurrentStep(*buttons[index])) return;
    buttons[index]->GetNode().SetActive(false);
    playing = Start(this, PlayStep());
}

Routine MakeOverController::PlayStep() {
    const Config::FlushGameClickStep& step = *FlushGameManager::Instance().GetClickStep(currentStepIndex);
    AudioManager::PlaySound(static_cast<SoundId>(int(step.SoundID)));
    onClickStepStarted();
    Wait played = PlayAnimation(step.AniName);
    co_await played;
    if (!step.FinishAniName.empty()) {
        played = PlayAnimation(step.FinishAniName);
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ASMR_STAGE_COMPLETE, std::to_string(int(step.Id)));
        co_await played;
    }
    onStepCompleted();
    if (++currentStepIndex < FlushGameManager::Instance().GetClickStepCount())
        OfferStep();
    else
        onAllStepsCompleted();
}

Wait MakeOverController::PlayAnimation(const std::string& name) {
    if (!skeletonView) return NextFrame();
    return Until([entry = skeletonView->Set(0, name, /*loop=*/false)] { return entry->isComplete; });
}

}
