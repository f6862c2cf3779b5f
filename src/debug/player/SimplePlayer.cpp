#include "debug/player/SimplePlayer.h"

#include <algorithm>

#include "debug/player/Diary.h"
#include "debug/script/ScriptWorld.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/rules/SpeedUp.h"
#include "game/merge/rules/Tools.h"
#include "game/merge/screen/MergeMainController.h"
#include "platform/App.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

constexpr auto Main = MergeBoardEnum::Main;
constexpr double Patience = 0.6;  // seconds that input may wait for the game
constexpr std::string_view Reward = "Root/TaskList/RewardBtn", Bag = "Root/BottomGroup/Bttns/BagBtn",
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

// Windows in front of the board, apart from passing notices.
std::vector<UIWindow*> PopUps() {
    static constexpr std::string_view ground[] = {UINameConst::MergeMain, UINameConst::UICurrencyGroup,
                                                  UINameConst::MergeBoardFull, UINameConst::MergeResource};
    auto windows = UIManager::Instance().ShownWindows();
    std::erase_if(windows, [](UIWindow* window) { return std::ranges::count(ground, window->WindowName()) > 0; });
    return windows;
}

// One of the next level appears, and perhaps another one in a bubble or an extra. Of the best tools one is left.
Booking Raise(const TableMergeItem* row, const Amounts& used) {
    const TableMergeItem* next = RowOf(row->next_level);
    if (!next) return {.change = Sum(used, {{row->id, 1}})};
    Booking booking{.change = Sum(used, {{next->id, 1}}), .oneOf = {{}, {{next->id, 1}}}};
    if (next->merge_output > 0) booking.oneOf.push_back({{next->merge_output, 1}});
    return booking;
}

}

SimplePlayer::SimplePlayer(Hands hands) : hands(std::move(hands)), dice(Random::NewSeed()) {}

JsonValue SimplePlayer::Play(double seconds) {
    (void)Board();  // or it ends here
    Log::ClearEntries();
    if (double lost = Diary::Instance().CompareWithLastRun()) counts["seconds lost"] = static_cast<int>(lost);
    int done = 0;
    for (double end = Clock::GameTime() + seconds; Clock::GameTime() < end; Wait(dice.Float(0, 0.7f))) {
        LeaveWindows();
        Act();
        if (++done % 40 == 0) Look();
    }
    Look();
    JsonValue all(JsonValue::Kind::Object);
    for (const auto& [name, count] : counts) all.Set(name, count);
    return all;
}

// The first thing that comes to mind and can be done.
void SimplePlayer::Act() {
    struct Habit {
        const char* name;
        int weight;                      // how likely it comes to mind
        bool (SimplePlayer::*follow)();  // false: there is nothing of the kind to do
    };
    std::vector<Habit> left{
        {"merges", 40, &SimplePlayer::Merge},       {"producer taps", 30, &SimplePlayer::TapProducer},
        {"collected", 8, &SimplePlayer::Collect},   {"rewards taken", 10, &SimplePlayer::TakeReward},
        {"bag", 2, &SimplePlayer::UseBag},          {"sold", 2, &SimplePlayer::Sell},
        {"bubbles", 10, &SimplePlayer::OpenBubble}, {"tools", 10, &SimplePlayer::UseTool},
        {"moved", 4, &SimplePlayer::Tidy},          {"fumbled", 3, &SimplePlayer::Fumble},
    };
    while (!left.empty()) {
        int sum = 0;
        for (const Habit& habit : left) sum += habit.weight;
        int at = dice.Int(0, sum);
        auto chosen = std::ranges::find_if(left, [&](const Habit& habit) { return (at -= habit.weight) < 0; });
        if ((this->*chosen->follow)()) {
            ++counts[chosen->name];
            return;
        }
        left.erase(chosen);
    }
    ++counts["idle"];
    Wait(5);
}

// ---- What there is to do

