#pragma once
// Fills the views of assets/views/album.xml that several windows of the album share.
#include <string_view>
#include <vector>

#include "events/album/model/CardStates.h"

namespace Platform {
class Node;
}

namespace Game {

class UIWindow;

// Every window of an album has a view for each theme.
enum class CardWindow : int {
    UICardMain,
    UICardBook,
    UICardRewardTheme,
    UICardRewardBook,
    UIOpenCard,
    UIPopupCardStart,
    UIPopupCardReopenStart,
    UICardHelp,
};

namespace CardUIName {
std::string PathOf(int themeId, CardWindow window);
}

namespace CardFace {

// Shows the child with that number and hides its siblings, which are numbered from 1.
void ShowOnly(Node& parent, int number);
// The picture, the name and the ground of a card. The stars are left to the caller.
void ShowCard(Node& face, const CardCollectionCardItemState& card);
// The name of a card, if the view has a place for it, and the child of "Star" with as many stars as its level.
void ShowNameAndStars(Node& face, const CardCollectionCardItemState& card);
// The photograph of a book, which is blue, purple or golden.
void ShowBook(Node& group, const CardCollectionCardBookState& book);

// Shows so many copies of a template, which stay beside it, and hides the others. The template itself stays hidden.
std::vector<Node*> ShowCopies(Node& original, size_t count);
// The same for a reward cell, filled.
std::vector<Node*> ShowRewards(Node& original, const ResList& rewards);

// Closes a window that was opened while an album was in use as soon as none is.
void CloseWithAlbum(UIWindow& window);

}

}
