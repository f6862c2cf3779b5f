#include "events/album/model/CardCollectionModel.h"

#include <algorithm>
#include <numeric>

#include "config/RewardLimit.h"
#include "events/album/model/CardAlbum.h"
#include "events/album/model/CardCollectionActivityModel.h"
#include "events/kit/model/SheetRows.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/core/Random.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/Names.h"
#include "protocol/fernhold_bi.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

using namespace CardAlbum;
using Config::CardPackageWeightType;

namespace {

constexpr int WildCardOffset = UserData::WildCard3 - 103;

struct PackageKind {
    int level;
    CardPackageWeightType type;
};

std::optional<PackageKind> KindOf(int resourceId) {
    constexpr struct {
        int first;
        CardPackageWeightType type;
    } rows[] = {{UserData::CardPackageFreeLevel1, CardPackageWeightType::Free},
                {UserData::CardPackagePayLevel1, CardPackageWeightType::Pay},
                {UserData::CardPackageBang1, CardPackageWeightType::Bang}};
    constexpr int levels = 5;
    for (const auto& [first, type] : rows)
        if (resourceId >= first && resourceId < first + levels) return PackageKind{resourceId - first + 1, type};
    return {};
}

// The first of its packs that fits, or null.
const CardCollectionModel::Package* FindPack(const CardCollectionModel::Theme& theme, const PackageKind& kind) {
    for (const auto* package : RowsNamed(Sheets().CardPackage, theme.Row().CardPackages))
        if (package->Level == kind.level && package->WeightType == kind.type) return package;
    return nullptr;
}

std::string NameOf(const ItemChangeReasonArgs& reason) {
    return Protocol::NameOf(static_cast<Protocol::BiEventFernhold::ItemChangeReason>(reason.reason));
}

StorageDictionary<int, int>& Bag() {
    return SavedHome().bag;
}

// The tutorial's pack belongs to whatever album is in use.
int ThemeOf(const CardCollectionModel::Package& package) {
    if (package.Id != CardCollectionModel::Package::Tutorial) return package.ThemeId;
    auto inUse = CardCollectionModel::ThemeInUse();
    return inUse ? int{inUse->Row().Id} : 1;
}

void Report(Protocol::GameEventType type, int id, int count, const std::string& source) {
    GameBIManager::Instance().SendGameEvent(type, std::to_string(id), std::to_string(count), source);
}

}

std::optional<CardCollectionModel::Theme> CardCollectionModel::GetCardThemeState(int id) {
    const auto* row = Sheets().CardTheme.Find(id);
    return row ? std::optional<Theme>(*row) : std::nullopt;
}

std::optional<CardCollectionModel::Card> CardCollectionModel::GetCardItemState(int id) {
    const auto* row = Sheets().CardItem.Find(id);
    return row ? std::optional<Card>(*row) : std::nullopt;
}

std::optional<CardCollectionModel::Theme> CardCollectionModel::ThemeInUse() {
    return CardCollectionActivityModel::Instance().GetThemeOnOpened();
}

int CardCollectionModel::GetUnViewedCardCount() {
    if (auto theme = ThemeInUse()) return theme->GetUnViewedCardCount();
    int count = 0;
    for (const auto& theme : Sheets().CardTheme) count += Theme(theme).GetUnViewedCardCount();
    return count;
}

// --- As resources

const CardCollectionModel::Package* CardCollectionModel::GetCardPackageConfig(const std::optional<Theme>& theme,
                                                                              int resourceId) {
    const std::optional<PackageKind> kind = KindOf(resourceId);
    return theme && kind ? FindPack(*theme, *kind) : nullptr;
}

ResList CardCollectionModel::ExchangeCardPackageResource(int resourceId, int count) {
    const auto* row = Sheets().CardPackageResourceExchange.Find(resourceId);
    if (!row) return {};
    ResList rewards = ResData::FromLists(row->RewardId, row->RewardNum);
    for (ResData& reward : rewards) reward.count = ToWhole(double(reward.count) * count);
    return rewards;
}

