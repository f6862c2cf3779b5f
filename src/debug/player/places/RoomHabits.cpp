// What the simple player does in the rooms: it goes home when it can pay for a node, tries a style, buys it, and claims
// the room's box. Scripts get `tap room-bubble NODE`, `tap furniture NODE` and the keys `room-bubbles` and
// `room-style`.
#include <algorithm>

#include "config/NewWorld.h"
#include "config/room/TableConfigManage.h"
#include "debug/player/SimplePlayer.h"
#include "debug/player/places/CleaningHabits.h"
#include "debug/player/places/HomeHabits.h"
#include "debug/script/ScriptHooks.h"
#include "debug/script/ScriptWorld.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/ui/Main_DecorationController.h"
#include "decoration/room/ui/RoomTimeLineManager.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "game/rewards/UIPopupRewardController.h"
#include "platform/input/Input.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

Main_DecorationController* RoomSubView() {
    return Main_DecorationController::mainController.Get();
}

std::string InChoiceBar(const std::string& path) {
    return "Root/Views/UIDecorationMain/SelectUI/" + path;
}

bool IsFurnishing() {
    return (RoomSubView() && (RoomSubView()->Bar().IsBusy() || RoomSubView()->isGetingBox)) ||
           RoomTimeLineManager::Instance().IsPlaying();
}

// The player looks round for a second before somebody speaks.
bool IsStoryComing() {
    return std::ranges::count(Input::LockReasons(), "a room's story is coming") > 0;
}

// Returns the previewed style while the bar waits for the player's choice.
const RoomItem* OfferedStyle() {
    return RoomSubView() && RoomSubView()->IsBarOpen() && !IsFurnishing() ? RoomSubView()->Bar().SelectedItem()
                                                                          : nullptr;
}

bool IsAffordableNode(const Config::TableRoomNode& row) {
    Room* room = RoomManager::Instance().CurrentInRoom();
    return room && room->Data().GetNodeStatus(row.id) == RoomItem::Status::UnLock && row.nodeBehaviour < 1 &&
           !row.isRvGet && RoomPurchase::CanPay(row);
}

Booking& AddToBooks(Booking& booking, const ResList& rewards) {
    booking.change = Sum(booking.change, CountRewards(rewards));
    return booking;
}

// On the lane, the room behind the door that comes next. Otherwise the newest one.
int RoomToFurnish() {
    if (!Config::isNewWorld()) return RoomManager::Instance().GetLastRoomId();
    const DecoWorld* world = DecoManager::Instance().CurrentWorld();
    const DecoNode* door = world ? world->GetSuggestNode() : nullptr;
    return door && door->IsOwned() ? door->GetBuildingRoom() : 0;
}

bool CanFurnish() {
    return RoomManager::Instance().CountAffordableNodes(RoomToFurnish()) > 0;
}

bool OpenRoomNode(SimplePlayer& player) {
    if (!RoomSubView() || !SceneFsm::IsAtHome() || DecoManager::Instance().IsInWorld || !CanFurnish()) return false;
    Ref<UIBubble> chosen;
    for (const auto& [nodeId, bubble] : RoomSubView()->Bubbles()) {
        if (IsAffordableNode(bubble->NodeConfig())) chosen = bubble;
        if (bubble->NodeConfig().nodeBehaviour > 0 && !chosen) chosen = bubble;  // It may lie in the other view.
    }
    if (!chosen || !chosen->GetNode().IsActive()) return false;
    player.Wait(1.5);  // The bubbles pop in and glide apart.
    player.GiveWayToPopUp();
    // A closed pop-up may have started a lesson, or a dialogue that was waiting.
    bool isTaught = GuideSubSystem::Instance().IsShowingGuide() || StorySubSystem::Instance().IsShowing();
    if (!chosen || !chosen->GetNode().IsActive() || Input::IsLocked() || isTaught) return false;
    if (!ScriptWorld::IsFree(chosen->Child("PlaceBg"))) {
        constexpr std::string_view icons = "Root/Views/MainGroup/RightGroup/Viewport/Content/More";
        if (player.CanPress(UINameConst::UIMainHome, icons))
            return player.Press("gathered the icons", UINameConst::UIMainHome, icons, {});
        player.Fail(Format("the bubble of {0} is covered", chosen->Id()));
    }
    return player.Press(Format("tapped the bubble of {0}", chosen->Id()), chosen->GetNode());
}

