/*
 * Implements what one character does between two orders of the manager. OnInit collects the row,
 * figure, view and animator, OnStart acts on them, and a timer, tween or arrival later asks the
 * manager for the next state. Walk falls back on AutoFade, AutoFade normally ends in Idle, and
 * Idle and PlayAnim then alternate until another order comes. Asking for the next state stops the
 * current one during the call, so a handover should be the last thing a method does.
 */
#include "decoration/world/figures/PlayerStatus.h"

#include <span>

#include "decoration/world/figures/PlayerManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/views/DecoSceneRoot.h"
#include "platform/animation/Animator.h"
#include "platform/scene/CanvasGroup.h"

namespace Game {

namespace {

constexpr float AtPlaceTolerance = 0.01f;
// In seconds, both ends included.
constexpr int ShortestLeisureTime = 10, LongestLeisureTime = 24;
// Like other cross times this is a share of the next clip's length, not seconds.
constexpr float CrossTimeAfterPlay = 0.2f;

constexpr float LongestWalk = 32;  // world units
// Up to 5 units the pace is normal, beyond that it grows with the length up to 2.2 times, reached
// at 11 units.
constexpr float LongestStroll = 5, FastestPace = 2.2f;
constexpr float TurnAtPlaceSeconds = 0.2f;

// The three keep apart on a path, and the dog runs ahead.
struct Gait {
    // Added to the inner points of a route, so the characters do not walk in one line.
    Vec2 side;
    float pace;
};
// Indexed by PlayerType: Chief, Dog, Hero.
constexpr Gait Gaits[] = {{{-0.16f, 0}, 1}, {{0.25f, -0.14f}, 1.3f}, {{0.18f, 0.1f}, 0.9f}};

// The arrays are static because the span only refers to them. None may become empty, since a
// random index is drawn from the length.
std::span<const char* const> LeisureNames(PlayerType type) {
    static constexpr const char* Chief[] = {"idle", "look", "think", "hello", "notes", "telescope"};
    static constexpr const char* Dog[] = {"idle3", "idle4"};
    static constexpr const char* Hero[] = {"idle", "idle2"};
    if (type == PlayerType::Chief) return Chief;
    return type == PlayerType::Dog ? Dog : Hero;
}

bool IsSitting(std::string_view animation) {
    return animation == PlayerManager::GetAnimationName(PlayerType::Chief, ActionName::Sit);
}

}

// --- The base

void PlayerStatusBase::OnInit(PlayerType type, int npcConfigId, float cross, PlayerStatusParams params) {
    playerType = type;
    crossTime = cross;
    datas = std::move(params);
    if (npcConfigId > 0) {
        // Returns before figure, view and animator are taken, so the state does nothing to the
        // character. With NoConfig these are taken and only the row stays null.
        if (!PlayerManager::FindConfig(npcConfigId)) return;
        npcInfo = PlayerManager::FindInfo(npcConfigId, type);
    }
    PlayerManager& players = PlayerManager::Instance();
    figure = players.GetFigure(type);
    viewObject = players.GetPlayer(type);
    animator = players.GetAnimator(type);
    // Without a row the parent and the active flag remain as the previous state left them.
    if (!npcInfo || !viewObject) return;
    viewObject->SetActive(npcInfo->isShow);
    BuildLinkPath();
}

// Puts the view under the map node named in the row, or under the scene's root if the path is
// empty or not found. The row's position is local, so this has to come before SetLocalPosition.
void PlayerStatusBase::BuildLinkPath() {
    const DecoWorld* world = DecoManager::Instance().CurrentWorld();
    const Node* map = world ? world->Graphic().Content() : nullptr;
    const std::string& path = npcInfo->linkPath;
    Node* parent = map && !path.empty() ? map->Find(path) : nullptr;
    if (!parent) parent = &DecoSceneRoot::Instance().GetNode();
    if (parent != viewObject->Parent()) viewObject->SetParent(parent);
}

void PlayerStatusBase::SetLocalPosition() {
    if (!npcInfo || !viewObject) return;
    viewObject->SetLocalPosition(PlayerManager::GetVector3(npcInfo->position));
    // The figure needs no check: the view was obtained through it.
    figure->Graphic().SortAt(0);
}

void PlayerStatusBase::SetRotation(float seconds) {
    if (npcInfo && figure) figure->Graphic().Turn(PlayerManager::GetVector3(npcInfo->rotation), seconds);
}

void PlayerStatusBase::PlayAnimation() {
    if (npcInfo) CrossFade(npcInfo->animName);
}

void PlayerStatusBase::CrossFade(std::string_view state) {
    // A share of 0.1 of a clip of 2 seconds blends for 0.2 seconds.
    if (animator) animator->CrossFade(state, crossTime * animator->ClipLength(state));
}

void PlayerStatusBase::Idle(float cross) {
    PlayerManager::Instance().SwitchPlayerStatus(playerType, PlayerStatusType::Idle, cross);
}

// --- Idle

void PlayerStatusIdle::OnStart() {
    if (!animator) return;
    CrossFade(PlayerManager::GetAnimationName(playerType, ActionName::Idle));
    // The upper bound is exclusive, hence the + 1: 10 to 24 seconds.
    int leisureTime = PlayerManager::Instance().dice.Int(ShortestLeisureTime, LongestLeisureTime + 1);
    delayedWork = After(this, leisureTime, [this] { SwitchPlayAnimStatus(); });
}

// PlayAnim returns to Idle after a clip that does not loop, which starts a new wait. No
// configuration is passed, so the character acts where it stands.
void PlayerStatusIdle::SwitchPlayAnimStatus() {
    PlayerManager& players = PlayerManager::Instance();
    std::span names = LeisureNames(playerType);
    players.SwitchPlayerStatus(playerType, PlayerStatusType::PlayAnim, PlayerManager::UsualCrossTime,
                               PlayerManager::NoConfig, {.animName = names[players.dice.Int(0, int(names.size()))]});
}

// --- PlayAnim

void PlayerStatusPlayAnim::OnInit(PlayerType type, int npcConfigId, float cross, PlayerStatusParams params) {
    PlayerStatusBase::OnInit(type, npcConfigId, cross, std::move(params));
    // Overrides the row's isShow, which the base has just applied.
    if (npcInfo && viewObject) viewObject->SetActive(true);
}

bool PlayerStatusPlayAnim::KeepsSeat() const {
    // An empty name starts no animation, so the Chief may still be in the seated pose of the state
    // before.
    return datas.animName.empty() || IsSitting(datas.animName);
}

void PlayerStatusPlayAnim::OnStart() {
    // No timer is set here, so the state lasts until another order arrives.
    if (datas.animName.empty() || !animator) return;
    CrossFade(datas.animName);
    WaitForEnd();
}

void PlayerStatusPlayAnim::WaitForEnd() {
    delayedWork = After(this, animator->ClipLength(datas.animName), [this] {
        if (!animator) return;
        // The count is compared before it drops: 3 replays, 2 replays, 1 ends, which makes three
        // plays. Zero or less still plays once. Returning here keeps the ended state from setting
        // another timer.
        if (datas.playNum-- <= 1) return SwitchIdleStatus();
        animator->Play(datas.animName);
        WaitForEnd();
    });
}

// The animator may be on another clip, as when the view was hidden meanwhile. That one's looping does not count.
void PlayerStatusPlayAnim::SwitchIdleStatus() {
    const Clip* clip = animator->Controller() ? animator->Controller()->Find(datas.animName) : nullptr;
    // A looping clip goes on in this state until the manager switches it.
    if (!clip || !clip->loops) Idle(CrossTimeAfterPlay);
}

// --- Fade

void PlayerStatusFade::OnStart() {
    // The view is active even if it is to vanish or its row hides it; opacity alone does the
    // hiding here.
    if (npcInfo && viewObject) viewObject->SetActive(true);
    Fade(datas.isShow, datas.isAnim);
}

void PlayerStatusFade::OnStop() {
    // The opacity stays at the value the tween had reached, so the next user of the view has to
    // set it.
    tween.Kill();
    PlayerStatusBase::OnStop();
}

void PlayerStatusFade::Fade(bool isShow, bool isAnim, Callback<> action) {
    // Without a view the action still runs, so the chain of states does not get stuck.
    if (!viewObject) return action();
    float target = isShow ? 1 : 0;
    // The old tween has to go first, or it would write over the opacity set next.
    tween.Kill();
    // An animated fade starts from the opposite end, whatever the opacity was: showing goes from 0
    // to 1.
    viewObject->Require<CanvasGroup>()->SetAlpha(isAnim ? 1 - target : target);
    if (!isAnim) return action();
    tween = Tween::Fade(*viewObject, target, datas.animTime).OnEnd(std::move(action));
}

// --- AutoFade

void PlayerStatusAutoFade::OnInit(PlayerType type, int npcConfigId, float cross, PlayerStatusParams params) {
    // Must be read before the base's OnInit, which sets the active flag from the row.
    const Node* view = PlayerManager::Instance().GetPlayer(type);
    isShowNow = view && view->IsActiveSelf();
    PlayerStatusFade::OnInit(type, npcConfigId, cross, std::move(params));
}

bool PlayerStatusAutoFade::KeepsSeat() const {
    return npcInfo && IsSitting(npcInfo->animName);
}

void PlayerStatusAutoFade::OnStart() {
    // OnInit has already hidden a character whose row says so, and the state then just waits.
    if (!HasPlace()) return;
    // A hidden character is moved first, so the distance below is 0 and it appears without fading
    // out elsewhere.
    if (!isShowNow) SetLocalPosition();
    // The depth follows from the height, so only x and y are compared.
    float distance = (viewObject->LocalPosition() - PlayerManager::GetVector3(npcInfo->position)).XY().Length();
    if (datas.isAnim && distance > AtPlaceTolerance) return FadeOver();
    Appear(/*isAnim=*/false);
}

void PlayerStatusAutoFade::FadeOver() {
    Fade(/*isShow=*/false, /*isAnim=*/true);
    // With animTime 0.5 it fades out for 0.5 seconds, stays unseen for 0.5, then moves and fades
    // in until 1.5.
    delayedWork = After(this, 2 * datas.animTime, [this] { Appear(/*isAnim=*/true); });
}

// Fade comes last because without animation it calls SwitchIdleStatus at once, and that may stop
// this state.
void PlayerStatusAutoFade::Appear(bool isAnim) {
    SetLocalPosition();
    SetRotation();
    PlayAnimation();
    Fade(/*isShow=*/true, isAnim, {this, &PlayerStatusAutoFade::SwitchIdleStatus});
}

void PlayerStatusAutoFade::SwitchIdleStatus() {
    if (playerType != PlayerType::Chief || !KeepsSeat()) Idle(PlayerManager::UsualCrossTime);
}

// --- Walk

void PlayerStatusWalk::OnStart() {
    // A character nobody sees has no visible place to set off from, so it is placed as in
    // AutoFade.
    if (!HasPlace() || !isShowNow) return PlayerStatusAutoFade::OnStart();
    Vec2 from = viewObject->LocalPosition().XY(), to = PlayerManager::GetVector3(npcInfo->position).XY();
    if ((to - from).Length() <= AtPlaceTolerance) {
        Fade(/*isShow=*/true, /*isAnim=*/false);
        return Arrive();
    }
    const Footpaths paths(PlayerManager::Instance().walks);
    std::optional<Route> route = paths.FindRoute(from, to);
    float length = route ? Footpaths::Length(*route) : 0;
    // Fades over even if isAnim is false, as that flag only concerns the setting off.
    if (!route || length > LongestWalk) return FadeOver();

    const Gait& gait = Gaits[int(playerType)];
    // The first and last points stay, so the walk begins under the figure and ends at the row's
    // place. A route of two points is not shifted.
    for (size_t i = 1; i + 1 < route->size(); ++i) (*route)[i].position += gait.side;
    // After the shift, because the offset may push a point into a tree.
    paths.AvoidTrees(*route);
    Fade(/*isShow=*/true, datas.isAnim);
    // A route of 8 units gives 8 / 5 = 1.6, so the Dog walks at 1.3 * 1.6 = 2.08.
    float pace = gait.pace * std::clamp(length / LongestStroll, 1.f, FastestPace);
    figure->Walk(std::move(*route), pace, {this, &PlayerStatusWalk::Arrive});
}

void PlayerStatusWalk::Arrive() {
    // Sets the exact position of the row, including the depth, which the route's planar points
    // lack.
    SetLocalPosition();
    SetRotation(TurnAtPlaceSeconds);
    PlayAnimation();
    Fade(/*isShow=*/true, /*isAnim=*/false, {this, &PlayerStatusWalk::SwitchIdleStatus});
}

void PlayerStatusWalk::OnStop() {
    // Ends the walk, so that it does not move the view under the next state.
    if (figure) figure->Stop();
    PlayerStatusAutoFade::OnStop();
}

}
