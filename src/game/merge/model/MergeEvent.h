#pragma once
// What the merge boards announce on the event bus.
#include "common/events/Event.h"
#include "game/merge/model/MergeTypes.h"

namespace Game {

// What happened to a cell. A cell or item that does not apply is -1; without a cell, views refresh in general.
struct CellChange {
    MergeBoardEnum board = MergeBoardEnum::Main;
    int cell = -1;
    int oldCell = -1;  // where the item came from
    RefreshItemSource source = RefreshItemSource::none;
    int itemId = -1, oldItemId = -1;
};

struct CellSelection {
    MergeBoardEnum board = MergeBoardEnum::Main;
    int cell = -1, itemId = -1;  // without an item, nothing is selected
};

}

namespace Game::MergeEvent {

// The model raises these inside the write.
inline constexpr Event<const CellChange&> MERGE_BOARD_REFRESH{"MERGE_BOARD_REFRESH"};
inline constexpr Event<const CellChange&> MERGE_BOARD_NEW_ITEM{"MERGE_BOARD_NEW_ITEM"};
inline constexpr Event<> MERGE_BAG_REFRESH{"MERGE_BAG_REFRESH"};
inline constexpr Event<> MERGE_REWARD_REFRESH{"MERGE_REWARD_REFRESH"};

// The model posts these. MergeItem says that two items became this one on the main board.
inline constexpr Event<MergeBoardEnum, int /*cell*/, int /*itemId*/> MergeItem{"MergeItem"};
inline constexpr Event<> MERGE_BORAD_REFRESH_UNLIMITEDPRODUCT{"MERGE_BORAD_REFRESH_UNLIMITEDPRODUCT"};

// The board's view raises these.
inline constexpr Event<Node* /*belowFinger*/> MERGE_BOARD_DRAGIN{"MERGE_BOARD_DRAGIN"};
inline constexpr Event<Node* /*belowFinger*/> MERGE_BOARD_POINTERUP{"MERGE_BOARD_POINTERUP"};
inline constexpr Event<const CellSelection&> MERGE_BORAD_SELECTED_GRID{"MERGE_BORAD_SELECTED_GRID"};

// The rules raise the first while the item is still in its cell, the second when it was used up and is gone.
inline constexpr Event<MergeBoardEnum, int /*cell*/> MERGE_BORAD_SELL_ITEM{"MERGE_BORAD_SELL_ITEM"};
inline constexpr Event<MergeBoardEnum, int /*cell*/, int /*itemId*/> MERGE_BOARD_USE_ITEM{"MERGE_BOARD_USE_ITEM"};

// Other features raise these.
inline constexpr Event<> MERGE_BORAD_REFRESH_ENERGY_TORREND{"MERGE_BORAD_REFRESH_ENERGY_TORREND"};
inline constexpr Event<> MERGE_BORAD_REFRESH_COMBO_DOUBLE{"MERGE_BORAD_REFRESH_COMBO_DOUBLE"};
inline constexpr Event<bool /*hasLevelRisen*/> DO_REFRESH_EXPERENCE{"DO_REFRESH_EXPERENCE"};
inline constexpr Event<int /*itemId*/> MERGE_INFO_PRODUCT_EXPLAIN{"MERGE_INFO_PRODUCT_EXPLAIN"};
inline constexpr Event<> MERGE_BORAD_REFRESH_ALL_CD{"MERGE_BORAD_REFRESH_ALL_CD"};
inline constexpr Event<> DAILYDEALS_PURCHASE_SUCCESS{"DAILYDEALS_PURCHASE_SUCCESS"};
inline constexpr Event<> BALLOON_RESET{"BALLOON_RESET"};

}
