#pragma once
// Answers "where do I get this?". It walks the producers of an item, and the producers of those, and points a hand at
// the first one that the player has: on the main board, in a bag or in the reward queue. The hand stays until the
// player touches the board, takes the item out or leaves the screen.
#include <vector>

#include "framework/Singleton.h"
#include "game/merge/model/MergeTypes.h"

namespace Game {

enum class MergeSourcesType : int { None, Board, Pack, Reward };  // where the hand points

class MergeResourceManager : public Singleton<MergeResourceManager> {
public:
    using Ids = std::vector<int>;

    // ---- The item table

    static Ids GetMergeReLine(const TableMergeItem* row);         // what produces the item
    static Ids GetMergeReLineToChild(const TableMergeItem* row);  // and what produces those, and so on
    static Ids GetMergeProducts(const TableMergeItem* row);       // the item and its higher levels

    // ---- Checking

    enum class Boxes { Count, Ignore };
    static bool HaveMergeItem(const TableMergeItem* row, Boxes boxes = Boxes::Count);

    // ---- Pointing

    enum class Search { Sources, SourcesAndItem };
    void GetMergeResource(const TableMergeItem* row, Search search = Search::Sources);
    void LeadTo(const TableMergeItem* row);  // leaves all windows above the board first
    MergeSourcesType MergeSources() const { return mergeSources; }
    const TableMergeItem* ResourcesTableMerge() const { return wanted; }  // null when nothing is looked for
    bool MergeResourceHandle(int bagSlot) const;                          // the hand belongs on that slot
    void CancelMergeResource();
    // Ends the pointer only if it is at that place; at the queue, only once its item has left the queue.
    void CancelMergeResource(MergeSourcesType place);

private:
    enum class Resting { Skip, Accept };
    bool PointAt(const Ids& sources);
    bool PointAtBoard(const Ids& sources, Resting resting);
    bool PointAtBag(const Ids& sources);
    bool PointAtQueue(const Ids& sources);
    void Reset();

    MergeSourcesType mergeSources = MergeSourcesType::None;
    const TableMergeItem* wanted = nullptr;
    int packResIndex = -1, rewardResId = -1;
};

}

extern template class Framework::Singleton<Game::MergeResourceManager>;
