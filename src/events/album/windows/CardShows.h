#pragma once
// Tells the player, one window after the other, what opened packs and full books have brought. All of it is theirs by
// then, so a window that is cut short loses nothing.
#include <deque>
#include <vector>

#include "events/album/model/CardCollectionModel.h"
#include "framework/Presence.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

class CardShows : public Singleton<CardShows> {
public:
    CardShows();

    // Opens the newest pack with that id, and pays the books that it fills. Returns false if there is none.
    bool TryOpenSingleCardPackage(int packageId);
    // Pays and shows all books that are full. `done` runs when everything has been shown, at once if nothing is left.
    void DoAllUndoAction(Callback<> done = {});

private:
    struct Prize {
        CompletedCards cards;
        CurrencyGroupManager::Expected expected;
    };
    void PayFullBooks();
    void ShowNext();
    UIWindow* OpenNext();

    // These have not been shown yet.
    OfPlayer<std::deque<OpenedCardPackage>> opened;
    std::deque<Prize> prizes;
    OfPlayer<std::vector<Callback<>>> waiting;
    Ref<UIWindow> shown;
};

}
