#include "events/offers/one_or_all/ThreeGiftSheets.h"

#include <algorithm>

#include "events/kit/packs/PackRows.h"

namespace Config {

bool ThreeGiftSheets::IsSound() const {
    using namespace Game::PackRows;
    constexpr auto product = Game::eProductType::MultipleGift;
    for (const ThreeGiftLevelConfig& level : ThreeGiftLevelConfigList) {
        if (level.packageList.empty() || level.packageList.size() > MostPacks) return false;
        if (!IsShopRowOf(product, level.shopId)) return false;
        for (int packId : level.packageList)
            if (!ThreeGiftConfigList.Find(packId)) return false;
    }
    return std::ranges::all_of(ThreeGiftConfigList, [](const ThreeGiftConfig& pack) {
        return AreContents(pack.contain, pack.containCount) && IsShopRowOf(product, pack.shopId);
    });
}

}
