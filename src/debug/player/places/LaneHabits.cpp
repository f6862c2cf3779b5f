// What the simple player does on the lane: it goes home when it can pay for a place, mends it, and returns to the board
// when the coins are gone. Scripts get `tap bubble NODE`, `tap place NODE` and the keys `bubbles` and `panel` here too.
#include "config/decoration/DecorationConfigManager.h"
#include "debug/player/SimplePlayer.h"
#include "debug/player/places/HomeHabits.h"
#include "debug/script/ScriptHooks.h"
#include "debug/script/ScriptWorld.h"
#include "decoration/world/model/DaysManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/ui/DecoSelectUI.h"
#include "decoration/world/ui/Main_WorldDecorationController.h"
#include "decoration/world/ui/bubbles/NodeBubbleManager.h"
#include "decoration/world/views/DecoAreaGraphic.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "platform/core/Clock.h"
#include "platform/scene/Screen.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr std::string_view HomeWindow = UINameConst::UIMainHome;
constexpr std::string_view PlayButton = "Root/BottomGroup/Middle/Play",
                           DecorateButton = "Root/BottomGroup/Middle/Decration",
                           BackButton = "Root/BottomGroup/Middle/Return";

std::string InPanel(const std::string& path) {
    return "Root/Views/UIWorldDecoration/SelectUI/" + path;
}

bool IsMending() {
    const auto& view = Main_WorldDecorationController::mainController;
    return view && view->Panel().IsBusy();
}

// Returns the panel while it waits for the player's choice.
DecoSelectUI* WaitingPanel() {
    const auto& view = Main_WorldDecorationController::mainController;
    return view && view->IsPanelOpen() && !IsMending() && view->Panel().GetDecoNode() ? &view->Panel() : nullptr;
}

Node* ShownBubble(const DecoNode* node) {
    auto* bubble =
        node ? NodeBubbleManager::Instance().GetBubble(NodeBubbleManager::BubbleType::Normal, *node) : nullptr;
    return bubble && bubble->GetNode().IsActive() ? &bubble->GetNode() : nullptr;
}

DecoNode* AffordablePlace() {
    const DecoWorld* world = DecoManager::Instance().CurrentWorld();
    DecoNode* node = world ? world->GetSuggestNode() : nullptr;
    bool isDue = node && !node->IsOwned() && node->CanAfford();
    return isDue && AreaDownloads::Get().CountMissingBundles(node->Area().Id()) == 0 ? node : nullptr;
}

// The books follow the tables here, not the purchase's own account of itself.
Booking BookPurchase(const DecoNode& node) {
    const DecoTables::TableNodes& row = node.Config();
    Booking booking{.change = {{row.costId, -row.price}}};
    auto add = [&](const ResList& rewards) { booking.change = Sum(booking.change, CountRewards(rewards)); };
    add(ResData::FromLists(row.rewardId, row.rewardNumber));
    const DaysManager& days = DaysManager::Instance();
    add(DaysManager::GetDayStepRewardByIndex(days.GetDayConfig(), days.DayStep() + 1));
    // New sheets can ask for less than those by which the last gift was paid.
    const DecoTables::TableAreas& area = node.Area().Config();
    int finished = DecoManager::Instance().GetAreaFinishedNodeCount(area.id) + 1;
    for (size_t step = 0; step < area.rewardNeedCount.size(); ++step) {
        if (area.rewardNeedCount[step] > finished || node.Area().Storage().areaReward.Get(static_cast<int>(step)))
            continue;
        const auto* gift = DecoTables::DecorationConfigManager::GetAreaRewardConfig(area.areaRewardId[step]);
        add(ResData::FromLists(gift->rewardId, gift->rewardNum));
    }
    return booking;
}

void WaitOnLane(SimplePlayer& player, const std::string& problem, const std::function<bool()>& isThere) {
    constexpr double patience = 5;
    for (double since = Clock::GameTime(); !isThere(); player.hands.watch())
        if (Clock::GameTime() - since > patience) player.Fail(problem);
}