bool BuyByCleaning(SimplePlayer& player, const Config::TableRoomNode& row) {
    Booking booking{.change = {{row.unLockResType, -row.unLockPrice}}};
    AddToBooks(booking, ResData::FromLists(row.decoReward, row.rewardNum));
    return player.Do(Format("cleaned {0}", int(row.id)), booking, [&] {
        player.hands.press(ScriptWorld::Middle(RoomSubView()->Bar().Child("SelectFurnituresGroup/SureSelectButton")));
        PlayCleaningLevel(player);
    });
}

bool BuyRoomNode(SimplePlayer& player) {
    constexpr auto home = UINameConst::UIMainHome;
    std::string close = InChoiceBar("SelectFurnituresGroup/CloseSelectButton");
    if (!OfferedStyle()) return false;
    player.Wait(SimplePlayer::Patience);  // It may still be sliding in.
    if (!OfferedStyle() || !player.CanPress(home, close)) return false;
    const RoomNode& node = OfferedStyle()->GetNode();
    const Config::TableRoomNode row = node.Config();
    if (!IsAffordableNode(row)) return player.Press("closed the bar", home, close, {});
    if (row.asmrLevel > 0) return BuyByCleaning(player, row);

    std::vector<RoomItem*> styles = node.ItemListWithOutOld();
    int index = player.dice.Int(0, static_cast<int>(styles.size()));
    std::string style = styles[static_cast<size_t>(index)]->Id();
    const char* slots = styles.size() == 4 ? "FurnituresFourLayout" : "FurnituresLayout";
    player.Press("tried a style", home, InChoiceBar(Format("LayoutGroup/{0}/FurnitureItem{1}", slots, index)), {});
    player.Wait(SimplePlayer::Patience);
    Booking booking{.change = {{row.unLockResType, -row.unLockPrice}}};
    player.Press("bought " + style, home, InChoiceBar("SelectFurnituresGroup/SureSelectButton"),
                 AddToBooks(booking, ResData::FromLists(row.decoReward, row.rewardNum)));
    if (RoomManager::Instance().CurrentInRoom()->Data().GetNodeSelectedItemId(row.id) != style)
        player.Fail("it has another style");
    return true;
}

bool IsRoomBoxOpen() {
    return RoomSubView() && RoomSubView()->isGetingBox && UIManager::Opened<UIPopupRewardController>();
}

bool ClaimRoomBox(SimplePlayer& player) {
    if (!IsRoomBoxOpen()) return false;
    return player.Do("claimed the room's box", {}, [&] {
        for (int tries = 0; IsRoomBoxOpen() && tries < 20; ++tries) {  // The box opens first.
            Input::FeedBack();
            player.Wait(0.3);
        }
    });
}

bool LeaveForRoom(SimplePlayer& player) {
    return CanFurnish() && GoHome(player, "went to the room");
}

bool GoThroughDoor(SimplePlayer& player) {
    constexpr std::string_view home = UINameConst::UIMainHome, button = "Root/BottomGroup/Middle/Decration";
    if (!Config::isNewWorld() || !DecoManager::Instance().IsInWorld || !SceneFsm::IsAtHome() || !CanFurnish() ||
        !player.CanPress(home, button))
        return false;
    player.Press("went through a door", home, button, {});
    constexpr double timeToWalk = 5;
    player.Wait(timeToWalk);
    return true;
}

// --- The way to the next room

bool UnlockNextRoom(SimplePlayer& player) {
    return player.TakeUp("unlocked the next room", UINameConst::UIPopupUnlockRoom, "Root/MiddleGroup/ButtonUnlock");
}

// The map offers a room again whose announcement was closed.
bool OpenMap(SimplePlayer& player) {
    constexpr auto button = "Root/BottomGroup/Middle/Decration";
    if (Config::isNewWorld() || !SceneFsm::IsAtHome() || IsFurnishing() ||
        RoomManager::Instance().CanUnLockNewRoom() < 1 || !player.CanPress(UINameConst::UIMainHome, button))
        return false;
    return player.Press("opened the map", UINameConst::UIMainHome, button, {});
}