bool SimplePlayer::Merge() {
    std::vector<std::pair<int, int>> pairs;
    for (int a : Cells([](int) { return true; }))
        for (int b : Cells([&](int b) {
                 return b != a &&
                        MergeManager::IsCanMerge(Model().GetBoardItem(a, Main), Model().GetBoardItem(b, Main));
             }))
            pairs.emplace_back(a, b);
    if (pairs.empty()) return false;
    auto [a, b] = pairs[static_cast<size_t>(dice.Int(0, static_cast<int>(pairs.size())))];
    const TableMergeItem* row = RowOf(Model().GetBoardItem(a, Main));
    Do("merged " + Name(a) + " and " + Name(b), Raise(row, {{row->id, -2}}), [&] { hands.drag(Place(a), Place(b)); });
    return true;
}

bool SimplePlayer::TapProducer() {
    auto producers = Cells([this](int cell) {
        const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
        if (!Model().IsOpen(cell, Main) || !MergeConfigManager::IsCanProductItem(row)) return false;
        int wait = Model().GetLeftProductTime(cell, Main);
        bool isTired = MergeConfigManager::IsEnergyProductItem(row) &&
                       !UserData::Instance().CanAfford(UserData::Energy, row->output_cost[1]);
        return (wait == 0 && !isTired) || (wait != 1 && wait != 2 && dice.Int(0, 50) == 0);  // in vain now and then
    });
    if (producers.empty()) return false;
    int cell = Pick(producers);
    MergeItemPtr item = Model().GetBoardItem(cell, Main);
    const TableMergeItem* row = RowOf(item);
    int cost = MergeConfigManager::IsEnergyProductItem(row) ? row->output_cost[1] : 0;
    Select(cell);
    Booking booking;
    bool isReady = Model().GetLeftProductCount(cell, Main) > 0 && !MergeManager::IsActiveItem(item);
    if (isReady && UserData::Instance().CanAfford(UserData::Energy, cost) && !Model().MergeBoardIsFull(Main)) {
        if (cost > 0) booking.change[UserData::Energy] = -cost;
        std::vector<int> outputs = row->output;
        outputs.insert(outputs.end(), row->level_box_produce.begin(), row->level_box_produce.end());
        for (int id : outputs) booking.oneOf.push_back({{id, 1}});
    }
    if (row->onelife > 0) booking.perhaps.push_back({{row->id, -1}, {row->out_death, 1}});
    Tap("tapped", cell, booking);
    return true;
}

bool SimplePlayer::Collect() {
    auto treasures = Cells([](int cell) {
        const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
        return Model().IsOpen(cell, Main) && ResourceOf(row) &&
               (row->next_level == -1 || MergeManager::LeftEmptyGridCount(Main) < 10);
    });
    if (treasures.empty()) return false;
    int cell = Pick(treasures);
    const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
    Select(cell);
    Tap("collected", cell, {.change = {{row->id, -1}, {ResourceOf(row), row->value}}});
    return true;
}

bool SimplePlayer::TakeReward() {
    if (!CanPress(UINameConst::MergeMain, Reward)) return false;
    int waiting = Model().GetRewardCount(Main);
    bool isFull = Model().MergeBoardIsFull(Main);
    Press("took a reward", UINameConst::MergeMain, Reward, {});
    if (Model().GetRewardCount(Main) != waiting - !isFull)
        Fail(Format("{0} of {1} wait", Model().GetRewardCount(Main), waiting));
    return true;
}

// Puts something aside, or takes all out again.
bool SimplePlayer::UseBag() {
    if (!CanPress(UINameConst::MergeMain, Bag)) return false;
    auto movable = Cells([](int cell) { return Model().IsOpen(cell, Main); });
    if (dice.Int(0, 3) && !movable.empty()) {
        int cell = Pick(movable);
        Do("put " + Name(cell) + " into the bag", {}, [&] {
            hands.drag(Place(cell), ScriptWorld::Middle(
                                        ScriptWorld::FindNode(std::string(UINameConst::MergeMain), std::string(Bag))));
        });
        return true;
    }
    Press("opened the bag", UINameConst::MergeMain, Bag, {});
    Wait(Patience);
    for (int slot = Model().GetBagCount(Main); slot-- > 0 && !Model().MergeBoardIsFull(Main);)
        Press("took from the bag", UINameConst::UIPopupMergePackage,
              "Root/ContentGroup/UnitList/Content/Slot" + std::to_string(slot), {});
    return true;
}

