#include "debug/player/EventSteps.h"

#include "debug/script/ScriptWorld.h"
#include "game/orders/strip/BaseOrderController.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/entries/EntryPile.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"

namespace Game {

bool Uncover(SimplePlayer& player, const Node& icon) {
    const EntryPile* pile = EntryPile::Over(icon);
    if (!pile || !ScriptWorld::IsFree(pile->GetNode())) return false;
    player.hands.press(ScriptWorld::Middle(pile->GetNode()));
    player.Wait(1);
    return true;
}

bool BringIntoView(SimplePlayer& player, const Node& button) {
    constexpr int mostSwipes = 6;
    const Ref<const Node> wanted = &button;  // its event may end meanwhile
    Uncover(player, button);
    Vec2 middle = ScriptWorld::Middle(BaseOrderController::Instance()->GetNode());
    for (int swipes = 0; swipes < mostSwipes && wanted && !ScriptWorld::IsFree(*wanted); ++swipes) {
        player.GiveWayToPopUp();
        float way = ScriptWorld::Middle(*wanted).x < middle.x ? middle.x / 2 : -middle.x / 2;
        player.hands.drag(middle, middle + Vec2{way, 0});
        player.Wait(2);
    }
    return wanted && ScriptWorld::IsFree(*wanted);
}

bool OpenEntry(SimplePlayer& player, std::string_view key, const Booking& booking) {
    const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry(key);
    if (!icon || !icon->IsActive() || !BringIntoView(player, *icon)) return false;
    player.Press(Format("tapped {0}", key), *icon, booking);
    player.Wait(SimplePlayer::Patience);
    return true;
}

}
