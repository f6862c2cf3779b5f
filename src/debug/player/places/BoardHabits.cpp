// What the simple player does on the main merge board: it works towards the orders, takes a break when it can
// do no more, and tries everything else now and then.
#include <algorithm>
#include <optional>
#include <utility>

#include "debug/player/SimplePlayer.h"
#include "debug/player/Wishes.h"
#include "debug/script/ScriptWorld.h"
#include "events/offers/progress/GiftBagProgressModel.h"
#include "events/orders/parcels/SurpriseBoxModel.h"
#include "framework/Feature.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/rules/SpeedUp.h"
#include "game/merge/rules/Tools.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/merge/screen/RewardQueueButton.h"
#include "game/orders/model/BaseOrderManager.h"
#include "platform/App.h"
#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Image.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr auto Main = MergeBoardEnum::Main;
constexpr double Patience = SimplePlayer::Patience;
constexpr int Crowded = 3;  // free cells
constexpr std::string_view Reward = "Root/TaskList/Viewport/Content/RewardBtn", Bag = "Root/BottomGroup/Bttns/BagBtn",
                           Bar = "Root/BottomGroup/Bttns/TaskBtn/";

MergeManager& Model() {
    return MergeManager::Instance();
}

// What using an item gives, or 0.
int ResourceOf(const TableMergeItem* row) {
    return IsType(row, MergeItemType::diamonds)   ? UserData::Diamond
           : IsType(row, MergeItemType::energy)   ? UserData::Energy
           : IsType(row, MergeItemType::decoCoin) ? UserData::Coin
           : IsType(row, MergeItemType::exp)      ? UserData::Exp
                                                  : 0;
}

// Plain things, which do nothing to others when they are dropped on them.
bool IsPlain(const TableMergeItem* row) {
    return IsType(row, MergeItemType::item) || ResourceOf(row);
}

bool IsProducer(int cell) {
    return Model().IsOpen(cell, Main) && MergeConfigManager::IsCanProductItem(RowOf(Model().GetBoardItem(cell, Main)));
}

bool HasCharge(int cell) {
    return Model().GetLeftProductCount(cell, Main) > 0 && Model().GetLeftActiveTime(cell, Main) <= 0 &&
           !MergeManager::IsActiveItem(Model().GetBoardItem(cell, Main));
}

// With the energy multiplier on, a tap costs more, and brings a level more for each doubling.
int CostOfTap(const TableMergeItem* producer) {
    if (!MergeConfigManager::IsEnergyProductItem(producer)) return 0;
    int times = MergeConfigManager::IsEnergyTorrentProduct(producer) ? EnergyTorrentModel::Instance().GetMultiply() : 1;
    return producer->output_cost[1] * std::max(times, 1);
}

// One of the next level appears, and perhaps another one in a bubble or an extra. Of the best tools one is left.
Booking BookLevelUp(const TableMergeItem* row, const Amounts& used) {
    const TableMergeItem* next = RowOf(row->next_level);
    if (!next) return {.change = Sum(used, {{row->id, 1}})};
    Booking booking{.change = Sum(used, {{next->id, 1}}), .oneOf = {{}, {{next->id, 1}}}};
    if (next->merge_output > 0) booking.oneOf.push_back({{next->merge_output, 1}});
    for (int id : next->timeOutput) booking.perhaps.push_back({{id, 1}});  // a new hive gives something at once
    return booking;
}

class BoardHabits {
public:
    explicit BoardHabits(SimplePlayer& player) : player(player) {}

    // Each returns false if there is nothing of the kind to do.
    bool Merge();
    bool TapProducer();
    bool StartBox();
    bool Collect();
    bool TakeReward();
    bool UseBag();
    bool Sell();
    bool OpenBubble();
    bool TakeFinds();
    bool UseTool();
    bool Tidy();
    bool Fumble();
    bool TakeBreak();
    bool SwitchEnergy();

    // Checks that the view shows every item as the model has it.
    void Look();
    bool LiesBeside(int cell) const;
    bool HasOddSize(int cell) const;

private:
    std::vector<std::pair<int, int>> SensibleMerges() const;
    std::vector<int> SensibleProducers() const;
    bool IsCareless() const { return player.dice.Int(0, 20) == 0; }
    std::optional<Booking> BookTool(int tool, int target) const;
    void DragAway(Vec2 from, Vec2 to);
    void Tap(std::string what, int cell, Booking booking);
    void Select(int cell);

