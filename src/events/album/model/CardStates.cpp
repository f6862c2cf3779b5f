#include "events/album/model/CardStates.h"

#include <algorithm>

#include "events/album/model/CardAlbum.h"
#include "events/kit/model/SheetRows.h"
#include "game/economy/TaskProgress.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

using namespace CardAlbum;

namespace {

std::shared_ptr<StorageCardCollectionCardItem> SavedCard(int id) {
    return Album().collectedCards.Get(id);
}

SpritePtr AlbumSprite(int themeId, const std::string& name) {
    return Assets::FindSprite(Format("Card{0}Atlas", themeId), name);
}

// Notes a completed book or theme. Returns false, with an error, if it is complete already.
template <class Records>
bool NoteCompleted(Records& records, int id) {
    if (records.ContainsKey(id)) {
        Log::Error("重复完成卡册");
        return false;
    }
    auto record = records.GetOrAdd(id);
    record->id = id;
    record->completedTime = APIManager::Instance().GetServerTime();
    return true;
}

}

// --- A card

int CardCollectionCardItemState::CollectCount() const {
    auto saved = SavedCard(row->Id);
    return saved ? saved->count - saved->consumeCount : 0;
}

bool CardCollectionCardItemState::IsUnViewed() const {
    auto saved = SavedCard(row->Id);
    return saved && saved->count > 0 && !saved->isViewed;
}

SpritePtr CardCollectionCardItemState::GetCardSprite() const {
    return AlbumSprite(row->ThemeId, row->Sprite);
}

bool CardCollectionCardItemState::CollectOneCard(GetCardSource source, const std::string& biSource) const {
    auto saved = Album().collectedCards.GetOrAdd(row->Id);
    const bool isFirst = saved->count == 0;
    saved->id = row->Id;
    saved->count += 1;
    saved->getTime.Add(APIManager::Instance().GetServerTime());

    EventEnum::CARD_COUNT_CHANGE.Post(row->Id);
    if (isFirst) EventEnum::COLLECT_NEW_CARD_ITEM.Post(row->Id, source);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_GALLERY_COLLECT_CARDS, std::to_string(row->Id),
                                            std::to_string(CollectCount()), biSource);
    taskProgress.Post(TaskType::CollectCard, row->Level, 1);
    return isFirst;
}

bool CardCollectionCardItemState::ConsumeCard(int count) const {
    if (count < 1 || count > SpareCount()) {
        Log::Error("消耗卡牌错误,卡牌数量不足 存量={0} 消耗量={1}", SpareCount(), count);
        return false;
    }
    SavedCard(row->Id)->consumeCount += count;
    EventEnum::CARD_COUNT_CHANGE.Post(row->Id);
    return true;
}

void CardCollectionCardItemState::OnViewCard() const {
    if (!IsUnViewed()) return;
    SavedCard(row->Id)->isViewed = true;
    EventEnum::VIEW_NEW_CARD.Raise(row->Id);
}

// --- A book

std::vector<CardCollectionCardItemState> CardCollectionCardBookState::Cards() const {
    std::vector<CardCollectionCardItemState> cards;
    for (const auto* card : RowsNamed(Sheets().CardItem, row->Cards)) cards.emplace_back(*card);
    return cards;
}

bool CardCollectionCardBookState::Holds(int cardId) const {
    return std::ranges::count(row->Cards, cardId) > 0;
}

int CardCollectionCardBookState::CollectCardItemCount() const {
    return static_cast<int>(std::ranges::count_if(row->Cards, [](int id) {
        auto saved = SavedCard(id);
        return saved && saved->count > 0;
    }));
}

bool CardCollectionCardBookState::IsCompleted() const {
    return Album().completedCardBooks.ContainsKey(row->Id);
}

void CardCollectionCardBookState::CompleteCardBook() const {
    if (NoteCompleted(Album().completedCardBooks, row->Id)) EventEnum::CARD_BOOK_COMPLETE.Post(row->Id);
}

int CardCollectionCardBookState::GetCardBookUnViewedCardCount() const {
    return static_cast<int>(std::ranges::count_if(Cards(), &CardCollectionCardItemState::IsUnViewed));
}

void CardCollectionCardBookState::SetCardBookUnViewedCardStatus() const {
    for (const CardCollectionCardItemState& card : Cards()) card.OnViewCard();
}

SpritePtr CardCollectionCardBookState::GetIconSprite() const {
    return AlbumSprite(row->ThemeId, row->IconSprite);
}

// --- A theme

std::vector<CardCollectionCardBookState> CardCollectionCardThemeState::Books() const {
    std::vector<CardCollectionCardBookState> books;
    for (const auto* book : RowsNamed(Sheets().CardBook, row->CardBooks)) books.emplace_back(*book);
    return books;
}

std::vector<CardCollectionCardItemState> CardCollectionCardThemeState::Cards() const {
    std::vector<CardCollectionCardItemState> all;
    for (const CardCollectionCardBookState& book : Books())
        for (const CardCollectionCardItemState& card : book.Cards()) all.push_back(card);
    return all;
}

int CardCollectionCardThemeState::CollectCardBookCount() const {
    return static_cast<int>(std::ranges::count_if(Books(), &CardCollectionCardBookState::IsCompleted));
}

bool CardCollectionCardThemeState::IsCompleted() const {
    return Album().completedCardThemes.ContainsKey(row->Id);
}

void CardCollectionCardThemeState::CompleteCardTheme() const {
    if (NoteCompleted(Album().completedCardThemes, row->Id)) EventEnum::CARD_THEME_COMPLETE.Post(row->Id);
}

int CardCollectionCardThemeState::GetStarCount() const {
    int stars = 0;
    for (const CardCollectionCardItemState& card : Cards()) stars += card.Row().StarValue * card.SpareCount();
    return stars;
}

int CardCollectionCardThemeState::GetUnViewedCardCount() const {
    return static_cast<int>(std::ranges::count_if(Cards(), &CardCollectionCardItemState::IsUnViewed));
}

SpritePtr CardCollectionCardThemeState::GetIconSprite() const {
    return Assets::FindSprite("CardMainAtlas", row->IconSprite);
}

}
