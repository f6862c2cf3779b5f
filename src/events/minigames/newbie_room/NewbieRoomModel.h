#pragma once
// June's Attic: a room that a new player furnishes within three days. Energy spent on any board earns saws. A saw opens
// the crate, which releases the next piece, and the player carries that to its place. Four boxes wait along the way.
// The event has no schedule: it begins for each player when they reach its level, and it happens once.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/TimedEvent.h"
#include "events/kit/score/EnergyMeter.h"
#include "events/minigames/newbie_room/NewbieRoomConfigManager.h"
#include "platform/core/Math.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/MiniGames.h"
#include "tutorial/GuideTypes.h"

namespace Config {
struct TableMergeItem;
struct TableMergeLine;
}

namespace Protocol {
enum ItemChangeReason : int;
}

namespace Game::UINameConst {
inline constexpr std::string_view UINewbieRoomMain = "NewbieRoom/UINewbieRoomMain";
inline constexpr std::string_view UIPopupNewbieRoomStart = "NewbieRoom/UIPopupNewbieRoomStart";
inline constexpr std::string_view UIPopupNewbieRoomEnd = "NewbieRoom/UIPopupNewbieRoomEnd";
inline constexpr std::string_view UINewbieRoomHelp = "NewbieRoom/UINewbieRoomHelp";
inline constexpr std::string_view UIPopupNewbieRoomMergeBoard = "NewbieRoom/UIPopupNewbieRoomMergeBoard";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition NewbieRoomInfo{2001};
inline constexpr GuideTargetType NewbieRoomKnife{2002};
inline constexpr GuideTriggerPosition NewbieRoomMove{2003};
inline constexpr GuideTriggerPosition NewbieRoomEnterGame{2004};
inline constexpr GuideTriggerPosition NewbieRoomKnife2{2005};
inline constexpr GuideTriggerPosition NewbieRoomEnterGame2{2006};

struct EnergyTap;

// A box on the bar, and its prize, which is still to be shown.
struct PaidBox {
    const Config::NewbieRoomReawrd* box;
    PaidPrize prize;
};

class NewbieRoomModel : public TimedEvent, public OneActivity<NewbieRoomModel> {
public:
    static constexpr int BOARD_WIDTH = 4, BOARD_HEIGHT = 4, LINE_ID = 22206;
    static constexpr std::string_view coolTimeKey = "NewbieRoomStart";

    NewbieRoomModel();

    void InitFirstRoom();  // chooses the room of a new player
    // Returns the record of the player's room. The first call makes it, with one saw.
    StorageNewbieRoom& Storage() const;

    // --- Sheets. A missing row gives null.

    static const Config::NewbieRoomConfig* GetNewbieRoomConfig();  // the player's room
    static const Config::NewbieRoomNode* GetNewbieRoomNode(int id);
    static const Config::NewbieRoomReawrd* GetNewbieRoomRewardConfig(int id);
    const Config::NewbieRoomTask* GetCurrentTaskConfig() const;

    // --- Start and end

    // The level is reached, and either the room has not been started or there is time left.
    bool IsOpened(bool hasLog = false) const override;
    bool IsActivityOpened(bool hasLog = false) const override { return IsOpened(hasLog); }
    bool IsOpenedHomeEntry() const;  // the icon at home may come at a lower level
    bool IsAvailable() const override { return IsOpenedHomeEntry(); }
    bool IsShowStart() const { return Storage().isShowStart; }
    bool HasRecordOf(std::string_view runId) const override;
    void RecordShowStart();
    bool CanShowUI();             // opens the start window once, by itself
    bool EndUnseen();             // true for whoever comes when the time is up: there is nothing to start any more
    int64_t GetLeftTime() const;  // milliseconds; the first call at a certain time starts the clock
    std::string GetLeftTimeString() const;
    void RestartRun() override;

    // --- Experience and saws

    bool IsEarningSaws() const { return IsOpened() && IsShowStart() && !IsFinishAllNode(); }
    int GetExp() const { return Storage().exp; }
    Progress ToNextSaw() const { return Meter().State(); }  // in energy
    int GetKnifeCount() const { return Storage().knifeCount; }
    void AddKnifeCount(int count) { Storage().knifeCount += count; }
    void AddExp(int count);
    void OnProduct(const EnergyTap& tap);

    // --- Pieces

    const Config::NewbieRoomNode* GetCurrentNewbieRoomNode() const;  // the next one, or the last when all are placed
    bool IsOwnNode(int nodeId) const { return Storage().nodesData.Contains(nodeId); }
    bool IsFinishAllNode() const;
    bool IsGoodbyeDue() const { return IsUnlocked() && Storage().isGoodbyeDue; }  // all are placed, and nobody said so
    int GetOpeningBox() const { return Storage().openBox; }  // the piece that lies loose in the crate, or 0
    bool OpenBox();                                          // pays a saw and releases the next piece
    // The piece is in its place. If that reaches a box, its prize is the player's when the call returns.
    std::optional<PaidBox> BuyNode(const Config::NewbieRoomNode& node);

    // --- Boxes

    const Config::NewbieRoomReawrd* GetCanClaim() const;           // the next one to pay, or null
    static void ClaimBox(const PaidBox& paid, Callback<> action);  // shows it
    bool IsCanClaim(int id) const;
    bool IsBoxClaimed(int id) const { return Storage().boxData.Contains(id); }
    float GetSliderValue() const;  // each box is a quarter of the bar

    // --- The attic's own small board

    StorageList<int>& UnSetItems() const { return Storage().unSetItems; }
    static const Config::TableMergeLine* MergeLineConfig();
    static const Config::TableMergeItem* GetMergeItemConfig(int level);

private:
    int64_t Deadline() const override;
    void BindRecord() override {}
    void SettleOtherRuns(std::string_view) override {}
    void SettleEndedRuns() override {}

    int PlacedPieces() const { return static_cast<int>(Storage().nodesData.Count()); }
    EnergyMeter Meter() const;
    PaidPrize AddBoxReward(const Config::NewbieRoomReawrd& box);
    void Gain(int exp, Vec3 from, Protocol::ItemChangeReason reason);
};

// The short way for the event's own files.
inline NewbieRoomModel& Attic() {
    return NewbieRoomModel::Instance();
}

}
