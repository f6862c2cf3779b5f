#pragma once
// The order in which a player runs the races of a sheet: those of the normal stage once, then those of the cycle again
// and again. Without a cycle, the last race ends the chain. The rows of a sheet without cycles need no stage.
#include <algorithm>
#include <utility>
#include <vector>

#include "config/Table.h"
#include "events/kit/model/SheetRows.h"

namespace Game {

template <class Row>
class RaceChain {
public:
    RaceChain() = default;
    // Takes the races of the player's group. If it has none, those of group 1, or else of the first group in the sheet.
    RaceChain(const Config::Table<Row>& races, int group, bool hasCycle = false)
        : normal(RowsOfGroup(races, &Row::GroupId, {group, 1})) {
        auto firstOfCycle = std::ranges::stable_partition(normal, [](const Row* race) { return !IsOfCycle(*race); });
        if (hasCycle) cycle.assign(firstOfCycle.begin(), firstOfCycle.end());
        normal.erase(firstOfCycle.begin(), firstOfCycle.end());
    }

    const Row* First() const { return normal.empty() ? nullptr : normal.front(); }
    const Row* Find(int id) const {  // null without one
        for (const Rows* races : {&normal, &cycle})
            for (const Row* race : *races)
                if (race->Id == id) return race;
        return nullptr;
    }

    // Sheets that take the place of the built-in ones during a run may lack the player's race. The one that comes as
    // the same round stands in for it. If they had won it, they have won that one.
    template <class Record>
    void StandIn(Record& record) const {
        const int lost = record.curRacingIndex;
        record.curRacingIndex = IdOfRound(record.runRounds);
        auto& won = record.awardList;
        if (record.isAward && !won.IsEmpty() && won[won.Count() - 1] == lost)
            won.Set(won.Count() - 1, record.curRacingIndex);
    }
    // Returns the race that follows a win.
    const Row* After(const Row& won) const {
        const Rows& stage = IsOfCycle(won) ? cycle : normal;
        if (std::cmp_less(int{won.Order}, stage.size())) return stage[static_cast<size_t>(won.Order)];
        if (!cycle.empty()) return cycle.front();
        return normal.empty() ? &won : normal.back();  // `won` may be of another group
    }
    bool IsAllWon(const auto& won) const {  // the awardList of a record
        return cycle.empty() && !normal.empty() && !won.IsEmpty() && won[won.Count() - 1] == normal.back()->Id;
    }

private:
    using Rows = std::vector<const Row*>;

    static bool IsOfCycle([[maybe_unused]] const Row& race) {
        if constexpr (requires { race.Stage; })
            return race.Stage == Row::CycleStage;
        else
            return false;
    }
    int IdOfRound(int round) const {  // from 1 on
        const auto place = static_cast<size_t>(std::max(round, 1));
        if (place <= normal.size()) return normal[place - 1]->Id;
        if (!cycle.empty()) return cycle.front()->Id;
        return normal.empty() ? 0 : int{normal.back()->Id};
    }

    Rows normal, cycle;
};

}