    MergeBoard& Board() const;
    Vec2 Place(int cell) const;  // in screen pixels
    std::string Name(int cell) const;
    std::vector<int> Cells(const std::function<bool(int cell)>& test) const;

    SimplePlayer& player;
    Wishes wishes;
};

// Leaves out what would take an item away from an order.
std::vector<std::pair<int, int>> BoardHabits::SensibleMerges() const {
    std::vector<std::pair<int, int>> pairs;
    for (int a : Cells([](int) { return true; }))
        for (int b : Cells([&](int b) {
                 return b != a &&
                        MergeManager::IsCanMerge(Model().GetBoardItem(a, Main), Model().GetBoardItem(b, Main));
             }))
            if (wishes.CanSpare(Model().GetBoardItem(a, Main)->id, Model().IsOpen(b, Main) ? 2 : 1))
                pairs.emplace_back(a, b);
    return pairs;
}

// Returns the ready producers that cost nothing or help an order, urgent ones first. Without any, the others will do
// while there is room.
std::vector<int> BoardHabits::SensibleProducers() const {
    std::vector<int> urgent, helpful, others;
    for (int cell : Cells(IsProducer)) {
        const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
        int cost = CostOfTap(row);
        if (!HasCharge(cell) || !UserData::Instance().CanAfford(UserData::Energy, cost)) continue;
        bool helps = std::ranges::any_of(row->output, [this](int id) { return wishes.IsShortOf(id); });
        (cost == 0 || helps ? helpful : others).push_back(cell);
        if (std::ranges::any_of(row->output, [this](int id) { return wishes.IsUrgent(id); })) urgent.push_back(cell);
    }
    if (!urgent.empty()) return urgent;
    return helpful.empty() && MergeManager::LeftEmptyGridCount(Main) > Crowded ? others : helpful;
}

bool BoardHabits::Merge() {
    auto pairs = SensibleMerges();
    if (pairs.empty()) return false;
    auto [a, b] = pairs[static_cast<size_t>(player.dice.Int(0, static_cast<int>(pairs.size())))];
    const TableMergeItem* row = RowOf(Model().GetBoardItem(a, Main));
    player.Do("merged " + Name(a) + " and " + Name(b), BookLevelUp(row, {{row->id, -2}}),
              [&] { player.hands.drag(Place(a), Place(b)); });
    return true;
}

int Multiplied(const TableMergeItem* producer, int output) {
    if (!MergeConfigManager::IsEnergyTorrentProduct(producer) && !MergeConfigManager::IsCanUpProduceLevel(producer->id))
        return output;
    for (int times = EnergyTorrentModel::Instance().GetMultiply(); times > 1; times /= 2)
        if (const TableMergeItem* row = RowOf(output); row && RowOf(row->next_level)) output = row->next_level;
    return output;
}

bool BoardHabits::TapProducer() {
    std::vector<int> producers;
    if (IsCareless())  // any one, also in vain, but none that wakes during the tap
        producers = Cells([](int cell) {
            auto isEnding = [](int wait) { return wait == 1 || wait == 2; };
            return IsProducer(cell) && !isEnding(Model().GetLeftProductTime(cell, Main)) &&
                   !isEnding(Model().GetLeftActiveTime(cell, Main));
        });
    else if (!Model().MergeBoardIsFull(Main))
        producers = SensibleProducers();
    if (producers.empty()) return false;
    int cell = player.Pick(producers);
    const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
    int cost = CostOfTap(row);
    Select(cell);
    Booking booking;
    if (HasCharge(cell) && !Model().MergeBoardIsFull(Main)) {
        std::vector<int> outputs = row->output;
        outputs.insert(outputs.end(), row->level_box_produce.begin(), row->level_box_produce.end());
        const int most = ComboBonus::Get().IsEnergyDoubled() ? 2 : 1;  // its minute may end before the touch
        for (int id : outputs)
            for (int count = 1; count <= most; ++count)
                booking.oneOf.push_back(Sum({{Multiplied(row, id), count}}, {{UserData::Energy, -cost}}));
        // Between this look and the touch, the missing energy may come back, and a hive may fill the last cells.
        if (!UserData::Instance().CanAfford(UserData::Energy, cost) || MergeManager::LeftEmptyGridCount(Main) < Crowded)
            booking.perhaps = std::exchange(booking.oneOf, {});
    }
    if (row->onelife > 0) booking.perhaps.push_back({{row->id, -1}, {row->out_death, 1}});
    Tap("tapped", cell, booking);
    return true;
}

