#include "events/offers/one_or_all/ThreeGiftSheets.h"

#include <algorithm>

#include "events/kit/packs/PackRows.h"

namespace Config {

bool ThreeGiftSheets::DropBadRows() {
    using namespace Game::PackRows;
    constexpr auto product = Game::eProductType::MultipleGift;
    ThreeGiftConfigList.Keep([](const ThreeGiftConfig& pack) {
        return AreContents(pack.contain, pack.containCount) && IsShopRowOf(product, pack.shopId);
    });
    auto isWhole = [this](const ThreeGiftLevelConfig& level) {
        return !level.packageList.empty() && level.packageList.size() <= MostPacks &&
               IsShopRowOf(product, level.shopId) &&
               std::ranges::all_of(level.packageList, [this](int id) { return ThreeGiftConfigList.Find(id); });
    };
    return ThreeGiftLevelConfigList.IsEmpty() || ThreeGiftLevelConfigList.Keep(isWhole);
}

}
