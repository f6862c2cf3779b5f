#pragma once
#include <string_view>

#include "framework/Game.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Game {

enum class MergePackageUnitType {
    bag,        // an item with its level
    baglock,    // the next slot, which can be bought
    bagUnlock,  // a free slot
    bagMax,     // there are no more slots
    buildBag,   // the same four in the building bag
    buildBaglock,
    buildBagUnlock,
    buildBagMax,
    vipBagUnlock,  // these two show only the background
    vipBag,
    info,            // a level of the parent item's chain, if the player knows it
    product,         // a marked item; a tap tells more
    productExplain,  // one of a row of boxes; a tap selects it
    bigInfo,         // an item with its name and level
    infoTips,        // an item; a tap tells more
    taskRewards,     // an item with its number; a tap tells more
    taskXpRewards,   // an item with a level text that the caller sets
    warning,         // an item, if the player knows it
    splite,          // an item with its level, if the player knows it
    buildBundle,     // an item with its number, if the player knows it
    notMergeIcon,    // only a level text that the caller sets
    increasItem,     // an item with its level, known or not
};

// The cell in which the pop-ups of the merge screen show an item, or a slot of the bag. Its view is
// Merge/MergePackageUnit.
class MergePackageUnit : public Component {
public:
    static constexpr const char* View = "Prefabs/Merge/MergePackageUnit";

    // `parentId` is the item that the window is about.
    void SetItemInfomation(const TableMergeItem* item, MergePackageUnitType type, int count = 0, int parentId = 0);
    void SetItemInfomation(int itemId, MergePackageUnitType type);  // for notMergeIcon; others show nothing
    void SetBagCost(int resource, int cost);                        // the price is grey while the player cannot pay it
    void ClearStatus();                                             // leaves only the background

    // Call these after SetItemInfomation.
    void SetNameText(std::string_view text);
    void SetLevelText(std::string_view text);
    void SetTaskStatus(int current, int needed);
    void SetTaskText(std::string_view text);
    void SetGalleryAwards();  // shows the small "i" only while the item's award waits
    void GetGalleryAwards();

    const TableMergeItem* Item() const { return item; }
    // What taps on the cell and on its small "i" do; set them before the item. Rewards and warnings tell more about it
    // by themselves.
    Callback<> tapped, tipsTapped;

    void OnClickItem();
    void OnClickTips();

    void OnCreate() override;

private:
    void UpdateSelectedBg(int selectedId);
    void Show(const char* path, bool on) const;
    void ShowText(const char* path, std::string_view text) const;

    const TableMergeItem* item = nullptr;
    MergePackageUnitType type = MergePackageUnitType::bagUnlock;
};

}
