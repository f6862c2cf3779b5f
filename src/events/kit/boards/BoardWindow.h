#pragma once
// An event's window with a merge board of its own. The player puts waiting items on it, merges them and uses them.
//
//   class UIPopupHenHouseMainController : public BoardWindow {
//       BoardPlace BoardInUse() const override { return {HenHouseModel::BoardId}; }
//       Basket Waiting() const override { return {&Hens().Storage().waiting}; }
//       void OnOpen() override {
//           BoardWindow::OnOpen();
//           ShowNests();
//       }
//   };
//
// While the window is open its board is the current one, and the tutorial teaches only the steps of its own set; both
// end with the window. The view has a board ("Root/Board", see MergeBoard.h), the basket "Root/NewItem" with the next
// item and a <RedCount/>, and optionally the button "Root/Button", which takes the empty basket's place and leads to
// the orders.
#include <cstdint>
#include <string>

#include "events/kit/boards/EventBoards.h"
#include "events/kit/views/EventHost.h"
#include "events/kit/views/EventWindow.h"
#include "game/merge/board/MergeBoard.h"

namespace Game {

struct BoardPlace {
    MergeBoardEnum id;
    std::string node = "Root/Board";
};

class BoardWindow : public EventWindow<> {
public:
    void PrivateAwake() override;
    void ClickUIMask() override {}  // a drag may end beside the window
    void OnCloseWindow(bool destroy) override;
    using EventWindow::IsBusy;

protected:
    // --- What an event answers

    virtual BoardPlace BoardInUse() const = 0;
    virtual Basket Waiting() const = 0;
    virtual int FirstCell() const { return 1; }  // the next item goes to the free cell nearest to this one
    virtual bool IsOwnItem(int /*itemId*/) const { return false; }  // flies to the basket when it is won
    // An item was made on the board, whatever by. Its rules have run, so the record is up to date.
    virtual void OnNewItem(const CellChange&) {}
    virtual void OnPlay() {}  // the button that leads to the orders was pressed, and the window closes
    // Starts the lesson that fits what lies on the board. It runs after the opening, each landing and each step.
    virtual void CheckLessons();

    // --- What an event calls

    void OnOpen() override;
    // Shows the board in use and makes it the current one. Call it again when the event moves to another board.
    void ShowBoard();
    MergeBoard* Board() const { return board.Get(); }
    void RefreshBasket();  // by itself it looks four times a second, but not while busy
    // Shows how an item that lies in the basket already gets there. The basket counts it when it lands.
    void FlyToBasket(int itemId, Vec3 from, Callback<> landed = {}, float delay = 0);

private:
    class View;  // a board that learns from its window which one it is

    void OnBusy(bool isBusy) final;  // the board takes no touches while the window must stay open
    void PlaceNextItem();
    void GoToOrders();
    HostLine NewsOfBoard() const;  // nothing but a hello while there is a pair

    Ref<MergeBoard> board;
    int shownCount = -1, shownItem = -1;  // in the basket
    int flying = 0;                       // to it
    int64_t lastPlaced = 0;               // server milliseconds
    HostLine boardNews = HostLine::Hello;
};

}
