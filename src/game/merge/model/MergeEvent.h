#pragma once
// What the merge boards announce on the event bus. Behind each name stands what the event carries, in order. Boards are
// MergeBoardEnum, reasons RefreshItemSource; a cell or an item that there is none of is -1.
#include <string_view>

namespace Game::MergeEvent {

// The model, inside the write.
inline constexpr std::string_view MERGE_BOARD_REFRESH =
    "MERGE_BOARD_REFRESH";  // board, cell, old cell, reason, item, old item; fewer ask for a general look
inline constexpr std::string_view MERGE_BOARD_NEW_ITEM = "MERGE_BOARD_NEW_ITEM";  // the same, when an item was made
inline constexpr std::string_view MERGE_BAG_REFRESH = "MERGE_BAG_REFRESH";
inline constexpr std::string_view MERGE_REWARD_REFRESH = "MERGE_REWARD_REFRESH";
// The model, queued.
inline constexpr std::string_view MergeItem =
    "MergeItem";  // board, cell, item: two items became this one on the main board
inline constexpr std::string_view MERGE_BORAD_REFRESH_UNLIMITEDPRODUCT = "MERGE_BORAD_REFRESH_UNLIMITEDPRODUCT";

// The board's view.
inline constexpr std::string_view MERGE_BOARD_DRAGIN = "MERGE_BOARD_DRAGIN";        // pointer event
inline constexpr std::string_view MERGE_BOARD_POINTERUP = "MERGE_BOARD_POINTERUP";  // pointer event
inline constexpr std::string_view MERGE_BORAD_SELECTED_GRID =
    "MERGE_BORAD_SELECTED_GRID";                                                  // {cell, item} as a list, board
inline constexpr std::string_view MERGE_BOARD_USE_ITEM = "MERGE_BOARD_USE_ITEM";  // board, cell, item

// Others.
inline constexpr std::string_view MERGE_BORAD_SELL_ITEM = "MERGE_BORAD_SELL_ITEM";  // board, cell
inline constexpr std::string_view MERGE_BORAD_REFRESH_ENERGY_TORREND = "MERGE_BORAD_REFRESH_ENERGY_TORREND";
inline constexpr std::string_view MERGE_BORAD_REFRESH_COMBO_DOUBLE = "MERGE_BORAD_REFRESH_COMBO_DOUBLE";
inline constexpr std::string_view DO_REFRESH_EXPERENCE = "DO_REFRESH_EXPERENCE";              // true: the level rose
inline constexpr std::string_view MERGE_INFO_PRODUCT_EXPLAIN = "MERGE_INFO_PRODUCT_EXPLAIN";  // item row's id
inline constexpr std::string_view MERGE_BORAD_REFRESH_ALL_CD = "MERGE_BORAD_REFRESH_ALL_CD";
inline constexpr std::string_view DAILYDEALS_PURCHASE_SUCCESS = "DAILYDEALS_PURCHASE_SUCCESS";
inline constexpr std::string_view BALLOON_RESET = "BALLOON_RESET";

}
