#pragma once
#include <array>
#include <set>
#include <vector>

#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/CardBookPage.h"
#include "events/album/windows/WildCards.h"
#include "platform/input/Pointer.h"
#include "platform/time/Tween.h"
#include "platform/widgets/ScrollView.h"
#include "ui/windows/Window.h"

namespace Game {

struct CardBookArgs {
    int themeId = 1;
    int bookId = 0;
};

// The books of an album, one page each. Only the page in view and its neighbours exist; they are filled anew when the
// player turns on.
class UICardBookController : public Window<CardBookArgs> {
public:
    static void Open(int themeId, int bookId);

    bool OnBack() override { return CardCloseUp::CloseIn(GetNode()) || Window::OnBack(); }
    void OnCloseWindow(bool destroy) override;

private:
    friend class CardBookTurning;
    static constexpr int PageWidth = 700;

    void PrivateAwake() override;
    void OnOpen() override;

    void UpdateContentPosition(int targetIndex, float seconds);
    int GetPageNum() const;  // the nearest one
    void OnDragEnded(float lastMovement);
    void UpdateViewState();

    Routine PreparePages();
    CardBookPage& PageOf(int index) const;
    void PlacePage(int index);
    void FillPage(int index);
    void RefreshPages();
    void OnNewCard(int cardId, GetCardSource source);
    void OnCardTapped(const CardCollectionCardItemState& card, Node& place);
    void OfferWildCard(const CardCollectionCardItemState& card);
    void TeachPrize();

    std::vector<CardCollectionCardBookState> books;
    std::array<Ref<CardBookPage>, 3> pages;
    Ref<ScrollView> scroll;
    Tween turning;
    int currentBook = 0;
    std::set<int> openedPages;
    RoutineHandle preparing;
};

// Tells the book window of drags on its scroll view.
class CardBookTurning : public Component, public DragReceiver {
public:
    Ref<UICardBookController> window;

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent& event) override;
};

}
