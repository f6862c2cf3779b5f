#pragma once
// Spare cards are worth stars. A price in stars is paid with spare cards; these rules choose which.
#include <vector>

#include "events/album/model/CardStates.h"

namespace Game {

enum class StarOrder { CheapestFirst, DearestFirst };

struct StarPlan {
    struct Entry {
        CardCollectionCardItemState card;
        int copies;
    };
    std::vector<Entry> entries;
    int rest = 0;  // what is still to pay; below zero if the last copies were worth too much

    bool IsCovered() const { return rest <= 0; }
    int CopyCount() const;
    int StarCount() const;
    int CopiesOf(const CardCollectionCardItemState& card) const;

    // Plans spare copies of these cards, first those that the rest still has room for, then the ones that overpay it.
    void Add(const std::vector<CardCollectionCardItemState>& cards, StarOrder order);
    // Whether the player still has all the copies.
    bool IsPossible() const;

private:
    void Take(const CardCollectionCardItemState& card, int& wanted);
};

}
