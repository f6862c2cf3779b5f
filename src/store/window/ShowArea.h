#pragma once

namespace Game {

// The parts of the shop, also in the shop table's column `area`. Only Gem and Flash are tabs.
enum class ShowArea : int { none = -1, Gem = 1, Flash, Energy, BattlePass, FishPond = BattlePass };

enum class UIStoreItemType : int { Normal, Flash, Energy, Special, PigBank, Bundle };

}
