#pragma once
// What an event does with a board of its own, whether its window is open or not. Each call is one whole change: the
// save, the board's view and the event's EventBoard know of it when the call returns.
//
//   feature.Add(BoardKind{Model::BoardId, "HenHouse", 5, 5, "..."});
//   feature.Add(EventBoardRow{Model::BoardId, std::make_shared<HenHouseRules>()});
//   ...
//   void HenHouseModel::OnRunBegins(StorageHenHouse& record) {
//       EventBoards::Reset(BoardId);
//       record.waiting.AddRange({firstEgg, firstEgg});
//   }
//
// BoardWindow.h shows the board. An output that finds no free cell goes to EventBoard::QueueItem; see
// BoardRules::ProductOrQueue.
#include <initializer_list>
#include <vector>

#include "game/economy/ResData.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/data/OrderedMap.h"
#include "sdk/storage/StorageList.h"

namespace Game {

namespace EventBoards {

// The board of an earlier run goes, and the window that shows it closes. The next opening lays it out afresh.
void Reset(MergeBoardEnum board);
// Takes all items off the board, those in crates and under webs too, and returns them in the order of their cells.
std::vector<int> TakeAll(MergeBoardEnum board);
// Removes the usable items of one kind, because they have been paid for.
void TakeKind(MergeBoardEnum board, int itemId);
// Removes what the player throws away. Returns false, and changes nothing, if another item lies there by now.
bool Discard(MergeBoardEnum board, int cell, int itemId);
// Returns what the player has on the board: how many usable items of each id.
OrderedMap<int, int> Count(MergeBoardEnum board);

// Puts bought items into the basket of the run that is on. Without one they wait for the next, since nothing else can
// use them. It takes them out when it begins.
void KeepBought(const ResData& items, StorageList<int>* basket);
void TakeOutBought(const std::vector<const TableMergeItem*>& kinds, StorageList<int>& basket);

}

// The items that wait beside a board until the player puts them there one by one. They lie in lists of the event's
// record; the first list leaves first.
class Basket {
public:
    Basket(std::initializer_list<StorageList<int>*> lists) : lists(lists) {}

    int Count() const;
    bool IsEmpty() const { return Count() == 0; }
    int First() const;  // the item id, or -1
    // Moves the first item to the free cell nearest to `near`, without a refresh event, so that the view can let it fly
    // there. Returns that cell, or -1 if nothing waits or the board is full.
    int PlaceFirst(MergeBoardEnum board, int near) const;

private:
    StorageList<int>* Next() const;

    std::vector<StorageList<int>*> lists;
};

}