bool BoardHabits::StartBox() {
    auto boxes = Cells([](int cell) {
        MergeItemPtr item = Model().GetBoardItem(cell, Main);
        return MergeManager::IsActiveItem(item) && IsType(RowOf(item), MergeItemType::box) &&
               BoardRules::FindOffer(Main, cell).kind == CellOffer::None;
    });
    if (boxes.empty() || Model().IsHaveOpenBox(Main)) return false;
    int cell = player.Pick(boxes);
    Select(cell);
    std::string button = std::string(Bar) + "Action";
    return player.CanPress(UINameConst::MergeMain, button) &&
           player.Press("started " + Name(cell), UINameConst::MergeMain, button, {});
}

bool BoardHabits::Collect() {
    auto treasures = Cells([](int cell) {
        const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
        return Model().IsOpen(cell, Main) && ResourceOf(row) &&
               (row->next_level == -1 || MergeManager::LeftEmptyGridCount(Main) < 10);
    });
    if (treasures.empty()) return false;
    int cell = player.Pick(treasures);
    const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
    Select(cell);
    Tap("collected", cell, {.change = {{row->id, -1}, {ResourceOf(row), row->value}}});
    return true;
}

bool BoardHabits::TakeReward() {
    if (!player.CanPress(UINameConst::MergeMain, Reward)) return false;
    const MergeItemPtr next = MergeMainController::Get()->rewardBtnTrans().Child<RewardQueueButton>("").First();
    if (!next) return false;  // it still flies there
    bool isFull = Model().MergeBoardIsFull(Main);
    if (MergeManager::LeftEmptyGridCount(Main) <= Crowded && !(isFull && IsCareless())) return false;
    int waiting = Model().GetRewardCount(Main);
    Node& button = ScriptWorld::FindNode(std::string(UINameConst::MergeMain), std::string(Reward));
    Vec3 pressedAt = button.Position();
    const int first = next->id;
    const bool isParcel = SurpriseBoxModel::Instance().CanUseSurpriseBox(first);  // it opens at once
    player.Press("took a reward", UINameConst::MergeMain, Reward, {.change = Sum({{first, -isParcel}}, {})});
    player.GiveWayToPopUp();  // A level-up or an event may have added prizes meanwhile.
    // An icon that appears in the strip pushes the button from under the finger.
    bool hasMissed = !(button.Position() == pressedAt) && Model().GetRewardCount(Main) == waiting;
    if (!hasMissed && Model().GetRewardCount(Main) != waiting - (!isFull || isParcel))
        player.Fail(Format("{0} of {1} wait", Model().GetRewardCount(Main), waiting));
    player.Wait(1);  // it cannot be touched before it has landed
    return true;
}

// Puts something aside, or takes all out again.
bool BoardHabits::UseBag() {
    if (!player.CanPress(UINameConst::MergeMain, Bag)) return false;
    auto movable = Cells([this](int cell) {
        const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
        return Model().IsOpen(cell, Main) && !IsProducer(cell) && row->timeOutput.empty() &&
               !wishes.LeadsToOne(row->id);
    });
    if (player.dice.Int(0, 3) && !movable.empty()) {
        int cell = player.Pick(movable);
        player.Do("put " + Name(cell) + " into the bag", {}, [&] {
            player.hands.drag(Place(cell), ScriptWorld::Middle(ScriptWorld::FindNode(
                                               std::string(UINameConst::MergeMain), std::string(Bag))));
        });
        return true;
    }
    player.Press("opened the bag", UINameConst::MergeMain, Bag, {});
    player.Wait(Patience);
    if (UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupNoBackpack))
        return true;  // the first tap explains
    for (int slot = Model().GetBagCount(Main); slot-- > 0 && !Model().MergeBoardIsFull(Main);) {
        if (!UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupMergePackage)) {
            player.GiveWayToPopUp();
            player.Fail("the bag is not open");
        }
        player.Press("took from the bag", UINameConst::UIPopupMergePackage,
                     "Root/ContentGroup/UnitList/Content/Slot" + std::to_string(slot), {});
    }
    return true;
}