// What lies around, when there is little room, and thinks better of it now and then.
bool SimplePlayer::Sell() {
    auto goods = Cells([](int cell) {
        const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
        return Model().IsOpen(cell, Main) && row->sold_gold >= 0 && IsPlain(row);
    });
    if (goods.empty() || MergeManager::LeftEmptyGridCount(Main) > 5) return false;
    int cell = Pick(goods);
    const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, Main));
    Select(cell);
    std::string button = std::string(Bar) + (row->sold_gold > 0 ? "SellBtn" : "DestroyBtn");
    if (!CanPress(UINameConst::MergeMain, button)) return false;
    Amounts sale = Sum({{row->id, -1}}, {{UserData::Coin, row->sold_gold}});
    if (!Press("sold " + Name(cell), UINameConst::MergeMain, button, {.change = sale})) return true;
    Wait(1);  // a nervous finger sells nothing
    if (dice.Int(0, 4)) return true;
    Press("took it back", UINameConst::MergeMain, std::string(Bar) + "UndoBtn", {.change = Sum({}, sale, -1)});
    return true;
}

bool SimplePlayer::OpenBubble() {
    auto bubbles = Cells([](int cell) { return Model().IsBubble(cell, Main); });
    if (bubbles.empty()) return false;
    int cell = Pick(bubbles);
    Select(cell);
    int gems = BoardRules::FindOffer(Main, cell).gems;
    std::string button = std::string(Bar) + "Action";
    if (!CanPress(UINameConst::MergeMain, button) || !UserData::Instance().CanAfford(UserData::Diamond, gems))
        return false;
    Press("opened the bubble " + Name(cell), UINameConst::MergeMain, button, {.change = {{UserData::Diamond, -gems}}});
    return true;
}

// Drops what changes other items onto one that it can change.
bool SimplePlayer::UseTool() {
    struct Use {
        int tool, target;
        Booking booking;
    };
    std::vector<Use> uses;
    for (int tool : Cells([](int cell) { return Model().IsOpen(cell, Main); }))
        for (int target : Cells([&](int cell) { return cell != tool; }))
            if (auto booking = BookTool(tool, target)) uses.push_back({tool, target, *booking});
    if (uses.empty()) return false;
    const Use& use = uses[static_cast<size_t>(dice.Int(0, static_cast<int>(uses.size())))];
    Do("used " + Name(use.tool) + " on " + Name(use.target), use.booking,
       [&] { hands.drag(Place(use.tool), Place(use.target)); });
    return true;
}

