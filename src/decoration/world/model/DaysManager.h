#pragma once
#include <optional>

#include "config/decoration/DecorationTables.h"
#include "framework/Presence.h"
#include "game/economy/ResData.h"

namespace Game {

class DecoNode;

// The story is told in days. A day asks for a number of nodes that cost coins, and some of its steps pay a reward.
class DaysManager : public Singleton<DaysManager> {
public:
    using TableDays = ::Decoration::TableDays;
    enum class Grant : bool { No, Yes };

    int DayNum() const;   // counted from 0
    int DayStep() const;  // the last node owned on this day, counted from 0; -1 before the first
    int TotalNodeNum() const;
    bool InitDays() const;
    const TableDays* GetDayConfig() const;  // null after the last day
    int GetDayTotalNodes() const;           // how many nodes the earlier days asked for

    // Counts a node that has become the player's in whatever way, grants what its step pays, and ends a full day.
    struct Step {
        ResList rewards;
        bool isNewDay = false;
    };
    Step CountNode(const DecoNode& node);
    void OwnNode(const DecoNode& node);
    ResList GetDayStepReward(const DecoNode& node, Grant grant);
    static ResList GetDayStepRewardByIndex(const TableDays* config, int index);
    bool NewDay();

    // The first call for a save finds the player's day, and grants and returns what the days before it would have
    // paid. The second call counts the nodes once more. Loading the worlds makes these calls.
    std::optional<ResList> HaveRetrieveReward();
    bool CanShowRetrieveReward() { return HaveRetrieveReward().has_value(); }

    bool CompleteFixData = false;             // false while a world builds its areas
    OfPlayer<ResList> unshownRetrieveReward;  // granted without a purchase, and waiting for its pop-up

private:
    void FixDays();
    void PlacePlayer();
    void CalculationTotalNode();
    void CalculationDays();
    std::optional<ResList> CalculationRetrieveReward() const;
};

}
