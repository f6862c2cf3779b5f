#pragma once
// The order in which a player runs the races of a sheet: those of the normal stage once, then those of the cycle again
// and again. Without a cycle, the last race ends the chain. The rows of a sheet without cycles need no stage.
#include <algorithm>
#include <vector>

#include "config/Table.h"

namespace Game {

template <class Row>
class RaceChain {
public:
    RaceChain() = default;
    // Takes the races of the player's group. If it has none, those of group 1, or else of the first group in the sheet.
    RaceChain(const Config::Table<Row>& races, int group, bool hasCycle = false) {
        constexpr int defaultGroup = 1;
        normal = RacesOf(races, group, /*ofCycle=*/false);
        if (normal.empty()) normal = RacesOf(races, group = defaultGroup, /*ofCycle=*/false);
        if (normal.empty() && !races.IsEmpty())
            normal = RacesOf(races, group = races.First()->GroupId, /*ofCycle=*/false);
        if (hasCycle) cycle = RacesOf(races, group, /*ofCycle=*/true);
    }

    const Row* First() const { return normal.empty() ? nullptr : normal.front(); }
    const Row* Find(int id) const {  // null without one
        for (const Rows* races : {&normal, &cycle})
            for (const Row* race : *races)
                if (race->Id == id) return race;
        return nullptr;
    }

    // Returns the race that follows a win, which may be null.
    const Row* After(const Row& won) const {
        int order = won.Order + 1;
        if (!cycle.empty()) {
            const auto& stage = IsOfCycle(won) ? cycle : normal;
            const Row* next = NextIn(stage, order);
            return next ? next : cycle.front();
        }
        return normal.empty() ? nullptr : NextIn(normal, std::min<int>(order, normal.back()->Order));
    }
    bool EndsWith(int id) const { return cycle.empty() && !normal.empty() && normal.back()->Id == id; }

private:
    using Rows = std::vector<const Row*>;

    static bool IsOfCycle([[maybe_unused]] const Row& race) {
        if constexpr (requires { race.Stage; })
            return race.Stage == Row::CycleStage;
        else
            return false;
    }
    static Rows RacesOf(const Config::Table<Row>& races, int group, bool ofCycle) {
        Rows rows = races.Where([&](const Row& race) { return race.GroupId == group && IsOfCycle(race) == ofCycle; });
        std::ranges::stable_sort(rows, {}, [](const Row* race) { return int{race->Order}; });
        return rows;
    }
    static const Row* NextIn(const Rows& races, int order) {
        auto found = std::ranges::find_if(races, [order](const Row* race) { return race->Order >= order; });
        return found == races.end() ? nullptr : *found;
    }

    Rows normal, cycle;
};

}
