#include "game/rewards/RewardTitles.h"

#include <algorithm>

#include "framework/Registry.h"
#include "protocol/AnalyticsNames.h"

namespace Game {
namespace {

using namespace Protocol;
using enum Accent;

// For events whose rewards name their title themselves.
constexpr ItemChangeReason NoReason{-1};

constexpr RewardTitle titles[] = {
    {ITEM_CHANGE_REASON_EMAIL_READ, "UI_reward_letter", Sky},
    {ITEM_CHANGE_REASON_ADV, "UI_reward_video", Leaf},
    {ITEM_CHANGE_REASON_RVSHOP_GET, "UI_reward_video", Leaf},
    {ITEM_CHANGE_REASON_IAP, "UI_reward_bought", Honey},
    {ITEM_CHANGE_REASON_RESCURC_POP_BUY, "UI_reward_bought", Honey},
    {ITEM_CHANGE_REASON_ENERGY_PACKAGE_BUY, "UI_reward_bought", Honey},
    {ITEM_CHANGE_REASON_MERGEACT_PACKAGE_SUCCESS, "UI_reward_bought", Honey},
    {ITEM_CHANGE_REASON_PACKAGE_LINK_GET, "UI_reward_bought", Honey},
    {ITEM_CHANGE_REASON_SUMMER_FOUR_BUNDLE_GET, "UI_reward_bought", Honey},
    {ITEM_CHANGE_REASON_SUMMER_SIX_BUNDLE_GET, "UI_reward_bought", Honey},
    {ITEM_CHANGE_REASON_LIKE_US, "UI_reward_thanks", Apple},
    {ITEM_CHANGE_REASON_DECORATE_CHEST, "UI_reward_mended", Leaf},
    {ITEM_CHANGE_REASON_BP1, "UI_reward_season", Leaf},
    {ITEM_CHANGE_REASON_BP2, "UI_reward_season", Leaf},
    {ITEM_CHANGE_REASON_BP_END, "UI_reward_season", Leaf},
    {ITEM_CHANGE_REASON_R_TIP_REWARD_GET, "ads_tip_title", Honey},
    {ITEM_CHANGE_REASON_I_TIP_REWARD_GET, "ads_tip_title", Honey},

    {ITEM_CHANGE_REASON_GET_GALLERY, "album_title", Plum},
    {ITEM_CHANGE_REASON_BUTTER_FLY_GET, "butterfly_title", Plum},
    {ITEM_CHANGE_REASON_CANDY_SCORE_GET, "sweet_machine_title", Sky},
    {ITEM_CHANGE_REASON_CITYEXPRESS_GET, "regatta_title", Apple},
    {ITEM_CHANGE_REASON_CLIMB_TOWER_GET, "mill_tower_title", Apple},
    {ITEM_CHANGE_REASON_CLIMB_TREE_LEADER_BOARD_GET, "cat_swim_title", Plum},
    {ITEM_CHANGE_REASON_MONKEY_REWARD, "cat_swim_title", Plum},
    {ITEM_CHANGE_REASON_COINOVER_GET, "star_league_title", Sky},
    {ITEM_CHANGE_REASON_COINRUSH_MISSION, "harvest_list_title", Leaf},
    {ITEM_CHANGE_REASON_COIN_RACE_GET, "coin_race_title", Honey},
    {ITEM_CHANGE_REASON_COIN_RACE_LEADER_BOARD_GET, "coin_race_title", Honey},
    {ITEM_CHANGE_REASON_COMBO_GET, "combo_title", Plum},
    {ITEM_CHANGE_REASON_DAY_LOOP_GEAT, "post_round_title", Sky},
    {ITEM_CHANGE_REASON_DETECTIVE_GET, "detective_title", Sky},
    {ITEM_CHANGE_REASON_DETECTIVE_LEADER_BOARD_GET, "detective_title", Sky},
    {ITEM_CHANGE_REASON_ENERGYRACE_GET, "energy_race_title", Leaf},
    {ITEM_CHANGE_REASON_FISH_CULTURE_GET, "aquarium_title", Honey},
    {ITEM_CHANGE_REASON_FISH_CULTURE_LEADER_BOARD_GET, "aquarium_title", Honey},
    {ITEM_CHANGE_REASON_GARAGE_CLEAN_GET, "pond_tidy_title", Honey},
    {ITEM_CHANGE_REASON_GARDEN_TREASURE_GET, "big_dig_title", Honey},
    {ITEM_CHANGE_REASON_LAVA_GET, "order_race_title", Apple},
    {ITEM_CHANGE_REASON_LUCKY_GOLDEN_EGG_GET, "hen_house_title", Plum},
    {ITEM_CHANGE_REASON_MISSION_CHALLENGE, "bell_fund_title", Sky},
    {ITEM_CHANGE_REASON_MISSION_NORMAL, "bell_fund_title", Sky},
    {ITEM_CHANGE_REASON_MOLE_RACE_GET, "mole_race_title", Honey},
    {ITEM_CHANGE_REASON_MOLE_RACE_LEADER_BOARD_GET, "mole_race_title", Honey},
    {ITEM_CHANGE_REASON_MOLE_RACE_WIN_GET, "mole_race_title", Honey},
    {ITEM_CHANGE_REASON_MOMENTSLIGHT_EXCHANGE, "sketchbook_title", Apple},
    {ITEM_CHANGE_REASON_MOMENTSLIGHT_PEN_GET, "sketchbook_title", Apple},
    {ITEM_CHANGE_REASON_MOMENTSLIGHT_REWARD, "sketchbook_title", Apple},
    {ITEM_CHANGE_REASON_NEWBIEROOM_REWARD_GET, "june_room_title", Sky},
    {ITEM_CHANGE_REASON_RACE_GET, "balloon_race_title", Apple},
    {ITEM_CHANGE_REASON_RACE_LEADER_BOARD_GET, "balloon_race_title", Apple},
    {ITEM_CHANGE_REASON_RACE_WIN_GET, "balloon_race_title", Apple},
    {ITEM_CHANGE_REASON_SOLO_RACE_GET, "solo_race_title", Sky},
    {ITEM_CHANGE_REASON_STAGEREWARD_GET, "prescription_title", Sky},
    {ITEM_CHANGE_REASON_STAR_JOURNEY_GET, "wishing_walk_title", Plum},
    {ITEM_CHANGE_REASON_SUMMER_GET, "melon1_title", Apple},
    {ITEM_CHANGE_REASON_SUMMER_FOUR_COLLECTION_GET, "melon4_title", Leaf},
    {ITEM_CHANGE_REASON_SUMMER_FOUR_POINT_GET, "melon4_title", Leaf},
    {ITEM_CHANGE_REASON_SUMMER_SIX_COLLECTION_GET, "melon6_title", Leaf},
    {ITEM_CHANGE_REASON_SUMMER_SIX_POINT_GET, "melon6_title", Leaf},
    {ITEM_CHANGE_REASON_THEME_DECORATION_GET, "parlour_title", Apple},
    {ITEM_CHANGE_REASON_TREASUREHUNT_GET, "key_hunt_title", Honey},

    {ITEM_CHANGE_REASON_CARDGIFT_GET, "card_bundle_title", Leaf},
    {ITEM_CHANGE_REASON_CONTINUOUS_SALE_GET, "three_mornings_title", Sky},
    {ITEM_CHANGE_REASON_DAILE_PACKAGE_BUY, "daily_deals_title", Plum},
    {ITEM_CHANGE_REASON_DAILY_GIFT_PACK_GET, "elevenses_title", Leaf},
    {ITEM_CHANGE_REASON_DRAW_GET, "lucky_dip_title", Apple},
    {ITEM_CHANGE_REASON_GEMS_PIGGYBANK_BUY, "piggy_title", Sky},
    {ITEM_CHANGE_REASON_GIFT_BAG_PROGRESS_GET, "growing_gift_title", Leaf},
    {ITEM_CHANGE_REASON_ONE_AND_ONE_GET, "one_and_one_title", Plum},
    {ITEM_CHANGE_REASON_ONE_AND_TWO_GET, "one_and_two_title", Sky},
    {ITEM_CHANGE_REASON_ONE_AND_THREE_GET, "one_and_three_title", Apple},
    {ITEM_CHANGE_REASON_ONE_AND_FOUR_GET, "one_and_four_title", Leaf},
    {ITEM_CHANGE_REASON_WEEKREWARD_GET, "bread_week_title", Honey},

    {NoReason, "melon2_title", Honey},
    {NoReason, "melon3_title", Leaf},
    {NoReason, "melon5_title", Leaf},
    {NoReason, "order_line_title", Plum},
    {NoReason, "wedding_title", Plum},
};

}

template <class T>
static const RewardTitle* Find(T RewardTitle::*column, const T& value) {
    const auto* row = std::ranges::find(titles, value, column);
    return row == std::end(titles) ? Registry<RewardTitle>::Find(column, value) : row;
}

std::string_view RewardTitleOf(ItemChangeReason reason) {
    const RewardTitle* row = Find(&RewardTitle::reason, reason);
    return row ? row->key : std::string_view();
}

Accent RewardAccentOf(std::string_view title) {
    const RewardTitle* row = Find(&RewardTitle::key, title);
    return row ? row->accent : Apple;
}

}