ResList CardCollectionModel::ExchangeRefused(const ResData& reward) {
    const auto theme = CardCollectionActivityModel::Instance().GetThemeForPacks();
    const bool isRefused = KindOf(reward.id) && !GetCardPackageConfig(theme, reward.id);
    return isRefused ? ExchangeCardPackageResource(reward.id, reward.count) : ResList{};
}

void CardCollectionModel::Receive(int resourceId, int count, const ItemChangeReasonArgs& reason) {
    if (count < 1) return;
    if (!KindOf(resourceId)) return AddWildCard(resourceId - WildCardOffset, count, NameOf(reason));
    const auto theme = CardCollectionActivityModel::Instance().GetThemeForPacks();
    if (const Package* package = GetCardPackageConfig(theme, resourceId))
        return AddCardPackage(package->Id, count, NameOf(reason));
    const ResList instead = ExchangeCardPackageResource(resourceId, count);
    if (instead.empty()) Bag().Set(resourceId, ToWhole(double(Bag().Get(resourceId)) + count));
    UserData::Instance().AddRes(instead, reason);
}

int CardCollectionModel::CountOf(int resourceId) {
    const int inBag = Bag().Get(resourceId);
    const std::optional<PackageKind> kind = KindOf(resourceId);
    if (!kind) return inBag + GetWildCardCount(resourceId - WildCardOffset);
    return inBag + static_cast<int>(std::ranges::count_if(Album().unOpenPackageList, [&](const SavedPackage& saved) {
               const Package* package = Sheets().CardPackage.Find(saved->id);
               return package && package->Id != Package::Tutorial && package->Level == kind->level &&
                      package->WeightType == kind->type;
           }));
}

void CardCollectionModel::UnpackBag() {
    const std::optional<Theme> theme = ThemeInUse();
    if (!theme) return;
    for (const SavedPackage& saved : Album().unOpenPackageList) {
        const Package* package = Sheets().CardPackage.Find(saved->id);
        if (!package || ThemeOf(*package) == theme->Row().Id) continue;
        if (const Package* same = FindPack(*theme, {package->Level, package->WeightType})) saved->id = same->Id;
    }
    for (const auto& [id, count] : Bag().Copy()) {
        const bool isWildCard = id >= UserData::WildCard3 && id <= UserData::WildCard5;
        if (count < 1 || !(isWildCard || KindOf(id))) continue;
        if (!ExchangeRefused({id, count}).empty()) continue;  // it was paid for, so it waits for an album that has it
        Bag().Remove(id);
        Receive(id, count, Protocol::ITEM_CHANGE_REASON_GET_GALLERY);
    }
}

// --- Packs

void CardCollectionModel::AddCardPackage(int id, int count, const std::string& source) {
    for (int i = 0; i < std::min(count, Config::RewardLimit::MostPieces); ++i) {
        auto saved = std::make_shared<StorageCardCollectionCardPackage>();
        saved->id = id;
        saved->getTime = APIManager::Instance().GetServerTime();
        saved->source = source;
        Album().unOpenPackageList.Add(saved);
        EventEnum::GET_CARD_PACKAGE.Raise(id);
    }
    Report(Protocol::GAME_EVENT_GALLERY_COLLECT_CARDS_OBTAIN, id, static_cast<int>(Album().unOpenPackageList.Count()),
           source);
}

std::vector<CardCollectionModel::SavedPackage> CardCollectionModel::GetUnOpenCardPackages(
    const std::optional<Theme>& theme) {
    std::vector<SavedPackage> packages;
    for (const SavedPackage& saved : Album().unOpenPackageList) {
        const Package* row = Sheets().CardPackage.Find(saved->id);
        if (theme && row && ThemeOf(*row) == theme->Row().Id) packages.push_back(saved);
    }
    return packages;
}

std::optional<OpenedCardPackage> CardCollectionModel::OpenNewestPackage(int id) {
    auto& waiting = Album().unOpenPackageList;
    for (size_t i = waiting.Count(); i-- > 0;) {
        if (waiting[i]->id != id) continue;
        const SavedPackage saved = waiting[i];
        waiting.RemoveAt(i);
        return OpenCardPackage(*saved);
    }
    return {};
}