// Sells what it will miss least when there is little room, and thinks better of it now and then.
bool BoardHabits::Sell() {
    auto goods = Cells([](int cell) {
        const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
        return Model().IsOpen(cell, Main) && row->sold_gold >= 0 && IsPlain(row);
    });
    if (goods.empty() || MergeManager::LeftEmptyGridCount(Main) > Crowded) return false;
    int cell = std::ranges::min(goods, {}, [this](int good) {
        const TableMergeItem* row = RowOf(Model().GetBoardItem(good, Main));
        return std::pair(wishes.LeadsToOne(row->id), int(row->level));
    });
    const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
    Select(cell);
    std::string button = std::string(Bar) + (row->sold_gold > 0 ? "SellBtn" : "DestroyBtn");
    if (!player.CanPress(UINameConst::MergeMain, button)) return false;
    Amounts sale = Sum({{row->id, -1}}, {{UserData::Coin, row->sold_gold}});
    if (!player.Press("sold " + Name(cell), UINameConst::MergeMain, button, {.change = sale})) return true;
    player.Wait(1);  // a nervous finger sells nothing
    if (player.dice.Int(0, 4)) return true;
    player.Press("took it back", UINameConst::MergeMain, std::string(Bar) + "UndoBtn", {.change = Sum({}, sale, -1)});
    return true;
}

bool BoardHabits::OpenBubble() {
    constexpr int secondsToOpen = 3;  // one that bursts under the finger brings nothing
    auto bubbles = Cells([](int cell) {
        return Model().IsBubble(cell, Main) && Model().GetBubbleLeftCdTime(cell, Main) > secondsToOpen;
    });
    if (bubbles.empty()) return false;
    int cell = player.Pick(bubbles);
    Select(cell);
    int gems = BoardRules::FindOffer(Main, cell).gems;
    std::string button = std::string(Bar) + "Action";
    if (!player.CanPress(UINameConst::MergeMain, button) || !UserData::Instance().CanAfford(UserData::Diamond, gems))
        return false;
    player.Press("opened the bubble " + Name(cell), UINameConst::MergeMain, button,
                 {.change = {{UserData::Diamond, -gems}}});
    return true;
}

// Follows the red dot into an item's information, where the awards for first finds wait.
bool BoardHabits::TakeFinds() {
    auto marked = Cells([](int cell) {
        return Model().IsOpen(cell, Main) &&
               Model().IsGalleryShowRedPoint(RowOf(Model().GetBoardItem(cell, Main))->in_line);
    });
    if (marked.empty()) return false;
    int cell = player.Pick(marked);
    const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
    Amounts awards;
    int level = 0;  // of one that has an award
    for (const TableMergeItem* item : Config::GameConfigManager::GetMergeInLineItems(row->in_line)) {
        if (!Model().IsGalleryAwardWaiting(item->id)) continue;
        awards[item->gallery_award[0]] += item->gallery_award[1];
        level = item->level;
    }
    Select(cell);
    player.Press("read about " + Name(cell), UINameConst::MergeMain, std::string(Bar) + "Item/TipBtn", {});
    player.Wait(Patience);                                                     // until it has opened
    if (!player.IsInFront(UINameConst::UIPopupMergeInformation)) return true;  // a new level has come in between
    player.Press("took the awards", UINameConst::UIPopupMergeInformation,
                 Format("Root/Panel/Chain/Level{0}/Award", level), {.change = awards});
    return true;
}

// Drops what changes other items onto one that it can change.
bool BoardHabits::UseTool() {
    struct Use {
        int tool, target;
        Booking booking;
    };
    std::vector<Use> uses;
    for (int tool : Cells([](int cell) { return Model().IsOpen(cell, Main); }))
        for (int target : Cells([&](int cell) { return cell != tool; }))
            if (auto booking = BookTool(tool, target)) uses.push_back({tool, target, *booking});
    if (uses.empty()) return false;
    const Use& use = uses[static_cast<size_t>(player.dice.Int(0, static_cast<int>(uses.size())))];
    player.Do("used " + Name(use.tool) + " on " + Name(use.target), use.booking,
              [&] { player.hands.drag(Place(use.tool), Place(use.target)); });
    return true;
}

