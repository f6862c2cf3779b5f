// Teaches the simple player the events with a merge board of their own. It looks in when a handful of items wait,
// empties the basket, merges what it can and uses what pays.
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptWorld.h"
#include "events/boards/butterfly/ButterflyWorkShopModel.h"
#include "events/kit/boards/BoardWindow.h"
#include "events/melon/SummerWatermelonModel.h"
#include "events/melon/cellar/MelonCellarModel.h"
#include "events/melon/patch/SummerWatermelonOneModel.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// What the player has to know of one event.
struct EventBoardPlay {
    std::string_view window, icon;
    TimedEvent* event;
    std::function<int()> waiting;                              // what makes a visit worth while; usually the basket
    std::function<Booking()> take;                             // what the next of them may bring on the board
    std::function<Booking(int madeId)> merge;                  // what making such an item brings at once
    std::function<std::optional<Booking>(int itemId)> useful;  // what a tap on it brings; nothing if it should stay
    // Only where there is something to dig. Merges come first there.
    std::function<bool(int itemId)> canDig = {};
    std::function<int()> inBasket = {};
};

MergeManager& Merge() {
    return MergeManager::Instance();
}

const EventBoardPlay* PlayInFront() {
    const UIWindow* front = SimplePlayer::FrontWindow();
    if (!front) return nullptr;
    const auto* play = Registry<EventBoardPlay>::Find(&EventBoardPlay::window, std::string_view(front->WindowName()));
    return play && ScriptWorld::IsFree(front->Child("Root/ButtonClose")) ? play : nullptr;
}

std::vector<int> ReadCells(MergeBoardEnum board) {
    std::vector<int> ids;
    for (int cell = 0; cell < Merge().GetBoardCount(board); ++cell)
        ids.push_back(Merge().GetBoardItem(cell, board)->id);
    return ids;
}

// What is under a web can be merged with, but not moved.
std::optional<std::pair<int, int>> FindPairOn(MergeBoardEnum board) {
    int count = Merge().GetBoardCount(board);
    for (int held = 0; held < count; ++held)
        for (int cell = 0; cell < count && Merge().IsOpen(held, board); ++cell)
            if (Merge().IsBoardItemExist(held, board) &&
                MergeManager::IsCanMerge(Merge().GetBoardItem(held, board), Merge().GetBoardItem(cell, board)))
                return std::pair(held, cell);
    return std::nullopt;
}

bool TendBoard(SimplePlayer& player) {
    if (!PlayInFront()) return false;
    player.Wait(SimplePlayer::Patience);  // until the window stands still and the last item has landed
    const EventBoardPlay* play = PlayInFront();
    if (!play || !play->event->IsRunning()) return false;
    const auto& window = dynamic_cast<const BoardWindow&>(*player.FrontWindow());
    if (window.IsBusy()) return true;

    MergeBoardEnum id = Merge().MergeBoardID1();
    MergeBoard* board = MergeBoard::Of(id);
    if (board->IsDigging()) return true;
    auto place = [&](int cell) { return WorldToScreen(board->IndexToPosition(cell)); };
    std::vector<int> before = ReadCells(id);
    std::string key(play->event->Info().key);
    auto pair = FindPairOn(id);
    for (int cell = 0; cell < std::ssize(before) && !(play->canDig && pair); ++cell) {
        int itemId = before[static_cast<size_t>(cell)];
        std::optional<Booking> booking = itemId > 0 && Merge().IsOpen(cell, id) ? play->useful(itemId) : std::nullopt;
        if (!booking) continue;
        if (board->SelectIndex() != cell)
            player.Do(Format("selected cell {0} of {1}", cell, key), {}, [&] { player.hands.press(place(cell)); });
        player.Do(Format("used {0} in {1}", itemId, key), *booking, [&] { player.hands.press(place(cell)); });
        player.Count("items used in " + key);
        return true;
    }
    int soil = play->canDig && !Merge().MergeBoardIsFull(id) ? Merge().GetBoardCount(id) - 1 : -1;
    while (soil >= 0 && !(Merge().IsOpen(soil, id) && play->canDig(before[static_cast<size_t>(soil)]))) --soil;
    int inBasket = (play->inBasket ? play->inBasket : play->waiting)();
    if (pair) {
        int made = RowOf(before[static_cast<size_t>(pair->first)])->next_level;
        player.Do(Format("merged {0} and {1} in {2}", pair->first, pair->second, key), play->merge(made),
                  [&] { player.hands.drag(place(pair->first), place(pair->second)); });
        player.Count("merges in " + key);
    } else if (soil >= 0) {
        player.Do(Format("dug in cell {0} of {1}", soil, key), {}, [&] { player.hands.press(place(soil)); });
        player.Count("hoes used in " + key);
    } else if (inBasket > 0 && !Merge().MergeBoardIsFull(id)) {
        player.Press("took from the basket", play->window, "Root/NewItem", play->take());
        player.Wait(SimplePlayer::Patience);
    } else {
        return false;
    }
    if (PlayInFront() && ReadCells(id) == before) player.Fail("nothing has changed on the board of " + key);
    return true;
}

bool VisitEventBoard(SimplePlayer& player) {
    constexpr int handful = 5;
    for (const EventBoardPlay& play : Registry<EventBoardPlay>::All())
        if (play.event->IsRunning() && play.waiting() >= handful && OpenEntry(player, play.icon)) return true;
    return false;
}

// --- Butterfly House

// The prize is that of a flower which has no butterfly yet.
std::optional<Booking> BookButterfly(int itemId) {
    using Garden = ButterflyWorkShopModel;
    if (itemId != Garden::TopItem) return {};
    Booking booking;
    for (int slot = 1; slot <= Garden::SlotCount(); ++slot)
        if (ResData prize = Garden::RewardOfSlot(slot); !Garden::Instance().IsClaimed(slot))
            booking.oneOf.push_back(CountRewards({prize}));
    return booking;
}

