#pragma once
// A card, a book and a theme of the album: its row in the tables, and what the save says of it. They hold nothing but
// the row, so they are copied freely and are always up to date.
//
//   CardCollectionCardBookState book(*Sheets().CardBook.Find(101));
//   if (book.CanCollect()) ...                          the book is full, but has not been paid yet
#include <string>
#include <vector>

#include "events/album/CardEvents.h"
#include "events/album/model/CardCollectionConfigManager.h"
#include "platform/draw/Texture.h"

namespace Game {

class CardCollectionCardItemState {
public:
    explicit CardCollectionCardItemState(const Config::CardCollectionCardItem& row) : row(&row) {}
    const Config::CardCollectionCardItem& Row() const { return *row; }

    int CollectCount() const;  // copies that the player holds; at least one from the first on
    int SpareCount() const { return std::max(CollectCount() - 1, 0); }
    bool IsUnViewed() const;  // the player has it, but has not looked at it yet
    SpritePtr GetCardSprite() const;

    // Adds a copy and returns whether it is the first one. `biSource` tells analytics where it comes from.
    bool CollectOneCard(GetCardSource source, const std::string& biSource) const;
    // Uses up spare copies. It takes all of them or none: the last copy always stays.
    bool ConsumeCard(int count) const;
    void OnViewCard() const;

    bool operator==(const CardCollectionCardItemState&) const = default;

private:
    const Config::CardCollectionCardItem* row;
};

class CardCollectionCardBookState {
public:
    explicit CardCollectionCardBookState(const Config::CardCollectionCardBook& row) : row(&row) {}
    const Config::CardCollectionCardBook& Row() const { return *row; }

    std::vector<CardCollectionCardItemState> Cards() const;
    bool Holds(int cardId) const;
    int CollectCardItemCount() const;  // different cards
    int MaxCardItemCount() const { return static_cast<int>(row->Cards.size()); }
    bool IsCompleted() const;  // and paid
    bool CanCollect() const { return !IsCompleted() && CollectCardItemCount() == MaxCardItemCount(); }
    ResList CompletedReward() const { return ResData::FromLists(row->RewardId, row->RewardNum); }
    void CompleteCardBook() const;

    int GetCardBookUnViewedCardCount() const;
    void SetCardBookUnViewedCardStatus() const;  // the player has seen them all
    SpritePtr GetIconSprite() const;

private:
    const Config::CardCollectionCardBook* row;
};

class CardCollectionCardThemeState {
public:
    explicit CardCollectionCardThemeState(const Config::CardCollectionTheme& row) : row(&row) {}
    const Config::CardCollectionTheme& Row() const { return *row; }

    std::vector<CardCollectionCardBookState> Books() const;
    std::vector<CardCollectionCardItemState> Cards() const;  // of all books
    int CollectCardBookCount() const;
    int MaxCardBookCount() const { return static_cast<int>(row->CardBooks.size()); }
    bool IsCompleted() const;
    bool CanCollect() const { return !IsCompleted() && CollectCardBookCount() == MaxCardBookCount(); }
    ResList CompletedReward() const { return ResData::FromLists(row->RewardId, row->RewardNum); }
    void CompleteCardTheme() const;

    int GetStarCount() const;  // what the spare copies are worth
    int GetUnViewedCardCount() const;
    SpritePtr GetIconSprite() const;

    bool operator==(const CardCollectionCardThemeState&) const = default;

private:
    const Config::CardCollectionTheme* row;
};

}