// What it would bring; nothing when the two have nothing to do with each other.
std::optional<Booking> BoardHabits::BookTool(int tool, int target) const {
    MergeItemPtr held = Model().GetBoardItem(tool, Main), below = Model().GetBoardItem(target, Main);
    const TableMergeItem *row = RowOf(held), *other = RowOf(below);
    Amounts used = held->boosterFactor > 1 ? Amounts() : Amounts{{row->id, -1}};
    bool isFull = Model().MergeBoardIsFull(Main);
    if (row->id == other->id) return {};
    switch (static_cast<MergeItemType>(int(row->type))) {
        case MergeItemType::universal:
            if (!BoardRules::IsRaisable(below) || !RowOf(other->next_level)) return {};
            return BookLevelUp(other, Sum(used, {{other->id, -1}}));
        case MergeItemType::MagicWand:
            if (!BoardRules::IsRaisable(below) || isFull) return {};
            return Booking{.change = Sum(used, {{other->id, 1}})};
        case MergeItemType::split:
            if (!BoardRules::IsSplittable(below) || isFull) return {};
            return Booking{.change = Sum(Sum(used, {{other->id, -1}}), {{other->pre_level, 2}})};
        case MergeItemType::SpeedUp:
            if (!MergeConfigManager::IsCanProductItem(other) || !MergeManager::IsOpen(below) ||
                Model().GetLeftProductTime(target, Main) < 3)
                return {};
            return Booking{.change = {{row->id, -1}}};
        case MergeItemType::broom:
            if (!Is(below, MergeItemStatus::locked)) return {};
            return Booking{.change = {{row->id, -1}}};
        default:
            if (!IsType(other, MergeItemType::eatBuild) || !MergeManager::IsActiveItem(below) ||
                !std::ranges::count(other->produce_cost, int(row->id)) || MergeManager::IsBuildEat(below, row->id))
                return {};
            return Booking{.change = {{row->id, -1}}};
    }
}

bool BoardHabits::Tidy() {
    auto movable =
        Cells([](int cell) { return Model().IsOpen(cell, Main) && IsPlain(RowOf(Model().GetBoardItem(cell, Main))); });
    if (movable.empty()) return false;
    int from = player.Pick(movable), to = player.dice.Int(0, Model().GetBoardCount(Main));
    MergeItemPtr held = Model().GetBoardItem(from, Main), below = Model().GetBoardItem(to, Main);
    if (to == from || MergeManager::IsCanMerge(held, below) || (RowOf(below) && !IsPlain(RowOf(below)))) return false;
    bool isCalledAway = player.dice.Int(0, 8) == 0;
    if (isCalledAway) player.Count("called away");
    player.Do("moved " + Name(from) + " to " + std::to_string(to) + (isCalledAway ? " and was called away" : ""), {},
              [&] {
                  if (isCalledAway)
                      DragAway(Place(from), Place(to));
                  else
                      player.hands.drag(Place(from), Place(to));
              });
    return true;
}

// The program goes to the background with the finger still on the glass.
void BoardHabits::DragAway(Vec2 from, Vec2 to) {
    Input::Feed(0, TouchPhase::Began, from);
    player.hands.watch();
    for (Vec2 at : {(from + to) / 2, to}) {
        Input::Feed(0, TouchPhase::Moved, at);
        player.hands.watch();
    }
    App::Pause(true);
    Clock::PassPaused(player.dice.Float(0, 60));
    App::Pause(false);
    player.hands.watch();
    Input::Feed(0, player.dice.Int(0, 2) ? TouchPhase::Ended : TouchPhase::Cancelled, to);
    player.hands.watch();
    player.hands.watch();
}

// Touches that mean nothing.
bool BoardHabits::Fumble() {
    int cell = player.dice.Int(0, Model().GetBoardCount(Main));
    // An item that only overlaps its twin with a corner still merges, so this lies a whole cell away.
    Vec2 beside{player.dice.Float(0, static_cast<float>(Screen::Width())),
                Place(62).y + player.dice.Float(110, 200) * Screen::PixelsPerUnit()};
    MergeItemPtr item = Model().GetBoardItem(cell, Main);
    if (MergeManager::IsOpen(item) && RowOf(item))
        player.Do("dragged " + Name(cell) + " beside the board", {}, [&] { player.hands.drag(Place(cell), beside); });
    else
        player.Do("tapped " + Name(cell) + " in vain", {}, [&] { player.hands.press(Place(cell)); });
    return true;
}