bool OpenPlace(SimplePlayer& player) {
    DecoNode* node = AffordablePlace();
    if (!node || IsMending() || !SceneFsm::IsAtHome() || !player.CanPress(HomeWindow, DecorateButton)) return false;
    player.Wait(SimplePlayer::Patience);  // the button may still be sliding in
    if (!player.CanPress(HomeWindow, DecorateButton)) return false;
    if (DecoManager::Instance().IsInWorld)
        player.Press("opened the next place", HomeWindow, DecorateButton, {});
    else
        player.Press("left a room for the next place", HomeWindow, BackButton, {});
    WaitOnLane(player, "the panel does not open",
               [&] { return WaitingPanel() || !player.CanPress(HomeWindow, DecorateButton); });
    return true;
}

bool BuyPlace(SimplePlayer& player) {
    std::string button = InPanel("SelectFurnituresGroup/SureSelectButton");
    if (!WaitingPanel()) return false;
    player.Wait(SimplePlayer::Patience);  // it may still be sliding in
    if (!WaitingPanel() || !player.CanPress(HomeWindow, button)) return false;
    const DecoNode& node = *WaitingPanel()->GetDecoNode();
    if (node.IsOwned() || !node.CanAfford())
        return player.Press("closed the panel", HomeWindow, InPanel("SelectFurnituresGroup/CloseSelectButton"), {});

    int index = player.dice.Int(0, static_cast<int>(node.Config().itemList.size()));
    player.Press("tried a look", HomeWindow,
                 InPanel(Format("LayoutGroup/FurnituresLayout/FurnitureItem{0}", index + 1)), {});
    player.Wait(SimplePlayer::Patience);
    int nodeId = node.Id(), look = node.Config().itemList[static_cast<size_t>(index)];
    player.Press(Format("bought {0}", look), HomeWindow, button, BookPurchase(node));
    if (DecoManager::Instance().FindNode(nodeId)->Storage().currentItemId != look) player.Fail("it has another look");
    return true;
}

bool LeaveForBoard(SimplePlayer& player) {
    if (AffordablePlace() || !SceneFsm::IsAtHome() || !player.CanPress(HomeWindow, PlayButton)) return false;
    return player.Press("went to the board", HomeWindow, PlayButton, {});
}

bool LeaveForHome(SimplePlayer& player) {
    return AffordablePlace() && GoHome(player, "went home");
}

// --- Scripts

Vec2 LocateBubble(int nodeId) {
    Node* bubble = ShownBubble(DecoManager::Instance().FindNode(nodeId));
    if (!bubble) throw ScriptFailure(Format("{0} has no bubble", nodeId));
    return ScriptWorld::Middle(*bubble);
}

Vec2 LocatePlace(int nodeId) {
    const DecoNode* node = DecoManager::Instance().FindNode(nodeId);
    if (!node || !node->CameraTipTransform()) throw ScriptFailure(Format("the place {0} is not shown", nodeId));
    return WorldToScreen(node->CameraTipTransform()->Position(), DecoManager::Instance().GetCamera());
}

JsonValue ReadBubbles() {
    JsonValue ids(JsonValue::Kind::List);
    for (const auto& [id, node] : DecoWorld::NodeLib)
        if (ShownBubble(node)) ids.Add(id);
    return ids;
}

}

void AddLaneHabits(Feature& feature) {
    feature.Add(PlayerHabit{"places opened", HomeWindow, 40, OpenPlace});
    feature.Add(PlayerHabit{"places mended", HomeWindow, 40, BuyPlace});
    feature.Add(PlayerHabit{"went to the board", HomeWindow, 40, LeaveForBoard});
    feature.Add(PlayerHabit{"went home", UINameConst::MergeMain, 20, LeaveForHome});
    feature.Add(PlayerShow{IsMending});
    feature.Add(PlayerShow{[] { return SceneFsm::Current() == StatusType::Transition; }});
    feature.Add(BusyCheck{IsMending});

    feature.Add(TouchTarget{"bubble", LocateBubble});
    feature.Add(TouchTarget{"place", LocatePlace});
    feature.ScriptKey("bubbles", ReadBubbles);
    // The look that the open panel offers to buy, or 0.
    feature.ScriptKey("panel", [] {
        return WaitingPanel() && WaitingPanel()->SelectedItem() ? WaitingPanel()->SelectedItem()->Id() : 0;
    });
}

}