// --- The melon events

Booking BookMelon(const SummerWatermelonModel& model, int madeId) {
    if (!model.IsOwnItem(madeId)) return {};
    return {.change = CountRewards(model.FirstPrizesOf(*RowOf(madeId)))};
}

std::optional<Booking> BookTreasure(int itemId) {
    const TableMergeItem* item = RowOf(itemId);
    constexpr std::pair<MergeItemType, int> treasures[] = {{MergeItemType::diamonds, UserData::Diamond},
                                                           {MergeItemType::energy, UserData::Energy},
                                                           {MergeItemType::decoCoin, UserData::Coin}};
    for (auto [type, resource] : treasures)
        if (IsType(item, type)) return Booking{.change = {{resource, item->value}}};
    return {};
}

// A pack may hold a melon that the player has not grown yet.
Booking BookBasket(const SummerWatermelonModel& model) {
    Booking booking;
    for (int id : model.Storage().unSetItems)
        if (Booking first = BookMelon(model, id); !first.change.empty()) booking.perhaps.push_back(first.change);
    return booking;
}

// A marble may fill the bar. What can still grow is kept while there is room for it.
std::optional<Booking> BookCellarItem(const MelonCellarModel& model, int itemId) {
    const TableMergeItem* item = RowOf(itemId);
    if (!item || MergeConfigManager::IsMine(item)) return {};
    if (item->in_line != model.Cellar().marbleLine)
        return item->next_level < 1 || Merge().MergeBoardIsFull(model.BoardInUse()) ? BookTreasure(itemId)
                                                                                    : std::nullopt;
    const CellarStageReward* stage = model.GetCurrentLevelConfig();
    if (!stage || model.GetExp() + item->value < stage->Exp || model.IsStageRewardCompleted(stage->Id))
        return Booking();
    return Booking{.change = CountRewards(ResData::FromLists(stage->RewardId, stage->RewardNum))};
}

void AddCellarPlay(Feature& feature, MelonCellarModel& model) {
    feature.Add(EventBoardPlay{
        .window = model.Edition().windows.main,
        .icon = model.Edition().board.key,
        .event = &model,
        .waiting = [&model] { return model.IsStart() ? model.TokensInSight() : 0; },
        .take = [] { return Booking(); },
        .merge = [](int) { return Booking(); },
        .useful = [&model](int itemId) { return BookCellarItem(model, itemId); },
        .canDig = [&model](int itemId) { return model.GetHoe() > 0 && MergeConfigManager::IsMine(RowOf(itemId)); },
        .inBasket = [&model] { return model.Waiting().Count(); }});
}

void AddMelonPlay(Feature& feature, SummerWatermelonModel& model) {
    feature.Add(EventBoardPlay{.window = model.Edition().windows.main,
                               .icon = model.Edition().board.key,
                               .event = &model,
                               .waiting = [&model] { return model.IsStart() ? model.TokensInSight() : 0; },
                               .take = [&model] { return BookBasket(model); },
                               .merge = [&model](int madeId) { return BookMelon(model, madeId); },
                               .useful = BookTreasure});
}

// A melon brings the prizes of all levels that the player has skipped.
Booking BookPatchMelon(int itemId) {
    const SummerWatermelonOneModel& model = SummerWatermelonOneModel::Instance();
    if (!model.IsOwnItem(itemId)) return {};
    return {.change = CountRewards(model.PrizesUpTo(RowOf(itemId)->level))};
}

void AddPatchPlay(Feature& feature) {
    SummerWatermelonOneModel& model = SummerWatermelonOneModel::Instance();
    feature.Add(EventBoardPlay{.window = model.Edition().windows.main,
                               .icon = model.Edition().board.key,
                               .event = &model,
                               .waiting = [&model] { return model.IsStart() ? model.TokensInSight() : 0; },
                               .take = [&model] { return BookPatchMelon(model.Waiting().First()); },
                               .merge = BookPatchMelon,
                               .useful = BookTreasure});
}

// The run may end at any moment.
template <class... Models>
void ExpectEndOf(Feature& feature) {
    (feature.Add(PossiblePrize{[] { return Models::Instance().OwedAtEnd(); }}), ...);
}

}

void AddEventBoardHabits(Feature& feature) {
    ButterflyWorkShopModel& butterflies = ButterflyWorkShopModel::Instance();
    feature.Add(EventBoardPlay{.window = UINameConst::UIButterflyWorkShopMain,
                               .icon = "Dc_GameButterflyWorkShop",
                               .event = &butterflies,
                               .waiting = [&] { return butterflies.IsStart() ? butterflies.UnSetItemsCount() : 0; },
                               .take = [] { return Booking(); },
                               .merge = [](int) { return Booking(); },
                               .useful = BookButterfly});
    AddPatchPlay(feature);
    AddMelonPlay(feature, SummerWatermelonTwoModel::Instance());
    AddMelonPlay(feature, SummerWatermelonThreeModel::Instance());
    AddMelonPlay(feature, SummerWatermelonFiveModel::Instance());
    AddCellarPlay(feature, SummerWatermelonFourModel::Instance());
    AddCellarPlay(feature, SummerWatermelonSixModel::Instance());
    ExpectEndOf<SummerWatermelonOneModel, SummerWatermelonTwoModel, SummerWatermelonThreeModel,
                SummerWatermelonFourModel, SummerWatermelonFiveModel, SummerWatermelonSixModel>(feature);
    feature.Add(PlayerHabit{"event boards visited", UINameConst::MergeMain, 20, VisitEventBoard});
    feature.Add(PlayerDuty{"event board moves", TendBoard});
}

}
