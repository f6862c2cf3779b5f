#include "events/offers/link/GiftBagLinkModels.h"

#include "events/offers/OfferEvents.h"
#include "sdk/storage/records/Home.h"

namespace Game {

GiftBagLinkModel::GiftBagLinkModel()
    : GiftBagLinkChain({.event = {.key = "parcel_path",
                                  .type = "OPS_EVENT_TYPE_GIFT_BAG_LINK",
                                  .unlock = FuncUnlockType::GiftBagLink,
                                  .loadSheets = LoadSheets<Config::GiftBagLinkConfigManager>},
                        .product = eProductType::GiftBagLink,
                        .record = &StorageHome::giftBagLink,
                        .groupColumn = &Config::TablePayLevelConfig::GiftBagLinkGroupId,
                        .sheets = Config::GiftBagLinkConfigManager::Instance().Sheets(),
                        .window = UINameConst::UIGiftBagLink,
                        .coolTimeKey = "GiftBagLink",
                        .getReward = EventEnum::GIFTBAGLINK_GET_REWARD,
                        .purchaseRefresh = EventEnum::GIFTBAGLINK_PURCHASE_REFRESH,
                        .openRefresh = EventEnum::GIFTBAGLINK_OPEN_REFRESH}) {}

GiftBagLinkTwoModel::GiftBagLinkTwoModel()
    : GiftBagLinkChain({.event = {.key = "bottle_post",
                                  .type = "OPS_EVENT_TYPE_GIFT_BAG_LINK_TWO",
                                  .unlock = FuncUnlockType::GiftBagLink,
                                  .loadSheets = LoadSheets<Config::GiftBagLinkTwoConfigManager>},
                        .product = eProductType::GiftBagLinkTwo,
                        .record = &StorageHome::giftBagLinkTwo,
                        .groupColumn = &Config::TablePayLevelConfig::GiftBagLinkTwoGroupId,
                        .sheets = Config::GiftBagLinkTwoConfigManager::Instance().Sheets(),
                        .window = UINameConst::UIGiftBagLinkTwo,
                        .coolTimeKey = "GiftBagLinkTwo",
                        .getReward = EventEnum::GIFTBAGLINKTWO_GET_REWARD,
                        .purchaseRefresh = EventEnum::GIFTBAGLINKTWO_PURCHASE_REFRESH,
                        .openRefresh = EventEnum::GIFTBAGLINKTWO_OPEN_REFRESH}) {}

}
