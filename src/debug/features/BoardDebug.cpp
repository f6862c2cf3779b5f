// Lets scripts reach the merge board, read and touch its cells, and put items on it.
#include "debug/script/ScriptHooks.h"
#include "framework/Feature.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/screen/MergeMainController.h"
#include "platform/data/JsonValue.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "sdk/storage/records/Game.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

MergeBoard* FrontBoard() {
    auto windows = UIManager::Instance().ShownWindows();
    for (auto window = windows.rbegin(); window != windows.rend(); ++window)
        if (auto boards = (*window)->GetNode().GetInChildren<MergeBoard>(false); !boards.empty()) return boards.front();
    return nullptr;
}

Vec2 LocateCell(int index) {
    MergeBoard* board = FrontBoard();
    if (!board || !board->IsIndexValid(index)) throw ScriptFailure("there is no cell " + std::to_string(index));
    return WorldToScreen(board->IndexToPosition(index));
}

JsonValue ReadFilledCells() {
    MergeBoard* board = FrontBoard();
    JsonValue all(JsonValue::Kind::List);
    for (int i = 0; board && board->IsIndexValid(i); ++i) {
        MergeItemPtr item = MergeManager::Instance().GetBoardItem(i, board->BoardId());
        if (!item || item->id < 0) continue;
        JsonValue entry(JsonValue::Kind::Object);
        entry.Set("cell", i);
        entry.Set("id", int(item->id));
        entry.Set("status", int(item->state));
        all.Add(std::move(entry));
    }
    return all;
}

// Returns the id of the item in the cell, or -1.
int ReadCell(int index) {
    MergeBoard* board = FrontBoard();
    MergeItemPtr item = board ? MergeManager::Instance().GetBoardItem(index, board->BoardId()) : nullptr;
    return item ? int(item->id) : -1;
}

JsonValue ReadItemIds(int count, MergeItemPtr (MergeManager::*get)(int, MergeBoardEnum) const) {
    JsonValue all(JsonValue::Kind::List);
    for (int i = 0; i < count; ++i)
        if (MergeItemPtr item = (MergeManager::Instance().*get)(i, MergeBoardEnum::Main)) all.Add(int(item->id));
    return all;
}

MergeItemPtr ItemInCell(int index) {
    MergeItemPtr item = MergeManager::Instance().GetBoardItem(index, MergeBoardEnum::Main);
    if (!RowOf(item)) throw ScriptFailure("there is no item in cell " + std::to_string(index));
    return item;
}

// "31=11003" puts that item into cell 31, and "31=-1" clears the cell.
void SetCell(const std::string& assignment) {
    std::vector<int> numbers = ParseNumbers(assignment, '=');
    if (numbers.size() != 2) throw ScriptFailure("expected CELL=ITEM, but got " + assignment);
    MergeManager::Instance().SetNewBoardItem(numbers[0], numbers[1], MergeItemStatus::open, RefreshItemSource::rewards,
                                             MergeBoardEnum::Main);
}

void PutIntoBubble(int cell, int type) {
    MergeManager::Instance().SetBoardItem(cell, ItemInCell(cell)->id, MergeItemStatus::bubble,
                                          RefreshItemSource::notDeal, MergeBoardEnum::Main);
    MergeManager::Instance().SetBoardItemBubbleType(type, cell, MergeBoardEnum::Main);
}

void ExhaustProducer(int cell) {
    MergeItemPtr item = ItemInCell(cell);
    item->storeMax = 0;
    item->productCount = RowOf(item)->output_amount;
    item->productTime = item->inCdTime = Now();
    MergeEvent::MERGE_BORAD_REFRESH_ENERGY_TORREND.Raise();
}

}

void AddBoardDebug(Feature& feature) {
    feature.Add(TouchTarget{"cell", LocateCell});

    feature.ScriptKey("board", ReadFilledCells);
    feature.ScriptKey("cell", ReadCell);
    feature.ScriptKey("queue", [] {
        return ReadItemIds(MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main), &MergeManager::GetRewardItem);
    });
    feature.ScriptKey("bag", [] {
        return ReadItemIds(MergeManager::Instance().GetBagCount(MergeBoardEnum::Main), &MergeManager::GetBagItem);
    });

    feature.Option({.name = "cell", .label = "Set a cell (CELL=ITEM)"}, SetCell);
    feature.Option({.name = "bubble", .label = "Put a cell's item into a bubble"},
                   [](int cell) { PutIntoBubble(cell, /*type=*/0); });
    feature.Option({.name = "video-bubble", .label = "Put it into one that a video opens"},
                   [](int cell) { PutIntoBubble(cell, /*type=*/1); });
    feature.Option({.name = "rest", .label = "Exhaust the producer in a cell"}, ExhaustProducer);
    feature.Option({.name = "board-theme", .label = "Show a theme (1 Mermaid, 2 RecoverCoin)"}, [](int theme) {
        if (theme < 0 || theme > static_cast<int>(MergeBoardThemeEnum::ThemeDecoration))
            throw ScriptFailure("there is no such theme");
        if (auto* screen = MergeMainController::Get()) screen->UpdateBgGroupByTheme(MergeBoardThemeEnum{theme});
    });
}

}
