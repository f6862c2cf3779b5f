#pragma once

#include "framework/Game.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Game {

// The cell in which the pop-ups of the merge screen show an item, or a slot of the bag. Its view is
// Merge/MergePackageUnit.
class MergePackageUnit : public Component {
public:
    static constexpr const char* View = "Prefabs/Merge/MergePackageUnit";

    enum class Type {
        bag,          // an item with its level
        bagUnlock,    // a free slot
        baglock,      // the next slot, which can be bought
        bagMax,       // there are no more slots
        taskRewards,  // an item with its number; a tap tells more
        warning,      // an item, if the player knows it
        increasItem,  // an item with its level, known or not
    };
    void SetItemInfomation(const TableMergeItem* item, Type type, int count = 0);
    void SetBagCost(int resource, int cost);

    const TableMergeItem* Item() const { return item; }
    // What taps on the cell and on its small "i" do; set them before the item. Rewards and warnings tell more about it
    // by themselves.
    Callback<> tapped, tipsTapped;

    void OnCreate() override;

private:
    void Tap();
    void TapTips();

    const TableMergeItem* item = nullptr;
    Type type = Type::bagUnlock;
};

}
