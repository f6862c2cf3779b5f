#pragma once
#include <deque>

#include "events/kit/boards/BoardWindow.h"
#include "events/melon/SummerWatermelonModel.h"
#include "platform/time/Routine.h"

namespace Game {

// The garden of a melon event: the chain of levels that have been grown, the small or the large board, the basket and
// the compost. It tells the model's news one after another, and everything it tells is saved already.
class UIPopupSummerWatermelonMainController : public BoardWindow {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnFirstFrame() override;
    void OnReloadWindow() override { ShowAlbumButton(); }  // the album has closed

    BoardPlace BoardInUse() const override;
    Basket Waiting() const override { return Model().Waiting(); }
    int FirstCell() const override { return 22; }
    bool IsOwnItem(int itemId) const override { return Model().IsOwnItem(itemId); }
    void OnNewItem(const CellChange&) override { CheckCompost(); }
    void CheckLessons() override;

    SummerWatermelonModel& Model() const { return Owner<SummerWatermelonModel>(); }

    // --- The chain of levels

    int LevelCount() const;
    void ShowChain();  // as the record has it
    void PlaceChain(bool isOpened, float seconds);
    Routine GrowChain(int level);

    // --- The news

    void Tell(const MelonNews& found);
    Routine TellNews();
    Routine OpenLargeBoard();

    // --- Buttons

    void ShowAlbumButton();
    void ShowGiftButton();
    // A full board on which nothing merges offers to throw something away: the selected item, or else the last one that
    // may go.
    void CheckCompost();
    void ThrowAway();

    std::deque<MelonNews> untold;
    RoutineHandle telling;
    bool isPrizeSeen = false;
    int chosenCell = -1;  // for the compost
};

}
