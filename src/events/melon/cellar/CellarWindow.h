#pragma once
#include <optional>

#include "events/melon/MelonWindow.h"
#include "events/melon/cellar/MelonCellarModel.h"
#include "platform/time/Routine.h"

namespace Game {

// The cellar: eight rows of the tall board, the bar that marbles fill, the hoes and the depth. It tells what has
// happened in one ordered story: marbles fly and fill the bar, a prize comes, the cellar opens. All that is saved
// already, so the player may go on digging or leave.
class UIPopupSummerWatermelonCellarController : public MelonWindow {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnFirstFrame() override;
    void OnCloseClicked() override { AnimCloseWindow(); }  // also while the cellar opens
    bool OnBack() override { return UIWindow::OnBack(); }
    void OnCloseWindow(bool destroy) override;
    BoardPlace BoardInUse() const override { return {Model().BoardInUse(), BoardNode}; }
    int AlbumCount(const MelonEvent::Finds& finds) const override { return finds.taken; }
    void OnNewItem(const CellChange&) override { areLessonsDue = true; }  // twelve cells may change at once
    std::vector<int> CompostOrder() const override;                       // from the lowest row in sight up

    static constexpr const char* BoardNode = "Root/BoardGroup/BigBoard";
    MelonCellarModel& Model() const { return Owner<MelonCellarModel>(); }

    // --- What the window shows

    void ShowLevel();
    void ShowHoes();
    void PlaceBoard();
    float BoardHeight(int rowsOpened) const;  // the board's place
    void ShowNextPrize();
    void FlyToAlbum(int cell, int itemId);

    // --- The story

    void Hear(const MarbleNews& spent);
    void GoOn();            // looks several times a second whether there is something to tell
    bool IsAtRest() const;  // nothing else has the player's eyes or finger
    bool IsOpeningDue() const;
    Routine Tell();
    Routine TellMarbles();
    Routine FillBar(int64_t exp, int64_t need);
    Routine TellPrize();
    Routine OpenRows();

    std::optional<PaidPrize> untold;  // all that the marbles have won since the last reward window
    RoutineHandle telling;
    bool areMarblesUnderWay = false, areLessonsDue = false;
    int shownRows = 0;  // opened
    int shownLevel = 1;
    int64_t shownExp = 0;  // on the bar
};

}
