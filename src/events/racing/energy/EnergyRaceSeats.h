#pragma once
// Who sits where on the hay. The heads are a picture of the race and decide nothing. They are kept in the save, so that
// the heap looks the same when the window opens again.
#include <array>
#include <optional>
#include <vector>

#include "sdk/storage/records/LadderRaces.h"

namespace Game {

class EnergyRaceSeats {
public:
    using Levels = Sdk::StorageDictionary<int, Sdk::StorageEnergyRaceLevel>;
    static constexpr std::array SeatNums{10, 8, 6, 5, 3};  // by level; the podium is the last
    static constexpr size_t Podium = SeatNums.size() - 1;
    static constexpr int MySeat = 0;   // on every bale; on the podium the player has the seat of their rank
    static constexpr int MyHead = -1;  // in place of an avatar

    // How far a level has been decided.
    struct Climb {
        int finished = 0, places = 1;
        std::optional<int> mySeat = {};  // on the next level, once the player has won
        bool isLost = false;             // for the player, whose seat above is then free for others
    };
    struct Move {
        int seat, toSeat;  // of the level above
    };

    explicit EnergyRaceSeats(Levels& levels) : levels(levels) {}

    size_t MyLevel() const;  // below the podium

    // Fills the lowest bale with the player and the robots of a new ladder. Some of those without a seat stand behind.
    void Begin(const std::vector<int>& robotHeads);
    // Seats a share of the finishers on the next level, and returns the moves to show. Asked again, it finds none.
    std::vector<Move> MoveUp(int level, const Climb& climb);
    // A few of those who have dropped out watch from behind.
    void AddCrowd(int level, const std::vector<int>& heads);

private:
    void Seat(int level, int seat, int head);

    Levels& levels;
};

}
