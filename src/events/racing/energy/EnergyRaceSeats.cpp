#include "events/racing/energy/EnergyRaceSeats.h"

#include <algorithm>

namespace Game {

namespace {

constexpr int crowdSeats = 5;

// Returns the first seated head from that seat on, by its place in the lists, or -1.
int FindHead(const Sdk::StorageEnergyRaceLevel& level, int firstSeat) {
    for (size_t i = 0; i < level.occupationSeats.Count(); ++i)
        if (level.occupationSeats[i] >= firstSeat) return static_cast<int>(i);
    return -1;
}

}

void EnergyRaceSeats::Seat(int level, int seat, int head) {
    const auto& seats = levels.GetOrAdd(level);
    seats->occupationSeats.Add(seat);
    seats->occupationIcons.Add(head);
}

size_t EnergyRaceSeats::MyLevel() const {
    for (const auto& [level, seats] : levels)
        if (seats->occupationIcons.Contains(MyHead)) return std::min(static_cast<size_t>(level), Podium - 1);
    return 0;
}

void EnergyRaceSeats::Begin(const std::vector<int>& robotHeads) {
    levels.Clear();
    Seat(0, MySeat, MyHead);
    std::vector<int> behind;
    for (int seat = 1; int head : robotHeads) {
        if (seat < SeatNums[0])
            Seat(0, seat++, head);
        else
            behind.push_back(head);
    }
    AddCrowd(0, behind);
}

void EnergyRaceSeats::AddCrowd(int level, const std::vector<int>& heads) {
    const auto& crowd = levels.GetOrAdd(level);
    for (int seat = 1; int head : heads) {
        if (seat > crowdSeats) return;
        crowd->staticSeats.Add(seat++);
        crowd->statticIons.Add(head);
    }
}

std::vector<EnergyRaceSeats::Move> EnergyRaceSeats::MoveUp(int level, const Climb& climb) {
    std::vector<Move> moves;
    auto from = levels.Get(level);
    if (!from || climb.finished < 1) return moves;
    const int above = level + 1, seatCount = SeatNums[static_cast<size_t>(above)];
    const bool keepsMySeat = above != static_cast<int>(Podium) && !climb.isLost;
    const auto to = levels.GetOrAdd(above);
    auto move = [&](int index, int toSeat) {
        auto place = static_cast<size_t>(index);
        moves.push_back({from->occupationSeats[place], toSeat});
        Seat(above, toSeat, from->occupationIcons[place]);
        from->occupationSeats.RemoveAt(place);
        from->occupationIcons.RemoveAt(place);
    };

    int mine = from->occupationIcons.IndexOf(MyHead);
    if (climb.mySeat && mine >= 0) move(mine, *climb.mySeat);
    // The finishers share the seats above in proportion.
    const int due = std::min(climb.finished, climb.places) * seatCount / std::max(climb.places, 1);
    for (int seat = keepsMySeat ? MySeat + 1 : 0; seat < seatCount; ++seat) {
        int robot = FindHead(*from, MySeat + 1);
        if (robot < 0 || static_cast<int>(to->occupationSeats.Count()) >= due) break;
        if (!to->occupationSeats.Contains(seat)) move(robot, seat);
    }
    return moves;
}

}