OpenedCardPackage CardCollectionModel::OpenCardPackage(const StorageCardCollectionCardPackage& saved) {
    const Package* package = Sheets().CardPackage.Find(saved.id);
    std::optional<Theme> theme = package ? GetCardThemeState(ThemeOf(*package)) : std::nullopt;
    if (!theme) return {};

    constexpr int fourth = 4, fifth = 5;
    const int sameUpTo = package->Level == fifth    ? int{theme->Row().Level5SameWeight}
                         : package->Level == fourth ? int{theme->Row().Level4SameWeight}
                                                    : 0;
    OpenedCardPackage opened{.row = package, .themeId = theme->Row().Id};
    for (const auto* slot : RowsNamed(Sheets().CardPackageItem, package->ItemList)) {
        const int level = GetRandomCardLevel(*slot);
        auto card = GetRandomCardWithLevel(level, *theme, package->WeightType, saved.getTime, level <= sameUpTo);
        if (!card) continue;
        // Never behind the last one: the first card drawn, which is the best of the pack, is shown last.
        const int place = Random::Shared().Int(0, static_cast<int>(opened.cards.size()));
        opened.cards.insert(opened.cards.begin() + place, *card);
    }
    const std::string source = Format("CardPackage_{0}_{1}", int{package->Id}, saved.source.Get());
    for (const Card& card : opened.cards)
        opened.isNew.push_back(card.CollectOneCard(GetCardSource::CardPackage, source));
    return opened;
}

int CardCollectionModel::GetRandomCardLevel(const Config::CardCollectionCardPackageItem& slot) {
    if (std::accumulate(slot.Weight.begin(), slot.Weight.end(), 0) < 1)
        Log::Error("未随出卡牌等级,weight={0}", int{slot.Id});
    return Utils::RandomByWeight(slot.Weight) + 1;
}

std::optional<CardCollectionModel::Card> CardCollectionModel::GetRandomCardWithLevel(int level, const Theme& theme,
                                                                                     CardPackageWeightType weightType,
                                                                                     uint64_t packageTime,
                                                                                     bool hasSameChances) {
    const StorageCardCollectionActivity& run = CardCollectionActivityModel::Instance().Storage();
    constexpr int64_t second = 1000, hour = 3600;
    const int64_t hours = (APIManager::Now() / second - run.startTime / second) / hour;
    const bool isLate = run.freeWeightTime1 > 0 && static_cast<uint64_t>(run.freeWeightTime1.Get()) < packageTime;
    const bool isFree = weightType == CardPackageWeightType::Free;
    const bool helps = hours >= theme.Row().GuaranteedTime;

    std::vector<Card> cards, due;
    std::vector<int> weights, dueWeights;
    for (const CardCollectionCardBookState& book : theme.Books()) {
        const bool isHelped = helps && std::ranges::count(theme.Row().CardBooksGuaranteed, int{book.Row().Id}) > 0;
        for (const Card& card : book.Cards()) {
            const Config::CardCollectionCardItem& row = card.Row();
            if (row.Level != level) continue;
            const int weight =
                isFree ? (isLate ? row.FreeWeight2 : row.FreeWeight1) : (isLate ? row.PayWeight2 : row.PayWeight1);
            cards.push_back(card);
            weights.push_back(weight);
            if (hours < (isFree ? row.FreeFirstAppearTime : row.PayFirstAppearTime)) continue;
            due.push_back(card);
            dueWeights.push_back(isHelped && card.CollectCount() == 0 ? weight * 2 : weight);
        }
    }
    if (cards.empty()) return {};
    if (due.empty()) {
        due = cards;
        dueWeights = weights;
    }
    const int index =
        hasSameChances ? Random::Shared().Int(0, static_cast<int>(due.size())) : Utils::RandomByWeight(dueWeights);
    return due[static_cast<size_t>(index)];
}

// --- Stars

int CardCollectionModel::GetTotalStarCount() {
    auto theme = ThemeInUse();
    return theme ? theme->GetStarCount() : 0;
}

