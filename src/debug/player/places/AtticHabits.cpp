// Teaches the simple player June's Attic: it looks in when it has a saw, opens the crate and carries each piece to its
// place. Scripts get `drag attic 0 1`, from the loose piece to where it belongs.
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptHooks.h"
#include "debug/script/ScriptWorld.h"
#include "events/minigames/newbie_room/NewbieRoomModel.h"
#include "events/minigames/newbie_room/UINewbieRoomMainController.h"
#include "framework/DebugSwitches.h"
#include "framework/Feature.h"
#include "platform/core/Format.h"
#include "platform/core/Lockstep.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr int LoosePiece = 0;
constexpr const char* CrateButton = "Root/Room1/Room/RoomBtn";

UINewbieRoomMainController* OpenAttic() {
    return UIManager::Opened<UINewbieRoomMainController>();
}

Vec2 LocatePiece(int which) {
    if (!OpenAttic() || Attic().GetOpeningBox() < 1) throw ScriptFailure("no piece lies in the crate");
    const Node& room = OpenAttic()->Child("Root/Room1/Room");
    const Node& place = room.Child(std::to_string(Attic().GetCurrentNewbieRoomNode()->ItemArr.front()));
    return WorldToScreen((which == LoosePiece ? room.Child("Box/OpenBoxIcon/Mask/Icon") : place).Position());
}

bool HasWork() {
    return Attic().IsEarningSaws() && (Attic().GetKnifeCount() > 0 || Attic().GetOpeningBox() > 0);
}

// The next piece may reach a box.
Booking BookPiece() {
    const int placed = static_cast<int>(Attic().Storage().nodesData.Count()) + 1;
    for (const Config::NewbieRoomReawrd& box : Config::NewbieRoomConfigManager::Instance().NewbieRoomReawrdList)
        if (box.NeedCount == placed && !Attic().IsBoxClaimed(box.Id))
            return {.change = CountRewards(ResData::FromLists(box.RewardId, box.RewardCount))};
    return {};
}

bool FurnishAttic(SimplePlayer& player) {
    if (!OpenAttic() || !HasWork() || OpenAttic()->IsBusy()) return false;
    player.Wait(SimplePlayer::Patience);
    if (player.FrontWindow() != OpenAttic()) return false;
    if (Attic().GetOpeningBox() < 1) {
        player.Press("sawed a crate open", UINameConst::UINewbieRoomMain, CrateButton, {});
        return true;
    }
    const int piece = Attic().GetOpeningBox();
    player.Do(Format("furnished the attic with {0}", piece), BookPiece(),
              [&] { player.hands.drag(LocatePiece(LoosePiece), LocatePiece(LoosePiece + 1)); });
    if (!Attic().IsOwnNode(piece)) player.Fail("the piece is not in its place");
    player.Count("attic pieces placed");
    return true;
}

bool VisitAttic(SimplePlayer& player) {
    return HasWork() && OpenEntry(player, "Dc_GameNewbieRoom");
}

}

void AddAtticHabits(Feature& feature) {
    // Like events, the attic stays out of a script or test that does not ask for it.
    auto allow = [](bool isOn) { DebugSwitches::Instance().holdsAttic = !isOn; };
    feature.OnInit([] { DebugSwitches::Instance().holdsAttic = Lockstep::IsOn(); });
    feature.ServerSwitch("events", allow);
    feature.Option({.name = "attic", .label = "Let the attic invite the player"}, allow,
                   [] { return !DebugSwitches::Instance().holdsAttic; });

    feature.Add(PlayerHabit{"attic visits", UINameConst::MergeMain, 20, VisitAttic});
    feature.Add(PlayerDuty{"attic moves", FurnishAttic});
    feature.Add(PlayerShow{[] { return OpenAttic() && OpenAttic()->IsBusy(); }});
    feature.Add(TouchTarget{"attic", LocatePiece});
}

}
