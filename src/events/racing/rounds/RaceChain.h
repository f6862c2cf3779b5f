#pragma once
// The order in which a player runs the races of a sheet: those of the normal stage once, then those of the cycle again
// and again. Without a cycle, the last race ends the chain.
#include <algorithm>
#include <vector>

#include "config/Table.h"

namespace Game {

template <class Row>
class RaceChain {
public:
    RaceChain() = default;
    // Takes the races of the player's group, or those of group 1 if it has none.
    RaceChain(const Config::Table<Row>& races, int group, bool hasCycle) {
        constexpr int defaultGroup = 1;
        normal = RacesOf(races, group, Row::NormalStage);
        if (normal.empty()) normal = RacesOf(races, group = defaultGroup, Row::NormalStage);
        if (hasCycle) cycle = RacesOf(races, group, Row::CycleStage);
    }

    // Returns the race that follows a win, which may be null.
    const Row* After(const Row& won) const {
        int order = won.Order + 1;
        if (!cycle.empty()) {
            const auto& stage = won.Stage == Row::NormalStage ? normal : cycle;
            return order <= std::ssize(stage) ? WithOrder(stage, order) : WithOrder(cycle, 1);
        }
        return normal.empty() ? nullptr : WithOrder(normal, std::min<int>(order, normal.back()->Order));
    }
    bool EndsWith(int id) const { return cycle.empty() && !normal.empty() && normal.back()->Id == id; }

private:
    using Rows = std::vector<const Row*>;

    static Rows RacesOf(const Config::Table<Row>& races, int group, int stage) {
        Rows rows = races.Where([&](const Row& race) { return race.GroupId == group && race.Stage == stage; });
        std::ranges::stable_sort(rows, {}, [](const Row* race) { return int{race->Order}; });
        return rows;
    }
    static const Row* WithOrder(const Rows& races, int order) {
        auto found = std::ranges::find_if(races, [order](const Row* race) { return race->Order == order; });
        return found == races.end() ? nullptr : *found;
    }

    Rows normal, cycle;
};

}
