#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/data/Field.h"

namespace Game {

// What the player has done since the last report to the prediction service. The service reads these keys in this order.
struct CReportStats {
    void Reset() { ClearFields(*this); }

    Field<std::string> player_id{"player_id"};
    Field<std::string> time{"time"};  // UTC

    Field<int> merge_count{"merge_count"};
    Field<int> merge_item_count{"merge_item_count"};
    Field<int> split_item_count{"split_item_count"};
    Field<int> lock_item_operations{"lock_item_operations"};
    Field<int> real_item_changes{"real_item_changes"};
    Field<int> main_task_merge_count{"main_task_merge_count"};
    Field<int> bubble_create_count{"bubble_create_count"};
    Field<int> balloon_merge_count{"balloon_merge_count"};
    Field<int> bp1_merge_count{"bp1_merge_count"};
    Field<int> flash_sale_count{"flash_sale_count"};
    Field<int> bubble_merge_count{"bubble_merge_count"};
    Field<int> sale_item_count{"sale_item_count"};
    Field<int> task_bonus_count{"task_bonus_count"};
    Field<int> surprisebox_count{"surprisebox_count"};
    Field<int> combo_get_count{"combo_get_count"};
    Field<int> total_energy_gain{"total_energy_gain"};
    Field<int> energy_from_time{"energy_from_time"};
    Field<int> energy_from_adv{"energy_from_adv"};
    Field<int> energy_from_harvest{"energy_from_harvest"};
    Field<int> energy_from_rvshop{"energy_from_rvshop"};
    Field<int> energy_from_combo{"energy_from_combo"};
    Field<int> energy_from_shop{"energy_from_shop"};
    Field<int> total_energy_used{"total_energy_used"};
    Field<int> energy_used_building{"energy_used_building"};
    Field<int> total_coin_gain{"total_coin_gain"};
    Field<int> coin_from_tasks{"coin_from_tasks"};
    Field<int> coin_from_harvest{"coin_from_harvest"};
    Field<int> coin_from_decorate{"coin_from_decorate"};
    Field<int> total_coin_used{"total_coin_used"};
    Field<int> coin_used_decorate{"coin_used_decorate"};
    Field<int> total_diamond_gain{"total_diamond_gain"};
    Field<int> diamond_from_harvest{"diamond_from_harvest"};
    Field<int> total_diamond_used{"total_diamond_used"};
    Field<int> diamond_used_buy_energy{"diamond_used_buy_energy"};
    Field<int> total_exp_gain{"total_exp_gain"};
    Field<int> exp_from_decorate{"exp_from_decorate"};
    Field<int> total_exp_used{"total_exp_used"};
    Field<int> exp_used_level_up{"exp_used_level_up"};
    Field<int> energy_purchase_count{"energy_purchase_count"};
    Field<int> building_use_count{"building_use_count"};
    Field<int> harvest_count{"harvest_count"};
    Field<int> payment_count{"payment_count"};
    Field<double> payment_amount{"payment_amount"};
    Field<int> tasks_completed{"tasks_completed"};
    Field<int> decoration_missions{"decoration_missions"};
    Field<int> full_count{"full_count"};
    Field<int> bag_full_count{"bag_full_count"};

    // The state of the player when the record was exported.
    Field<int> level{"level"};
    Field<int> total_merge{"total_merge"};
    Field<int> total_task{"total_task"};
    Field<int> diamond{"diamond"};
    Field<int> coin{"coin"};
    Field<int> energy{"energy"};
};

}
