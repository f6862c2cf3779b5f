#include "events/offers/one_or_all/ThreeGiftSheets.h"

namespace Config {

void ThreeGiftSheets::Check(Game::SheetCheck& check) {
    constexpr auto product = Game::eProductType::MultipleGift;
    check.Goods(ThreeGiftConfigList, &ThreeGiftConfig::contain, &ThreeGiftConfig::containCount);
    check.ShopRows(ThreeGiftConfigList, &ThreeGiftConfig::shopId, product);
    check.Entries(ThreeGiftLevelConfigList, &ThreeGiftLevelConfig::packageList, 1, MostPacks);
    check.Names(ThreeGiftLevelConfigList, &ThreeGiftLevelConfig::packageList, ThreeGiftConfigList);
    check.ShopRows(ThreeGiftLevelConfigList, &ThreeGiftLevelConfig::shopId, product);
}

}