// Puts the game away until the energy is back and the producers have rested. The break does not count as play.
bool BoardHabits::TakeBreak() {
    constexpr int fullBar = 100;
    constexpr double secondsToFillIt = 2.5 * 3600;
    if (UserData::Instance().GetRes(UserData::Energy) > fullBar || Model().MergeBoardIsFull(Main) ||
        !SensibleMerges().empty() || !SensibleProducers().empty() ||
        BaseOrderManager::Instance().GetFirstCompletableOrder() || player.StopsInsteadOfBreak())
        return false;
    App::Pause(true);
    Clock::PassPaused(secondsToFillIt);
    App::Pause(false);
    player.Wait(8);  // until the server has told the time and the board has caught up
    if (!UserData::Instance().CanAfford(UserData::Energy, fullBar)) player.Fail("a break did not fill the energy bar");
    return true;
}

// Plays with a multiplier only while there is plenty of energy and no order waits for something small.
bool BoardHabits::SwitchEnergy() {
    constexpr int plenty = 20;
    constexpr std::string_view button = "Root/TaskList/EnergyTorrentBtn";
    const EnergyTorrentModel& energy = EnergyTorrentModel::Instance();
    const OrderList orders = BaseOrderManager::ServableOrders();
    auto helps = [&](int times) {
        return UserData::Instance().GetRes(UserData::Energy) > plenty * times &&
               std::ranges::none_of(
                   orders, [&](const OrderPtr& order) { return BaseOrderManager::LacksSmallThing(*order, times); });
    };
    int now = energy.GetMultiply(), next = now * 2;
    bool goesOn = next <= (energy.IsUnlock4Multiply() ? 4 : 2) && helps(next) && IsCareless();
    if ((now == 1 || helps(now)) && !goesOn) return false;
    if (!player.CanPress(UINameConst::MergeMain, button)) return false;
    player.Press("switched the energy", UINameConst::MergeMain, button, {});
    if (!UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupEnergyTorrentMain)) return true;
    player.Wait(Patience);
    player.Press("turned the switch", UINameConst::UIPopupEnergyTorrentMain, "Root/Button", {});
    return true;
}

void BoardHabits::Tap(std::string what, int cell, Booking booking) {
    player.GiveWayToPopUp();
    player.Do(what + " " + Name(cell), std::move(booking), [&] { player.hands.press(Place(cell)); });
}

bool BoardHabits::LiesBeside(int cell) const {
    const MergeBoard::Grid& grid = *Board().GetGridByIndex(cell);
    return grid.id > 0 && grid.board && (grid.board->GetNode().LocalPosition() - Board().IndexToPos(cell)).Length() > 1;
}

bool BoardHabits::HasOddSize(int cell) const {
    const MergeBoard::Grid& grid = *Board().GetGridByIndex(cell);
    return grid.id > 0 && grid.board && std::abs(grid.board->GetNode().LocalScale().x - 1) > 0.2f;
}

void BoardHabits::Select(int cell) {
    if (Board().SelectIndex() == cell) return;
    constexpr int longestFlight = 4;  // in steps of our patience
    for (int i = 0; i < longestFlight && Board().GetGridByIndex(cell)->id != Model().GetBoardItem(cell, Main)->id; ++i)
        player.Wait(Patience);  // it is still on its way to the board
    Tap("selected", cell, {});
    if (Board().SelectIndex() == cell) return;
    player.Wait(Patience);
    Tap("selected", cell, {});
    player.GiveWayToPopUp();
    if (Board().SelectIndex() != cell) player.Fail("it is not selected");
}

