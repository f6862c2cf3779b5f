#include "events/kit/boards/EventBoards.h"

#include <algorithm>
#include <numeric>

#include "config/RewardLimit.h"
#include "game/economy/RewardExchange.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardTools.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

MergeManager& Merge() {
    return MergeManager::Instance();
}

}

void EventBoards::Reset(MergeBoardEnum board) {
    const MergeBoard* view = MergeBoard::Of(board);
    if (UIWindow* window = view ? view->GetNode().GetInParents<UIWindow>() : nullptr) window->CloseNow();
    Merge().ClearMerBoard(board);
}

std::vector<int> EventBoards::TakeAll(MergeBoardEnum board) {
    std::vector<int> items;
    for (int cell = 0; cell < Merge().GetBoardCount(board); ++cell) {
        if (!Merge().IsBoardItemExist(cell, board)) continue;
        items.push_back(Merge().GetBoardItem(cell, board)->id);
        Merge().RemoveBoardItem(cell, board);
    }
    return items;
}

void EventBoards::TakeKind(MergeBoardEnum board, int itemId) {
    for (int cell = 0; cell < Merge().GetBoardCount(board); ++cell) Discard(board, cell, itemId);
}

bool EventBoards::Discard(MergeBoardEnum board, int cell, int itemId) {
    MergeItemPtr item = Merge().GetBoardItem(cell, board);
    if (!item || item->id != itemId || !Is(item, MergeItemStatus::open)) return false;
    Merge().RemoveBoardItem(cell, board);
    return true;
}

OrderedMap<int, int> EventBoards::Count(MergeBoardEnum board) {
    OrderedMap<int, int> counts;
    for (int cell = 0; cell < Merge().GetBoardCount(board); ++cell)
        if (Merge().IsBoardItemExist(cell, board) && Merge().IsOpen(cell, board))
            ++counts[Merge().GetBoardItem(cell, board)->id];
    return counts;
}

void EventBoards::KeepBought(const ResData& items, StorageList<int>* basket) {
    if (!basket) return LaterUse::Put(items);
    for (int i = 0; i < std::min(items.count, Config::RewardLimit::MostPieces); ++i) basket->Add(items.id);
}

void EventBoards::TakeOutBought(const std::vector<const TableMergeItem*>& kinds, StorageList<int>& basket) {
    for (const TableMergeItem* item : kinds) KeepBought({item->id, LaterUse::TakeOut(item->id)}, &basket);
}

int Basket::Count() const {
    return std::accumulate(lists.begin(), lists.end(), 0,
                           [](int sum, const StorageList<int>* list) { return sum + static_cast<int>(list->Count()); });
}

StorageList<int>* Basket::Next() const {
    auto filled = std::ranges::find_if(lists, [](const StorageList<int>* list) { return !list->IsEmpty(); });
    return filled == lists.end() ? nullptr : *filled;
}

int Basket::First() const {
    const StorageList<int>* list = Next();
    return list ? (*list)[0] : -1;
}

int Basket::PlaceFirst(MergeBoardEnum board, int near) const {
    StorageList<int>* list = Next();
    int cell = list ? Merge().FindEmptyGrid(near, board) : -1;
    if (cell < 0) return -1;
    int itemId = (*list)[0];
    list->RemoveAt(0);
    Merge().SetNewBoardItem(cell, itemId, MergeItemStatus::open, RefreshItemSource::rewards, board, /*oldIndex=*/-1,
                            /*isDispatchEvent=*/false);
    return cell;
}

}
