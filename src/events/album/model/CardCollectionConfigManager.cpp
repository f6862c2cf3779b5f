#include "events/album/model/CardCollectionConfigManager.h"

namespace Config {

void CardCollectionConfigManager::Check(Game::SheetCheck& check) {
    using Theme = CardCollectionTheme;
    using Book = CardCollectionCardBook;
    using Exchange = CardCollectionCardPackageExchange;
    using Box = CardCollectionExchangePack;
    check.Names(CardTheme, &Theme::CardBooks, CardBook);
    check.Names(CardTheme, &Theme::CardPackages, CardPackage);
    check.Pairs(CardTheme, &Theme::RewardId, &Theme::RewardNum);
    check.Names(CardBook, &Book::ThemeId, CardTheme);
    check.Names(CardBook, &Book::Cards, CardItem);
    check.Pairs(CardBook, &Book::RewardId, &Book::RewardNum);
    check.Once(CardBook, &Book::Cards);
    check.Names(CardPackage, &CardCollectionCardPackage::ItemList, CardPackageItem);
    check.Pairs(CardPackageResourceExchange, &Exchange::RewardId, &Exchange::RewardNum);
    check.Pairs(CardCollectionExchangePackList, &Box::RewardId, &Box::RewardNum);
}

void CardCollectActivityConfigManager::Check(Game::SheetCheck& check) {
    check.HasRows(CardCollectionThemeConfigList);
    check.Names(CardCollectionThemeConfigList, &CardCollectionThemeConfig::ThemeId,
                CardCollectionConfigManager::Instance().CardTheme);
}

}
