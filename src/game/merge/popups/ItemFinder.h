#pragma once
#include "framework/Replaceable.h"
#include "game/merge/model/MergeTypes.h"

namespace Game {

enum class MergeSourcesType : int { None, Board, Pack, Reward };  // where it points to

// Points at a place where an item can be had. Without a finder nothing is found.
class ItemFinder : public Replaceable<ItemFinder> {
public:
    virtual bool HaveMergeItem(const TableMergeItem& /*item*/) const { return false; }
    virtual void GetMergeResource(const TableMergeItem& /*item*/, bool /*containsSelf*/) {}
    virtual const TableMergeItem* ResourcesTableMerge() const { return nullptr; }  // what it is pointing out now
    virtual bool MergeResourceHandle(int /*bagSlot*/) const { return false; }      // it points to that one
    virtual void CancelMergeResource(MergeSourcesType /*place*/, bool /*mandatory*/) {}
};

}