// Taps the newest house until it has been downloaded and revealed, and lets the player in.
bool EnterNewestHouse(SimplePlayer& player) {
    constexpr int mostTaps = 30;
    RoomManager& rooms = RoomManager::Instance();
    int roomId = rooms.GetLastUnLockRoomId();
    auto isDue = [] {
        return SimplePlayer::IsInFront(UINameConst::UIRoomMap) && !GuideSubSystem::Instance().IsShowingGuide();
    };
    if (!isDue() || rooms.IsFinish(roomId)) return false;
    std::string house = "Root/Scroll View/Viewport/Content/MapBg/";
    for (const Config::TableRoomMap* row : Config::TableConfigManage::GetRoomMap(rooms.RoomChapter()))
        if (std::ranges::count(row->roomIds, roomId)) house += row->node;
    for (int taps = 0; player.Wait(1), isDue(); ++taps) {
        if (taps == mostTaps) player.Fail(Format("the map does not lead into room {0}", roomId));
        if (!Input::IsLocked() && player.CanPress(UINameConst::UIRoomMap, house))
            player.Press("tapped the newest house", UINameConst::UIRoomMap, house, {});
    }
    return true;
}

// --- Scripts

Vec2 LocateRoomBubble(int nodeId) {
    const Ref<UIBubble>* bubble = RoomSubView() ? RoomSubView()->Bubbles().Find(nodeId) : nullptr;
    if (!bubble || !(*bubble)->GetNode().IsActive()) throw ScriptFailure(Format("{0} has no bubble", nodeId));
    return ScriptWorld::Middle((*bubble)->GetNode());
}

Vec2 LocateFurniture(int nodeId) {
    const Room* room = RoomManager::Instance().CurrentInRoom();
    if (!room || !room->GetNode(nodeId)) throw ScriptFailure(Format("{0} is not in the room", nodeId));
    return room->GetRoomNodeScreenPos(nodeId);
}

// In all rooms.
int CountFurnishedNodes() {
    int count = 0;
    const RoomManager& rooms = RoomManager::Instance();
    for (int index = 0, roomId; (roomId = rooms.GetRoomIdByChapterIndex(index)) > 0; ++index)
        count += rooms.GetRoomProgress(roomId).decNum;
    return count;
}

// Of the next place on the lane, or of the cheapest piece in the room behind the next door. 0 when all is done.
int NextPrice() {
    const DecoWorld* world = DecoManager::Instance().CurrentWorld();
    const DecoNode* place = world ? world->GetSuggestNode() : nullptr;
    if (place && !place->IsOwned()) return place->Config().price;
    const auto pieces = RoomManager::Instance().NodesForSale(RoomToFurnish());
    return pieces.empty() ? 0 : int{(*std::ranges::min_element(pieces, {}, [](const Config::TableRoomNode* row) {
                                        return int{row->unLockPrice};
                                    }))->unLockPrice};
}

JsonValue ReadRoomBubbles() {
    JsonValue ids(JsonValue::Kind::List);
    if (RoomSubView())
        for (const auto& [nodeId, bubble] : RoomSubView()->Bubbles())
            if (bubble->GetNode().IsActive()) ids.Add(nodeId);
    return ids;
}

}

void AddRoomHabits(Feature& feature) {
    feature.Add(PlayerHabit{"room nodes opened", UINameConst::UIMainHome, 400, OpenRoomNode});
    feature.Add(PlayerHabit{"room nodes bought", UINameConst::UIMainHome, 400, BuyRoomNode});
    feature.Add(PlayerHabit{"went to the room", UINameConst::MergeMain, 20, LeaveForRoom});
    feature.Add(PlayerHabit{"doors entered", UINameConst::UIMainHome, 400, GoThroughDoor});
    feature.Add(PlayerDuty{"room boxes", ClaimRoomBox, IsRoomBoxOpen});
    feature.Add(PlayerDuty{"rooms unlocked", UnlockNextRoom});
    feature.Add(PlayerDuty{"houses entered", EnterNewestHouse});
    feature.Add(PlayerHabit{"opened the map", UINameConst::UIMainHome, 400, OpenMap});
    feature.Add(PlayerShow{[] { return SimplePlayer::IsInFront(UINameConst::UIRoomMap); }});
    feature.Add(PlayerShow{IsFurnishing});
    feature.Add(PlayerShow{IsStoryComing});
    feature.Add(BusyCheck{IsFurnishing});

    feature.Add(TouchTarget{"room-bubble", LocateRoomBubble});
    feature.Add(TouchTarget{"furniture", LocateFurniture});
    feature.ScriptKey("room-bubbles", ReadRoomBubbles);
    feature.ScriptKey("room-pieces", CountFurnishedNodes);
    feature.ScriptKey("next-price", NextPrice);
    feature.ScriptKey("room-finished", [](int roomId) { return RoomManager::Instance().IsFinish(roomId); });
    feature.ScriptKey("room-style", [] { return OfferedStyle() ? OfferedStyle()->Id() : std::string(); });
}

}
