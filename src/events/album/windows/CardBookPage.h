#pragma once
#include <optional>
#include <vector>

#include "events/album/model/CardStates.h"
#include "platform/scene/Component.h"

namespace Game {

// One book on its page: its photograph, its prize, and a place for each card.
class CardBookPage : public Component {
public:
    Callback<const CardCollectionCardItemState&, Node& /*place*/> cardTapped;

    // Fills a few places at a time. Returns whether the page is complete.
    bool Fill(const CardCollectionCardBookState& book, size_t mostCards);
    const std::optional<CardCollectionCardBookState>& Book() const { return shown; }
    void Refresh();
    void PlayNewCardEffect(int cardId);
    Node& Header() const { return Child("TopGroup"); }

private:
    void ShowHeader();
    void ShowPlace(size_t index);

    std::optional<CardCollectionCardBookState> shown;
    std::vector<CardCollectionCardItemState> cards;
    std::vector<Node*> places;
    size_t filled = 0;
};

namespace CardFace {
// A card that the player has, with the number of spare copies and the sign of a new one.
void ShowOwned(Node& face, const CardCollectionCardItemState& card, int copies, bool isNew);
}

}
