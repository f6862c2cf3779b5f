#pragma once
// The rows of the merge tables. Lists that belong together are parallel: the n-th weight is that of the n-th output.
#include "config/Table.h"

namespace Config {

// Something that can lie on a merge board.
struct TableMergeItem {
    Field<int> id{"id"};
    Field<std::string> name_key{"name_key"};
    Field<std::string> image{"image"};  // sprite in the merge icon atlas
    Field<std::string> image_full{"image_full"};
    Field<float> offsetY{"offsetY"};                      // of the icon on order cards
    Field<int> type{"type"};                              // a MergeItemType
    Field<int> merge_effect_index{"merge_effect_index"};  // 1 to 4; 0 chooses by level
    Field<int> subType{"subType"};  // 1: a producer that follows the preset queue of the nesting-doll event
    Field<bool> showText{"showText"};
    Field<std::string> showAnimAsset{"showAnimAsset"};  // view shown in the information window

    // Its place in the chain.
    Field<int> level{"level"};
    Field<int> in_line{"in_line"};
    Field<Ints> re_line{"re_line"};
    Field<Ints> reSp_line{"reSp_line"};
    Field<std::string> item_des{"item_des"};
    Field<int> pre_level{"pre_level"};    // item one level below
    Field<int> next_level{"next_level"};  // item one level above, -1 at the end of the chain

    // Selling.
    Field<int> sold_gold{"sold_gold"};  // negative: cannot be sold
    Field<bool> sold_confirm{"sold_confirm"};
    Field<int> price{"price"};

    // Producing when tapped.
    Field<int> output_lock{"output_lock"};  // 1: what it produces lies there locked
    Field<bool> energy_frenzy{"energy_frenzy"};
    Field<bool> is_product_all_cd{"is_product_all_cd"};
    Field<float> cd_time{"cd_time"};                       // minutes
    Field<Ints> outputLimit{"outputLimit"};                // player levels; counts only with one entry for each output
    Field<Ints> outputLimitByTimes{"outputLimitByTimes"};  // productions since the entry last came
    Field<Ints> dynamicPowerItem{"dynamicPowerItem"};      // outputs whose weight depends on open orders
    Field<int> dynamicPower{"dynamicPower"};               // by how many percent
    Field<Ints> active_cost{"active_cost"};                // type, amount; types 3 and 4 last so many minutes
    Field<Ints> produce_cost{"produce_cost"};
    Field<bool> isIgnoreCd{"isIgnoreCd"};
    Field<Ints> cdspeed_cost{"cdspeed_cost"};
    Field<Ints> output_cost{"output_cost"};  // 1, energy a tap
    Field<Ints> output{"output"};
    Field<Ints> power{"power"};
    Field<int> output_amount{"output_amount"};
    Field<int> max_output_amount{"max_output_amount"};     // above 0: it stores productions
    Field<int> original_count{"original_count"};           // first store; 0 gives output_amount
    Field<Ints> Max_Drop_Interval{"Max_Drop_Interval"};    // after so many productions without the entry it comes next
    Field<Ints> output_probability{"output_probability"};  // percent, for the information window
    Field<Ints> big_smale_cd{"big_smale_cd"};              // minutes by cycle, in place of cd_time
    Field<std::string> big_smale_cdspeed{"big_smale_cdspeed"};  // costs by cycle, "type,amount;type,amount"
    Field<Ints> level_box_produce{"level_box_produce"};         // fixed outputs by production count; 0: as usual
    Field<int> output_rules_task{"output_rules_task"};          // empty until that order is finished
    Field<int> merge_output{"merge_output"};                    // extra item when a merge makes this one

    // Producing by itself.
    Field<Ints> time_cdspeed_cost{"time_cdspeed_cost"};
    Field<Ints> timeOutput_cost{"timeOutput_cost"};  // 2, seconds
    Field<Ints> timeOutput{"timeOutput"};
    Field<Ints> timeOutputPower{"timeOutputPower"};
    Field<int> time_output_amount{"time_output_amount"};
    Field<int> time_max_output_amount{"time_max_output_amount"};
    Field<int> time_original_count{"time_original_count"};
    Field<bool> rv_speedup{"rv_speedup"};  // a video may shorten the wait
    Field<int> rv_speed_count{"rv_speed_count"};

    // Its end.
    Field<int> onelife{"onelife"};      // productions; 0: for ever
    Field<int> out_death{"out_death"};  // what it leaves behind

    // Using it.
    Field<int> value{"value"};
    Field<int> booster_factor{"booster_factor"};
    Field<int> unlcok_cost_net{"unlcok_cost_net"};  // gems that free it from a cobweb
    Field<Ints> gallery_award{"gallery_award"};     // reward, amount

    // Bubbles.
    Field<Ints> bubble_rate{"bubble_rate"};  // percent
    Field<Ints> unlcok_power_bubble{"unlcok_power_bubble"};
    Field<int> unlcok_cost_bubble{"unlcok_cost_bubble"};  // gems
    Field<int> day_bubble_count{"day_bubble_count"};      // 0: none

    Field<bool> isSpecial{"isSpecial"};
    Field<int> recovery_item{"recovery_item"};  // takes its place when the line is withdrawn; 0: nothing does

    // The table also carries these columns, which the game does not act on.
    Field<bool> order_possible{"order_possible"};
    Field<Ints> show_power{"show_power"};
    Field<int> Gem_split{"Gem_split"};
    Field<bool> master_card_undo{"master_card_undo"};
    Field<bool> isBuildingBag{"isBuildingBag"};
};

// A chain of items.
struct TableMergeLine {
    Field<int> id{"id"};
    Field<bool> customSort{"customSort"};  // shown in the order of output, else by id
    Field<Ints> output{"output"};
    Field<Ints> re_line{"re_line"};  // two lines that share a number here are related
    Field<Ints> presetDropQueue{"presetDropQueue"};
    Field<Ints> presetDropQueue1{"presetDropQueue1"};

    // The table also carries these columns, which the game does not act on.
    Field<std::string> name{"name"};
    Field<int> type{"type"};
    Field<int> group{"group"};
    Field<int> amount{"amount"};
    Field<bool> Sales_Protect{"Sales_Protect"};
};

// A cell of the main board at the very start; the first row is the bottom left cell.
struct TableBoardGrid {
    Field<int> id{"id"};
    Field<int> itemId{"itemId"};  // -1: empty
    Field<int> state{"state"};    // a MergeItemStatus
};

struct TableLevel {
    Field<int> id{"id"};
    Field<int> lv{"lv"};
    Field<int> xp{"xp"};  // needed to leave the level
    Field<Ints> reward{"reward"};
    Field<Ints> amount{"amount"};
};

// A slot of the bag; those that cost nothing are there from the start.
struct TableBag {
    Field<int> id{"id"};
    Field<int> CointType{"CointType"};
    Field<int> CointCost{"CointCost"};
};
struct TableBagBuilding : TableBag {};

struct TableChoiceChest {
    Field<int> id{"id"};
    Field<Ints> item{"item"};
};

}
