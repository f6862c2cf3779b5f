// Teaches the simple player Butterfly House: it looks in when a handful of items wait, empties the basket, merges what
// it can and releases every butterfly.
#include <algorithm>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "debug/player/StripSwiping.h"
#include "debug/script/ScriptWorld.h"
#include "events/boards/butterfly/ButterflyWorkShopModel.h"
#include "events/boards/butterfly/UIButterflyWorkShopMainController.h"
#include "events/core/entries/ActivityDynamicEntryManager.h"
#include "events/kit/views/EventIcon.h"
#include "framework/Feature.h"
#include "game/merge/model/MergeManager.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

using Garden = ButterflyWorkShopModel;
constexpr int GardenCells = Garden::BOARD_WIDTH * Garden::BOARD_HEIGHT;

UIButterflyWorkShopMainController* GardenInFront() {
    auto* window = UIManager::Opened<UIButterflyWorkShopMainController>();
    return window && ScriptWorld::IsFree(window->Child("Root/ButtonHelp")) ? window : nullptr;
}

// Returns the ids of the items on the small board, with -1 for a free cell.
std::vector<int> ReadGarden() {
    std::vector<int> ids;
    for (int cell = 0; cell < GardenCells; ++cell)
        ids.push_back(MergeManager::Instance().GetBoardItem(cell, Garden::BoardId)->id);
    return ids;
}

std::optional<std::pair<int, int>> FindGardenPair(const std::vector<int>& ids) {
    for (auto first = ids.begin(); first != ids.end(); ++first)
        if (auto twin = std::find(first + 1, ids.end(), *first); *first > 0 && twin != ids.end())
            return std::pair(static_cast<int>(first - ids.begin()), static_cast<int>(twin - ids.begin()));
    return std::nullopt;
}

// The prize is that of a flower which has no butterfly yet.
Booking BookButterfly() {
    Booking booking;
    for (int slot = 1; slot <= Garden::SlotCount(); ++slot)
        if (ResData prize = Garden::RewardOfSlot(slot); !Garden::Instance().IsClaimed(slot))
            booking.oneOf.push_back({{prize.id, prize.count}});
    return booking;
}

bool TendGarden(SimplePlayer& player) {
    if (!GardenInFront()) return false;
    player.Wait(SimplePlayer::Patience);  // until the window stands still and the last item has landed
    UIButterflyWorkShopMainController* window = GardenInFront();
    if (!window || !Garden::Instance().IsRunning()) return false;
    if (window->IsBusy()) return true;

    const auto& board = window->Child<MergeBoard>("Root/Board");
    auto place = [&](int cell) { return WorldToScreen(board.IndexToPosition(cell)); };
    std::vector<int> before = ReadGarden();
    if (auto top = std::ranges::find(before, Garden::TopItem); top != before.end()) {
        int cell = static_cast<int>(top - before.begin());
        if (board.SelectIndex() != cell)
            player.Do("selected a butterfly", {}, [&] { player.hands.press(place(cell)); });
        player.Do("released a butterfly", BookButterfly(), [&] { player.hands.press(place(cell)); });
        player.Count("butterflies released");
    } else if (auto pair = FindGardenPair(before)) {
        player.Do(Format("merged {0} and {1} in the garden", pair->first, pair->second), {},
                  [&] { player.hands.drag(place(pair->first), place(pair->second)); });
    } else if (!Garden::Instance().UnSetItems().IsEmpty()) {
        player.Press("took from the basket", UINameConst::UIButterflyWorkShopMain, "Root/NewItem", {});
        player.Wait(SimplePlayer::Patience);
    } else {
        return false;
    }
    if (GardenInFront() && ReadGarden() == before) player.Fail("nothing has changed in the garden");
    return true;
}

bool VisitGarden(SimplePlayer& player) {
    constexpr int handful = 5;
    if (!Garden::Instance().IsStart() || Garden::Instance().UnSetItemsCount() < handful) return false;
    auto* icon = ActivityDynamicEntryManager::Instance().GetDynamicEntryBehaviour<EventIcon>(
        ActivityDynamicEntryConst::Dc_GameButterflyWorkShop);
    if (!icon || !icon->GetNode().IsActive() || !BringIntoView(player, icon->GetNode())) return false;
    player.Do("opened the garden", {}, [&] { player.hands.press(ScriptWorld::Middle(icon->GetNode())); });
    player.Wait(SimplePlayer::Patience);
    return true;
}

}

void AddButterflyHabits(Feature& feature) {
    feature.Add(PlayerHabit{"garden visits", UINameConst::MergeMain, 20, VisitGarden});
    feature.Add(PlayerDuty{"garden moves", TendGarden});
}

}
