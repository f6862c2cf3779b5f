#include "decoration/world/camera/WorldOpening.h"

#include "common/events/EventEnum.h"
#include "decoration/world/camera/PinchMapComponent.h"
#include "decoration/world/camera/WorldHost.h"
#include "decoration/world/figures/WorldFigures.h"
#include "platform/animation/Animator.h"
#include "platform/draw/WorldSprite.h"
#include "platform/scene/CanvasGroup.h"
#include "services/audio/AudioManager.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

constexpr float FarScale = 1.5f, FarSeconds = 0.2f, NearScale = 1.2f, NearSeconds = 1, CloudDelay = 0.5f;
constexpr int LookSpeed = 10;
constexpr Vec2 VanDoor{0.4f, -0.2f};

// Signs that stand over the lane, such as an area's download button, would be drawn above the clouds.
void ShowSigns(bool shown) {
    UIRoot::Instance().mWorldUIRoot->Require<CanvasGroup>()->SetAlpha(shown ? 1 : 0);
}

void ShowInterface(bool shown) {
    WorldHost::Get().ShowHomeUI(shown);
    EventEnum::SHOW_BUILD_BUBBLE.Post(shown, /*forceRefresh=*/false);
}

}

void WorldOpening::OnCreate() {
    map = GetNode().Get<PinchMapComponent>();
    if (Node* node = GetNode().Find("Surface/CommonBg/101_4/01")) van = node->Get<Animator>();
    if (Node* node = GetNode().Find("Surface/Yun2")) clouds = node->Get<Animator>();
}

// The van passes behind the trees that stand lower than it does.
void WorldOpening::OnLate() {
    if (!isPlaying || !van) return;
    Vec2 foot = van->GetNode().LocalPosition().XY();
    van->GetNode().SetLocalPosition({foot, DepthOfFoot(foot.y)});
}

Vec2 WorldOpening::Target() const {
    Node* tip = GetNode().Find("Surface/CommonBg/101_4/Tip");
    return (tip ? *tip : GetNode()).Position().XY();
}

void WorldOpening::Play() {
    isPlaying = true;
    ShowInterface(false);
    ShowSigns(false);
    lock = InputLock(this, "the van arrives");
    if (clouds) clouds->GetNode().SetActive(true);
    if (van) GetNode().Require<WorldFigures>()->BoardVan();
    map->FocusPosition(Target(), FarScale, FarSeconds, {this, &WorldOpening::Arrive});
}

void WorldOpening::Arrive() {
    After(this, CloudDelay, [this] { PartClouds(); });
    if (van) van->Play("appear");
    After(this, van ? van->ClipLength("appear") : CloudDelay + NearSeconds, [this] { TellFirstStory(); });
}

void WorldOpening::PartClouds() {
    AudioManager::PlaySound(SoundId::AreaUnlock);
    if (clouds) clouds->Play("appear");
    map->FocusPosition(Target(), NearScale, NearSeconds);
}

void WorldOpening::TellFirstStory() {
    if (van) GetNode().Require<WorldFigures>()->LeaveVan(van->GetNode().Position().XY() + VanDoor);
    lock.Release();
    Callback<bool> next(this, [this](bool finished) { finished ? LookAtFirstPlace() : Finish(); });
    StorySubSystem::Instance().Trigger(StoryTrigger::OpenAni, "1", next);
}

void WorldOpening::LookAtFirstPlace() {
    if (!map->World) return Finish();
    lock = InputLock(this, "the camera looks at the first place");
    map->World->LookAtSuggestNodeBySpeed(Animate::Yes, LookSpeed, {this, &WorldOpening::TellSecondStory});
}

void WorldOpening::TellSecondStory() {
    lock.Release();
    Callback<bool> next(this, [this](bool) { Finish(); });
    StorySubSystem::Instance().Trigger(StoryTrigger::OpenAni, "2", next);
}

// The tutorial starts without the dialogues too: a player whose save was reset may have heard them.
void WorldOpening::Finish() {
    WorldHost::Get().StartGuideLogic();
    Rest();
    ShowInterface(true);
}

void WorldOpening::Rest() {
    ShowSigns(true);
    if (van) van->Play("normal");
    if (clouds) clouds->GetNode().SetActive(false);
    OnLate();
    isPlaying = false;
}

}
