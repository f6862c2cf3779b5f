#include "events/minigames/tower_climb/ClimbTowerWindow.h"

#include <algorithm>

#include "game/economy/UserData.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"

namespace Game {

namespace {

constexpr int Stages = 5;

}

void ClimbTowerWindow::Init(Node& creature) {
    creatureRoot = &creature;
}

std::vector<Node*> ClimbTowerWindow::Skins() const {
    std::vector<Node*> skins;
    for (int i = 1; i <= Stages; ++i) skins.push_back(&GetNode().Child(std::to_string(i)));
    return skins;
}

void ClimbTowerWindow::SetStage(int newStage) {
    stage = std::clamp(newStage, 0, Stages - 1);
    const std::vector<Node*> skins = Skins();
    for (int i = 0; i < Stages; ++i) skins[static_cast<size_t>(i)]->SetActive(i == stage);
}

Node& ClimbTowerWindow::FoundView() const {
    return GetNode().Child(std::to_string(stage + 1)).Child("Open/Item");
}

void ClimbTowerWindow::Show(const ClimbTowerModel::Window& state) {
    content = {state.id, state.num};
    isOpen = state.isOpen;
    for (Node* skin : Skins()) {
        skin->Child("Gray").SetActive(false);
        skin->Child("Fail").SetActive(IsTrap());
        skin->Child("Open").SetActive(isOpen && !IsTrap());
        skin->Child("Open/Item").SetActive(true);
        if (isOpen && !IsTrap()) {
            skin->Child<Image>("Open/Item/Icon").SetSprite(UserData::GetResourceIcon(content.id));
            skin->Child<Text>("Open/Item/Text").SetText(Utils::FormatNumber(content.count));
        }
        skin->Child<Animator>("").Play(isOpen ? "Open" : "Normal");
    }
    creatureShow.Stop();
    creatureRoot->SetActive(false);
    if (IsTrap()) ShowCreature("inhale", SoundId::TowerBeastInhale);
}

void ClimbTowerWindow::Open(const ResData& found, Finder finder) {
    Show({found.id, found.count, /*isOpen=*/true});
    AudioManager::PlaySound(SoundId::TowerDoor);
    if (IsTrap() && finder == Finder::Reveal) ShowCreature("angry", SoundId::TowerBeastAngry);
}

void ClimbTowerWindow::SetGaryObjActive(bool active) {
    for (Node* skin : Skins()) skin->Child("Gray").SetActive(active && !IsTrap());
}

void ClimbTowerWindow::AngerCreature() {
    if (IsTrap()) ShowCreature("angry", SoundId::TowerBeastAngry);
}

void ClimbTowerWindow::ShowCreature(std::string_view mood, SoundId sound) {
    creatureShow.Stop();
    creatureShow = Start(this, PlayCreature(std::string(mood), sound));
}

Routine ClimbTowerWindow::PlayCreature(std::string mood, SoundId sound) {
    constexpr double shuttersOpen = 0.5;
    const std::string appear = mood + "_appear";
    co_await Seconds(shuttersOpen);
    creatureRoot->SetActive(true);
    SkeletonView& creature = creatureRoot->Child<SkeletonView>("SkeletonView");
    creature.Set(0, appear, /*loop=*/false);
    creature.Advance(0);
    co_await Seconds(creature.Duration(appear));
    AudioManager::PlaySound(sound);
    creature.Set(0, mood, /*loop=*/true);
}

}
