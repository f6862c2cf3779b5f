#include "events/offers/progress/GiftBagProgressConfigManager.h"

namespace Config {

void GiftBagProgressConfigManager::Check(Game::SheetCheck& check) {
    using Pack = GiftBagProgressGlobalConfig;
    using Task = GiftBagProgressTaskConfig;
    check.Goods(GiftBagProgressGlobalConfigList, &Pack::RewardId, &Pack::RewardNum);
    check.ShopRows(GiftBagProgressGlobalConfigList, &Pack::ShopId, Game::eProductType::GiftBagProgress);
    check.AboveZero(GiftBagProgressTaskConfigList, &Task::CollectCount);
    check.Goods(GiftBagProgressTaskConfigList, &Task::RewardId, &Task::RewardNum);
}

}
