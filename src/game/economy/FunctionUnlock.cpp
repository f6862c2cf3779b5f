#include "game/economy/FunctionUnlock.h"

#include <climits>

#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "framework/Singleton.h"
#include "game/economy/ExperenceModel.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/OrderedMap.h"
#include "platform/time/Durations.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Common.h"

namespace Game {
namespace {

// In the order of FuncUnlockType, spelled as in the table.
constexpr const char* keys[] = {
    "shop_unlock",
    "Bubble_unlock",
    "package_unlock",
    "customer_gift_unlock",
    "balloon_unlock",
    "item_sell_unlock",
    "LikeUsUnlockLevel",
    "RateUsUnlockLevel",
    "gift_bag_link_unlock",
    "sotre_bundle_unlock",
    "icebreak_pack_unlock",
    "newbieBenefits_unlock",
    "piggybank_unlock",
    "Battle_pass_unlock",
    "three_gift_unlock",
    "flash_sale_unlock",
    "new_dailypack_unlock",
    "tv_reward",
    "limittimeorder_unlock",
    "oneAndone_unlock",
    "coincollect_unlock",
    "cat_swimming",
    "fishpond_unlock",
    "detective_unlock",
    "cityexpress_unlock",
    "limitorderline_unlock",
    "cardcollection_unlock",
    "crazeoder_unlock",
    "treasurehunt",
    "butterfly_unlock",
    "coin_competition_unlock",
    "themeDecoration_unlock",
    "chrismasgift_unlock",
    "giftbagprogress",
    "energy_pack_unlock",
    "newbieRoomEntry_unlock",
    "newbieRoom_unlock",
    "flash_upcell_unlock",
    "star_journey_unlock",
    "mystery_gift_unlock",
    "balloon_racing_unlock",
    "merge_item_click_tip",
    "summer_watermelon",
    "moments_light_unlock",
    "moleburrowing_racing_unlock",
    "combo_play_unlock",
    "summer_watermelon_two_unlock",
    "oneAndtwo_unlock",
    "frenzy_card_unlock",
    "coinrace_racing_unlock",
    "surprise_box_unlock",
    "solo_racing_unlock",
    "day_loop_unlock",
    "order_racing_unlock",
    "energy_race_unlock",
    "card_pack_unlock",
    "stage_reward_unlock",
    "recharge_lottery_unlock",
    "one_and_three_unlock",
    "one_and_four_unlock",
    "week_reward_unlock",
    "garden_treasure_unlock",
    "fish_culture_unlock",
    "candy_unlock",
    "climb_tower_unlock",
    "daily_gift_unlock",
    "coin_spin_unlock",
    "tipReward_unlock_level",
    "lucky_golden_egg_unlock",
    "bubble_sale_unlock",
    "continue_recharge_unlock",
};
static_assert(std::size(keys) == static_cast<size_t>(FuncUnlockType::ContinueRecharge) + 1);

struct AskedLevels : Singleton<AskedLevels> {
    OrderedMap<std::string_view, int> values;
};

}

FunctionUnlock::Key::Key(FuncUnlockType type) : name(keys[static_cast<size_t>(type)]) {}

int FunctionUnlock::GetUnlockValue(Key key) {
    if (!Config::GameConfigManager::InitFlag) return INT_MAX;  // nothing is open before the tables are there
    auto& values = AskedLevels::Instance().values;
    if (const int* known = values.Find(key.name)) return *known;
    const auto level = ParseNumber<int>(Config::GlobalConfigManager::GetGlobal_Config_Number_Value(key.name));
    if (!level) Log::Error("{0} has no level in globalconfignumber, so everyone has that feature", key.name);
    return values[key.name] = level.value_or(0);
}

bool FunctionUnlock::IsOpen(Key key) {
    return ExperenceModel::Instance().GetLevel() >= GetUnlockValue(key);
}
bool FunctionUnlock::IsUnlockSoon(Key key) {
    return ExperenceModel::Instance().GetLevel() >= GetUnlockValue(key) - 2;
}

int FunctionUnlock::GetInstalledDays() {
    auto installed = static_cast<int64_t>(SavedCommon().installedAt.Get());
    auto now = APIManager::Now();
    return installed == 0 || now < installed ? 0 : static_cast<int>((now - installed) / DayMs);
}

}
