#include "events/album/model/CardCollectionConfigManager.h"

#include <algorithm>
#include <set>

namespace Config {

namespace {

template <class Row>
bool HasAll(const Table<Row>& table, const Ints& ids) {
    return std::ranges::all_of(ids, [&table](int id) { return table.Find(id) != nullptr; });
}

template <class Row>
bool PaysInPairs(const Row& row) {
    return row.RewardId.size() == row.RewardNum.size();
}

}

bool CardCollectionConfigManager::IsSound() const {
    std::set<int> placed;
    auto isTheme = [this](const CardCollectionTheme& theme) {
        return HasAll(CardBook, theme.CardBooks) && HasAll(CardPackage, theme.CardPackages) && PaysInPairs(theme);
    };
    auto isBook = [this, &placed](const CardCollectionCardBook& book) {
        return CardTheme.Find(book.ThemeId) && HasAll(CardItem, book.Cards) && PaysInPairs(book) &&
               std::ranges::all_of(book.Cards, [&placed](int card) { return placed.insert(card).second; });
    };
    auto isPackage = [this](const CardCollectionCardPackage& package) {
        return HasAll(CardPackageItem, package.ItemList);
    };
    return std::ranges::all_of(CardTheme, isTheme) && std::ranges::all_of(CardBook, isBook) &&
           std::ranges::all_of(CardPackage, isPackage) &&
           std::ranges::all_of(CardPackageResourceExchange, PaysInPairs<CardCollectionCardPackageExchange>) &&
           std::ranges::all_of(CardCollectionExchangePackList, PaysInPairs<CardCollectionExchangePack>);
}

bool CardCollectActivityConfigManager::DropBadRows() {
    return CardCollectionThemeConfigList.Keep([](const CardCollectionThemeConfig& row) {
        return CardCollectionConfigManager::Instance().CardTheme.Find(row.ThemeId) != nullptr;
    });
}

}