bool CardCollectionModel::TryCostStar(int cost) {
    if (GetTotalStarCount() < cost) return false;
    const int loose = std::min<int>(cost, Album().starCount);
    StarPlan plan{.rest = cost - loose};
    for (const auto& theme : Sheets().CardTheme) plan.Add(Theme(theme).Cards(), StarOrder::DearestFirst);
    if (!plan.IsCovered()) return false;
    Album().starCount += -loose - plan.rest;  // what the last card was worth too much is left over for the next time
    for (const auto& [card, copies] : plan.entries) card.ConsumeCard(copies);
    return true;
}

StarPlan CardCollectionModel::GetCardListByValue(int cost) {
    StarPlan plan{.rest = cost};
    if (auto theme = ThemeInUse()) plan.Add(theme->Cards(), StarOrder::CheapestFirst);
    return plan;
}

bool CardCollectionModel::Swap(const Config::CardCollectionExchangePack& box, const StarPlan& plan) {
    if (!ThemeInUse() || plan.StarCount() < box.NeedStar || !plan.IsPossible()) return false;
    for (const auto& [card, copies] : plan.entries) card.ConsumeCard(copies);
    UserData::Instance().AddRes(box.Rewards(), Protocol::ITEM_CHANGE_REASON_CARDREDEEM_GET);
    EventEnum::REFRESH_CARD_STAR.Raise();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CARDREDEEM_SUCESS, std::to_string(box.Id));
    return true;
}

// --- Wild cards

void CardCollectionModel::AddWildCard(int id, int count, const std::string& source) {
    Album().wildCards.Set(id, ToWhole(double(GetWildCardCount(id)) + count));
    EventEnum::WILD_CARD_COUNT_CHANGE.Post(id, count);
    Report(Protocol::GAME_EVENT_GALLERY_COLLECT_WILD_CARDS_OBTAIN, id, GetWildCardCount(id), source);
}

int CardCollectionModel::GetWildCardCount(int id) {
    return Album().wildCards.Get(id);
}

const Config::CardCollectionWildCard* CardCollectionModel::GetChangeableWildCard(const Card& card) {
    const Config::CardCollectionWildCard* first = nullptr;
    for (const auto& row : Sheets().CardWildCard)
        if (GetWildCardCount(row.Id) > 0 && std::ranges::count(row.LevelRange, int{card.Row().Level}) > 0 &&
            (!first || row.Id < first->Id))
            first = &row;
    return first;
}

bool CardCollectionModel::UseWildCard(const Card& card) {
    const auto* wildCard = card.CollectCount() == 0 ? GetChangeableWildCard(card) : nullptr;
    if (!wildCard) return false;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_GALLERY_COLLECT_CARDS_EXCHANGE,
                                            std::to_string(wildCard->Id), std::to_string(card.Row().Id));
    Album().wildCards.Set(wildCard->Id, GetWildCardCount(wildCard->Id) - 1);
    EventEnum::WILD_CARD_COUNT_CHANGE.Post(wildCard->Id, -1);
    card.CollectOneCard(GetCardSource::WildCard, Format("WildExchange{0}", int{wildCard->Id}));
    return true;
}

// --- Prizes

std::optional<CompletedCards> CardCollectionModel::CompleteNext(const Theme& theme) {
    if (theme.CanCollect()) {
        theme.CompleteCardTheme();
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_GALLERY_COLLECT_BOOK,
                                                std::to_string(theme.Row().Id));
        return CompletedCards{.theme = theme, .rewards = theme.CompletedReward()};
    }
    for (const CardCollectionCardBookState& book : theme.Books()) {
        if (!book.CanCollect()) continue;
        book.CompleteCardBook();
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_GALLERY_COLLECT_SET,
                                                std::to_string(book.Row().Id));
        return CompletedCards{.book = book, .theme = theme, .rewards = book.CompletedReward()};
    }
    return {};
}

std::optional<CompletedCards> CardCollectionModel::CollectNextReward() {
    for (const auto& row : Sheets().CardTheme) {
        std::optional<CompletedCards> completed = CompleteNext(Theme(row));
        if (!completed) continue;
        completed->rewards =
            WhatArrives(completed->rewards);  // packs turn into something else after the end of the run
        UserData::Instance().AddRes(completed->rewards, Protocol::ITEM_CHANGE_REASON_GET_GALLERY);
        return completed;
    }
    return {};
}

}
