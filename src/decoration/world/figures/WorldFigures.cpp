#include "decoration/world/figures/WorldFigures.h"

#include "decoration/world/figures/PlayerManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/ui/bubbles/NodeBubbleManager.h"
#include "platform/core/Clock.h"

namespace Game {

namespace {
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
    awaited = shown.GetSuggestNode();
    hasCheered = false;
    PlayerManager::Instance().InitPlayers();
    PlayerManager::Instance().UpdatePlayersState(Animate::No);
}

void WorldFigures::Cheer(DecoNode& mended) {
    PlayerManager& players = PlayerManager::Instance();
    if (&mended.World() != world.Get() || players.IsPlayAnim() || !players.FindConfig(mended.Config().npcConfigId))
        return;
    for (PlayerType type : AllPlayers) players.AnimShowPlayer(type, 0, Animate::No);  // one may be fading over
    players.PlayAnimation(&mended, PlayerManager::Moment::Decorating, PlayerManager::UsualCrossTime, Animate::Yes,
                          PlayerManager::Parent::Keep);
    hasCheered = true;
    nextLookAt = Clock::GameTime() + CheerSeconds;
}

// Purchases, rooms and events all change the suggestion, so it is polled.
void WorldFigures::OnFrame() {
    if (!world || Clock::GameTime() < nextLookAt) return;
    nextLookAt = Clock::GameTime() + LookPeriod;
    DecoNode* next = world->GetSuggestNode();
    bool isInFog = next && next->Area().GetStatus() < DecoArea::Status::MaskRemove;
    if ((next == awaited.Get() && !hasCheered) || isInFog || PlayerManager::Instance().IsPlayAnim()) return;
    awaited = next;
    hasCheered = false;
    PlayerManager::Instance().WalkPlayers(next);
}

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
        figure->Graphic().SetPosition(door);
        players.WalkPlayer(type, awaited.Get(), Animate::Yes);
    }
}

}