// What it would bring; nothing when the two have nothing to do with each other.
std::optional<Booking> SimplePlayer::BookTool(int tool, int target) const {
    MergeItemPtr held = Model().GetBoardItem(tool, Main), below = Model().GetBoardItem(target, Main);
    const TableMergeItem *row = RowOf(held), *other = RowOf(below);
    Amounts used = held->boosterFactor > 1 ? Amounts() : Amounts{{row->id, -1}};
    bool isFull = Model().MergeBoardIsFull(Main);
    if (row->id == other->id) return {};
    switch (static_cast<MergeItemType>(int(row->type))) {
        case MergeItemType::universal:
            if (!BoardRules::IsRaisable(below) || !RowOf(other->next_level)) return {};
            return Raise(other, Sum(used, {{other->id, -1}}));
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

bool SimplePlayer::Tidy() {
    auto movable =
        Cells([](int cell) { return Model().IsOpen(cell, Main) && IsPlain(RowOf(Model().GetBoardItem(cell, Main))); });
    if (movable.empty()) return false;
    int from = Pick(movable), to = dice.Int(0, Model().GetBoardCount(Main));
    MergeItemPtr held = Model().GetBoardItem(from, Main), below = Model().GetBoardItem(to, Main);
    if (to == from || MergeManager::IsCanMerge(held, below) || (RowOf(below) && !IsPlain(RowOf(below)))) return false;
    bool isCalledAway = dice.Int(0, 8) == 0;
    if (isCalledAway) ++counts["called away"];
    Do("moved " + Name(from) + " to " + std::to_string(to) + (isCalledAway ? " and was called away" : ""), {}, [&] {
        if (isCalledAway)
            DragAway(Place(from), Place(to));
        else
            hands.drag(Place(from), Place(to));
    });
    return true;
}

// The program goes to the background with the finger still on the glass.
void SimplePlayer::DragAway(Vec2 from, Vec2 to) {
    Input::Feed(0, TouchPhase::Began, from);
    hands.watch();
    for (Vec2 at : {(from + to) / 2, to}) {
        Input::Feed(0, TouchPhase::Moved, at);
        hands.watch();
    }
    App::Pause(true);
    Clock::PassPaused(dice.Float(0, 60));
    App::Pause(false);
    hands.watch();
    Input::Feed(0, dice.Int(0, 2) ? TouchPhase::Ended : TouchPhase::Cancelled, to);
    hands.watch();
    hands.watch();
}

// Touches that mean nothing.
bool SimplePlayer::Fumble() {
    int cell = dice.Int(0, Model().GetBoardCount(Main));
    Vec2 beside{dice.Float(0, static_cast<float>(Screen::Width())),
                Place(62).y + dice.Float(60, 150) * Screen::PixelsPerUnit()};
    MergeItemPtr item = Model().GetBoardItem(cell, Main);
    if (MergeManager::IsOpen(item) && RowOf(item))
        Do("dragged " + Name(cell) + " beside the board", {}, [&] { hands.drag(Place(cell), beside); });
    else
        Do("tapped " + Name(cell) + " in vain", {}, [&] { hands.press(Place(cell)); });
    return true;
}

// ---- Doing it

bool SimplePlayer::Do(std::string what, Booking booking, const std::function<void()>& gesture) {
    if (deeds.size() == 8) deeds.erase(deeds.begin());
    deeds.push_back(std::move(what));
    bool mustChange = !booking.change.empty() || !booking.oneOf.empty();
    for (const Amounts& self : OfItself()) booking.perhaps.push_back(self);

    Amounts before = CountBelongings();
    auto change = [&] { return Sum(CountBelongings(), before, -1); };
    gesture();
    if (mustChange && change().empty() && PopUps().empty()) {
        ++counts["done twice"];
        Wait(Patience);
        gesture();
    }
    // A window came instead: a question, or something that was in the way.
    bool isDone = !mustChange || PopUps().empty() || booking.Explains(change()) || SayYes();
    if (!isDone) booking.change.clear(), booking.oneOf.clear();
    if (!booking.Explains(change())) Fail("this brought " + ToText(change()));

    double since = Clock::GameTime();
    while (Input::IsLocked()) {
        if (Clock::GameTime() - since > Patience) Fail("the input is not free: " + Input::LockReasons().front());
        hands.watch();
    }
    if (auto entries = Log::Entries(); !entries.empty()) Fail("the log says: " + entries.front().text);
    if (!isDone) LeaveWindows();
    return isDone;
}

// The game asks whether it shall be done. Some think again.
bool SimplePlayer::SayYes() {
    UIWindow& question = *PopUps().back();
    Node* yes = question.GetNode().FindDeep("ButtonNew");
    if (!yes) return false;
    ++counts[question.WindowName()];
    Wait(Patience);
    if (dice.Int(0, 4) == 0) return false;
    hands.press(ScriptWorld::Middle(*yes));
    Wait(Patience);
    return true;
}

void SimplePlayer::Tap(std::string what, int cell, Booking booking) {
    Do(what + " " + Name(cell), std::move(booking), [&] { hands.press(Place(cell)); });
}

bool SimplePlayer::Press(std::string what, std::string_view window, std::string_view node, Booking booking) {
    return Do(std::move(what), std::move(booking),
              [&] { hands.press(ScriptWorld::Middle(ScriptWorld::FindNode(std::string(window), std::string(node)))); });
}

bool SimplePlayer::CanPress(std::string_view window, std::string_view node) const {
    UIWindow* shown = UIManager::Instance().GetOpenedWindowByPath(window);
    const Node* found = shown ? shown->GetNode().Find(node) : nullptr;
    return found && ScriptWorld::IsFree(*found);
}

void SimplePlayer::Select(int cell) {
    if (Board().SelectIndex() == cell) return;
    Tap("selected", cell, {});
    if (Board().SelectIndex() == cell) return;
    Wait(Patience);
    Tap("selected", cell, {});
    if (Board().SelectIndex() != cell) Fail("it is not selected");
}

void SimplePlayer::LeaveWindows() {
    for (auto windows = PopUps(); !windows.empty(); windows = PopUps()) {
        std::string name = windows.back()->WindowName();
        ++counts[name];
        Wait(Patience);
        Read();
        Do("left " + name, {}, [] { Input::FeedBack(); });
        for (double since = Clock::GameTime(); PopUps().size() == windows.size(); hands.watch())
            if (Clock::GameTime() - since > 2) Fail("it stays");
        Wait(0.1);  // another one may follow
    }
}

// ---- Looking

void SimplePlayer::Look() {
    Wait(1.5);  // until all has settled
    for (int cell = 0; cell < Model().GetBoardCount(Main); ++cell) {
        MergeItemPtr item = Model().GetBoardItem(cell, Main);
        const MergeBoard::Grid& grid = *Board().GetGridByIndex(cell);
        if (grid.id != item->id || (item->id > 0 && grid.state != item->state))
            Fail(Format("{0} shows {1} in state {2}", Name(cell), grid.id, grid.state));
        if (item->id < 0) continue;
        if (!grid.board || !grid.board->GetNode().IsActive()) Fail(Name(cell) + " is not shown");
        const Node& view = grid.board->GetNode();
        if ((view.LocalPosition() - Board().IndexToPos(cell)).Length() > 1) Fail(Name(cell) + " lies beside its cell");
        bool isBursting = MergeManager::IsBubble(item) && Model().GetBubbleLeftCdTime(cell, Main) < 1;
        if (std::abs(view.LocalScale().x - 1) > 0.2f && !isBursting)
            Fail(Format("{0} has the size {1}", Name(cell), view.LocalScale().x));
        if (grid.board->IsInProductCD() && !view.Find("Time")->IsActive())
            Fail(Name(cell) + " does not show that it rests");
        if (!MergeManager::IsBox(item) && !view.Find("Icon")->Get<Image>()->GetSprite())
            Fail(Name(cell) + " has no picture");
    }
    auto views = Board().Content()->GetInChildren<MergeBoardItem>(false);
    if (views.size() != Cells([](int) { return true; }).size()) Fail("more items are shown than there are");
    Read();
}

void SimplePlayer::Read() const {
    for (UIWindow* window : UIManager::Instance().ShownWindows())
        for (const Text* text : window->GetNode().GetInChildren<Text>(false))
            if (text->GetText().find('_') != std::string::npos && text->GetText().find(' ') == std::string::npos)
                Fail("this is no text: " + text->GetText());
}

void SimplePlayer::Wait(double seconds) {
    for (double end = Clock::GameTime() + seconds; Clock::GameTime() < end;) hands.watch();
}

void SimplePlayer::Fail(const std::string& problem) const {
    std::string story;
    for (const std::string& deed : deeds) story += (story.empty() ? "" : "; ") + deed;
    throw ScriptFailure(story + ": " + problem);
}

MergeBoard& SimplePlayer::Board() const {
    auto* screen = MergeMainController::Get();
    if (!screen || !screen->Board()) throw ScriptFailure("the merge screen is not there");
    return *screen->Board();
}

Vec2 SimplePlayer::Place(int cell) const {
    return WorldToScreen(Board().IndexToPosition(cell));
}

std::string SimplePlayer::Name(int cell) const {
    MergeItemPtr item = Model().GetBoardItem(cell, Main);
    return Format("{0} ({1}, state {2})", cell, int(item->id), int(item->state));
}

// Those that hold something and pass the test.
std::vector<int> SimplePlayer::Cells(const std::function<bool(int cell)>& test) const {
    std::vector<int> found;
    for (int cell = 0; cell < Model().GetBoardCount(Main); ++cell)
        if (Model().IsBoardItemExist(cell, Main) && test(cell)) found.push_back(cell);
    return found;
}

}
