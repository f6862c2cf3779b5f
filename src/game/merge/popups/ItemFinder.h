#pragma once
#include "game/merge/model/MergeTypes.h"

namespace Game {

enum class MergeSourcesType : int { None, Board, Pack, Reward };  // where it points to

// Points at a place where an item can be had. The finder derives from this and calls Use; until then it finds nothing.
class ItemFinder {
public:
    static ItemFinder& Get() { return *used; }
    void Use() { used = this; }
    virtual ~ItemFinder() {
        if (used == this) used = &nothing;
    }

    virtual bool HaveMergeItem(const TableMergeItem& /*item*/) const { return false; }
    virtual void GetMergeResource(const TableMergeItem& /*item*/, bool /*containsSelf*/) {}
    virtual const TableMergeItem* ResourcesTableMerge() const { return nullptr; }  // what it is pointing out now
    virtual bool MergeResourceHandle(int /*bagSlot*/) const { return false; }      // it points to that one
    virtual void CancelMergeResource(MergeSourcesType /*place*/, bool /*mandatory*/) {}

private:
    static ItemFinder nothing;
    static ItemFinder* used;
};

inline ItemFinder ItemFinder::nothing;
inline ItemFinder* ItemFinder::used = &ItemFinder::nothing;

}
