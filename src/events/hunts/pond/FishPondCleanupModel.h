#pragma once
// Pond Tidy. Each of 25 cells asks for an item of the main board, or for lily tokens in its place, and pays for it.
// Tidy rows, columns, diagonals and ponds pay extra. After the last pond the event is over for the player.
#include <optional>
#include <string_view>
#include <vector>

#include "events/hunts/pond/FishPondCleanupConfigManager.h"
#include "events/hunts/pond/PondLines.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "sdk/storage/records/BoardTreasure.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupFishPondCleanupSubmit =
    "Activity/FishPondCleanup/UIPopupFishPondCleanupSubmit";
inline constexpr std::string_view UIPopupFishPondCleanupStart = "Activity/FishPondCleanup/UIPopupFishPondCleanupStart";
inline constexpr std::string_view UIFishPondCleanupMain = "Activity/FishPondCleanup/UIFishPondCleanupMain";
inline constexpr std::string_view UIPopupFishPondCleanupHelp = "Activity/FishPondCleanup/UIPopupFishPondCleanupHelp";
inline constexpr std::string_view UIPopupFishPondCleanupEnd = "Activity/FishPondCleanup/UIPopupFishPondCleanupEnd";
}

namespace Game {

// What a cell that has got what it asked for has brought. All of it is the player's already.
struct PondTurnIn {
    std::vector<std::vector<int>> lines;  // that are tidy now; if the pond is, it is the only one
    std::vector<PaidPrize> prizes;        // they leave the cell one after another
    bool isPondTidy = false;
};

class FishPondCleanupModel : public EventModel<StorageFishPondCleanup>, public OneActivity<FishPondCleanupModel> {
public:
    FishPondCleanupModel();
    bool IsAvailable() const override { return EventModel::IsAvailable() && !IsActivityFinish(); }

    bool HasStarted() const { return Storage().isShowStart; }
    void StartActivity();
    bool IsActivityFinish() const;  // every pond is tidy
    bool CanPlay() const { return IsRunning() && HasStarted() && !IsActivityFinish(); }

    // --- The pond in play. After the last one it stays that one.

    int GetCleanupLevel() const { return Storage().level; }  // from 0
    int CountPonds() const;                                  // 0 until the player has started
    const FishPondCleanupConfig* Pond() const;
    const StorageFishPondCleanupBoard* GetBoard() const;  // null until the player has started
    int CountTidy() const;                                // cells
    int GetRevealNum() const;                             // the same of all ponds
    void RevealBoard();
    bool UnlockLevel();  // for gems; returns false if the player has too few

    // --- Cells

    bool IsTidy(int cell) const;
    bool IsOpen(int cell) const;  // it asks for something now
    int ItemOf(int cell) const;
    bool IsHave(int itemId) const;          // on the main board
    bool IsTaskNeedItem(int itemId) const;  // some cell asks for it
    bool IsCanGet() const;                  // something that is asked for is there
    int GetFishTokenCount(int cell) const;  // lilies that it takes in place of the item
    bool CanPayWithLilies(int cell) const;
    ResData PriceOf(int cell, bool isUseToken) const;

    ResList GetTurnInReward(int cell) const;                // with those of the lines that it completes
    std::vector<std::vector<int>> GetLine(int cell) const;  // those lines
    // Takes the item or the tokens. Returns nothing, and changes nothing, if the player has not got them or the cell
    // asks for nothing.
    std::optional<PondTurnIn> TurnIn(int cell, bool isUseToken);

    // --- Windows

    void OpenMainPopup() const;
    bool CanShowUI() const;
    // Opens the Admiral's last word, once, when all is tidy or the run has ended. It is for whoever has tidied
    // anything.
    bool SayGoodbye();
    void BuyCleanupPack();
    int GetCleanupPackLeft() const { return 3 - Storage().packBuyCount; }  // the shop sells more than that, too

private:
    std::vector<PondLines::Line> CompletedBy(int cell) const;
    bool CompletesPond(int cell) const;
    void FollowSheets() override;
    void OnScheduled() override;
};

}
