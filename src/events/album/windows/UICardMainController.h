#pragma once
#include <vector>

#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/WildCards.h"
#include "events/kit/views/EventWindow.h"

namespace Game {

struct CardAlbumArgs {
    int themeId = 1;
};

// The album: a tile for each book, the prize for all of them, wild cards, and the way to the swap shop.
class UICardMainController : public EventWindow<CardAlbumArgs> {
public:
    static void Open(int themeId);

private:
    void PrivateAwake() override;
    void OnOpen() override;
    int64_t TimeLeft() const override;
    void OnTimeUp() override;
    bool OnBack() override { return CardCloseUp::CloseIn(GetNode()) || EventWindow::OnBack(); }

    void ShowBooks();
    void ShowBookState(Node& tile, const CardCollectionCardBookState& book) const;
    void ShowProgress();
    void TeachBooks();
    void OpenBook(int bookId);

    std::vector<Node*> tiles;  // of the books, in their order
    std::vector<Node*> prizes;
};

}