void BoardHabits::Look() {
    // What a producer gives may still be on its way, and what a bubble leaves is still growing.
    constexpr int longestShow = 5;  // in steps of our patience
    for (int i = 0; i < longestShow && !Cells([&](int cell) { return LiesBeside(cell) || HasOddSize(cell); }).empty();
         ++i)
        player.Wait(Patience);
    for (int cell = 0; cell < Model().GetBoardCount(Main); ++cell) {
        MergeItemPtr item = Model().GetBoardItem(cell, Main);
        const MergeBoard::Grid& grid = *Board().GetGridByIndex(cell);
        if (grid.id != item->id || (item->id > 0 && grid.state != item->state))
            player.Fail(Format("{0} shows {1} in state {2}", Name(cell), grid.id, grid.state));
        if (item->id < 0) continue;
        if (!grid.board || !grid.board->GetNode().IsActive()) player.Fail(Name(cell) + " is not shown");
        const Node& view = grid.board->GetNode();
        if (LiesBeside(cell)) player.Fail(Name(cell) + " lies beside its cell");
        if (HasOddSize(cell)) player.Fail(Format("{0} has the size {1}", Name(cell), view.LocalScale().x));
        if (grid.board->IsInProductCD() && !view.Find("Time")->IsActive())
            player.Fail(Name(cell) + " does not show that it rests");
        if (!MergeManager::IsBox(item) && !view.Find("Icon")->Get<Image>()->GetSprite())
            player.Fail(Name(cell) + " has no picture");
    }
    auto views = Board().Content()->GetInChildren<MergeBoardItem>(false);
    if (views.size() != Cells([](int) { return true; }).size()) player.Fail("more items are shown than there are");
}

MergeBoard& BoardHabits::Board() const {
    auto* screen = MergeMainController::Get();
    if (!screen || !screen->Board()) throw ScriptFailure("the merge screen is not there");
    return *screen->Board();
}

Vec2 BoardHabits::Place(int cell) const {
    return WorldToScreen(Board().IndexToPosition(cell));
}

std::string BoardHabits::Name(int cell) const {
    MergeItemPtr item = Model().GetBoardItem(cell, Main);
    return Format("{0} ({1}, state {2})", cell, int(item->id), int(item->state));
}

// Those that hold something and pass the test.
std::vector<int> BoardHabits::Cells(const std::function<bool(int cell)>& test) const {
    std::vector<int> found;
    for (int cell = 0; cell < Model().GetBoardCount(Main); ++cell)
        if (Model().IsBoardItemExist(cell, Main) && test(cell)) found.push_back(cell);
    return found;
}

template <bool (BoardHabits::*habit)()>
PlayerHabit OnBoard(const char* name, int weight) {
    return {name, UINameConst::MergeMain, weight, [](SimplePlayer& player) { return (BoardHabits(player).*habit)(); }};
}

}

void AddBoardHabits(Feature& feature) {
    feature.Add(OnBoard<&BoardHabits::Merge>("merges", 40));
    feature.Add(OnBoard<&BoardHabits::TapProducer>("producer taps", 30));
    feature.Add(OnBoard<&BoardHabits::StartBox>("boxes started", 8));
    feature.Add(OnBoard<&BoardHabits::Collect>("collected", 8));
    feature.Add(OnBoard<&BoardHabits::TakeReward>("rewards taken", 10));
    feature.Add(OnBoard<&BoardHabits::UseBag>("bag", 2));
    feature.Add(OnBoard<&BoardHabits::Sell>("sold", 6));
    feature.Add(OnBoard<&BoardHabits::OpenBubble>("bubbles", 10));
    feature.Add(OnBoard<&BoardHabits::TakeFinds>("first finds", 4));
    feature.Add(OnBoard<&BoardHabits::UseTool>("tools", 10));
    feature.Add(OnBoard<&BoardHabits::Tidy>("moved", 4));
    feature.Add(OnBoard<&BoardHabits::Fumble>("fumbled", 3));
    feature.Add(OnBoard<&BoardHabits::TakeBreak>("breaks", 10));
    feature.Add(OnBoard<&BoardHabits::SwitchEnergy>("energy switched", 60));
    feature.Add(PlayerCheck{UINameConst::MergeMain, [](SimplePlayer& player) { BoardHabits(player).Look(); }});
    for (std::string_view path : {UINameConst::MergeMain, UINameConst::UICurrencyGroup, UINameConst::MergeBoardFull,
                                  UINameConst::MergeResource, UINameConst::UIEnergyTorrentTips,
                                  UINameConst::UIPopupHintTips, UINameConst::UIPopupGiftBagProgressTaskCompleted})
        feature.Add(StayingWindow{path});
}

}
