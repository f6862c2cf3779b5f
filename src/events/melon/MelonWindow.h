#pragma once
#include "events/kit/boards/BoardWindow.h"
#include "events/melon/MelonEvent.h"

namespace Game {

// What the main windows of all melon events share: the album, the packs, the compost and the basket. That of the first
// edition has only the basket.
class MelonWindow : public BoardWindow {
protected:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnFirstFrame() override;
    void OnReloadWindow() override;

    Basket Waiting() const override { return Event().Waiting(); }
    int FirstCell() const override { return 22; }
    bool IsOwnItem(int itemId) const override { return Event().IsOwnItem(itemId); }
    void OnNewItem(const CellChange&) override;
    void CheckLessons() override;

    virtual int AlbumCount(const MelonEvent::Finds& finds) const { return finds.made; }
    // A full board on which nothing merges offers to throw something away: the selected item if it may go, and else the
    // first of these cells with one that may.
    virtual std::vector<int> CompostOrder() const { return {}; }

    MelonEvent& Event() const { return Owner<MelonEvent>(); }
    void ShowAlbumButton();
    void ShowGiftButton();
    void CheckCompost(bool hasJustChosen = false);

private:
    int CellForCompost() const;  // -1 while nothing needs to go
    void ThrowAway();

    bool hasAlbum = false;  // with the packs and the compost beside it
};

}
