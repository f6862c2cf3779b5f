/*
 * Decides when the characters move: it watches the world's suggested node and sends them there
 * when it changes. After a node is mended they first act beside it, and hasCheered then makes them
 * walk on even if the suggestion is the same. The field awaited holds the node they were last sent
 * to, and nextLookAt spaces the looks. TakePlaces must come first, as OnFrame does nothing without
 * a world.
 */
#include "decoration/world/figures/WorldFigures.h"

#include <algorithm>

#include "common/tree/TreeSearch.h"
#include "decoration/world/figures/PlayerManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/ui/bubbles/NodeBubbleManager.h"
#include "platform/core/Clock.h"
#include "platform/time/Tween.h"

namespace Game {

namespace {
// In seconds. The cheer puts off the next look, so nobody walks away before 1.8 seconds have
// passed.
constexpr double LookPeriod = 0.25, CheerSeconds = 1.8;
constexpr PlayerType Passengers[] = {PlayerType::Chief, PlayerType::Dog};
}

void WorldFigures::OnCreate() {
    DecoManager::Instance().bubblesExpired.Add({this, &WorldFigures::Cheer});
    NodeBubbleManager::Instance().playTapped.Add(
        {this, [](DecoNode& node) { PlayerManager::Instance().PlayAnimation(node); }});
}

void WorldFigures::TakePlaces(DecoWorld& shown) {
    world = &shown;
    // Remembered before the first look, which would otherwise send them walking to where they are
    // just being placed.
    awaited = shown.GetSuggestNode();
    hasCheered = false;
    PlayerManager::Instance().InitPlayers();
    PlayerManager::Instance().UpdatePlayersState(Animate::No);
}

void WorldFigures::Cheer(DecoNode& mended) {
    PlayerManager& players = PlayerManager::Instance();
    // A cheer in another world or during a play scene is skipped, and so is a node without a
    // configuration, which has no animations to offer.
    if (&mended.World() != world.Get() || players.IsPlayAnim() || !players.FindConfig(mended.Config().npcConfigId))
        return;
    for (PlayerType type : AllPlayers) players.AnimShowPlayer(type, 0, Animate::No);  // one may be fading over
    players.PlayAnimation(&mended, PlayerManager::Moment::Decorating, PlayerManager::UsualCrossTime, Animate::Yes,
                          PlayerManager::Parent::Keep);
    hasCheered = true;
    nextLookAt = Clock::GameTime() + CheerSeconds;
}

// A gate is a place on a path whose look has parts that swing. It stands open while somebody walks near it.
void WorldFigures::SwingGates() {
    constexpr float reach = 1.6f, openWidth = 0.12f, seconds = 0.3f;
    PlayerManager& players = PlayerManager::Instance();
    for (const TableWalk& path : players.walks) {
        const DecoNode* place = path.node > 0 ? DecoManager::Instance().FindNode(path.node) : nullptr;
        const Node* look = place && place->CurrentItem() ? place->CurrentItem()->ViewNode() : nullptr;
        if (!look) continue;
        bool isWanted = std::ranges::any_of(AllPlayers, [&](PlayerType type) {
            const Figure* figure = players.GetFigure(type);
            return figure && figure->IsWalking() &&
                   (players.GetPlayer(type)->Position() - look->Position()).XY().Length() < reach;
        });
        // True only when the gate changes: insert reports a new entry, erase a removed one.
        // Otherwise the tweens would restart every frame.
        bool hasChanged = isWanted ? openGates.insert(path.node).second : openGates.erase(path.node) > 0;
        if (!hasChanged) continue;
        for (Node* part : ViewObjectVisitor::FindChildren(*look, "Swing")) {
            // The earlier swing is stopped, so a gate that turns round halfway is moved by one
            // tween only.
            Tween::KillOf(part);
            Tween::Scale(*part, {isWanted ? openWidth : 1, 1, 1}, seconds);
        }
    }
}

// Purchases, rooms and events all change the suggestion, so it is polled.
void WorldFigures::OnFrame() {
    // Gates follow the walkers every frame, not just at each look.
    if (world) SwingGates();
    if (!world || Clock::GameTime() < nextLookAt) return;
    nextLookAt = Clock::GameTime() + LookPeriod;
    DecoNode* next = world->GetSuggestNode();
    bool isInFog = next && next->Area().GetStatus() < DecoArea::Status::MaskRemove;
    // On these returns awaited stays unchanged, so a node in fog or a change during a scene is
    // taken up at a later look.
    if ((next == awaited.Get() && !hasCheered) || isInFog || PlayerManager::Instance().IsPlayAnim()) return;
    awaited = next;
    hasCheered = false;
    // Null is passed on as well and sends them to their closing places.
    PlayerManager::Instance().WalkPlayers(next);
}

// Only the graphics are hidden; the states run on.
void WorldFigures::BoardVan() {
    for (PlayerType type : Passengers)
        if (Figure* figure = PlayerManager::Instance().GetFigure(type)) figure->Graphic().SetHidden(true);
}

void WorldFigures::LeaveVan(Vec2 door) {
    PlayerManager& players = PlayerManager::Instance();
    for (PlayerType type : Passengers) {
        Figure* figure = players.GetFigure(type);
        if (!figure) continue;
        figure->Graphic().SetHidden(false);
        // The walk takes its start from the view's position, so the figure has to stand at the
        // door before WalkPlayer.
        figure->Graphic().SetPosition(door);
        players.WalkPlayer(type, awaited.Get(), Animate::Yes);
    }
}

}
