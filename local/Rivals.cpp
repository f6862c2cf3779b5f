#include "local/Rivals.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "platform/core/Format.h"
#include "protocol/leaderboard_common.pb.h"

namespace Local {
namespace {

constexpr const char* RivalNames[] = {
    "Biscuit",  "Rufus",   "Clover",  "Hattie",  "Otto",    "Maisie", "Bramble", "Noor",   "Pippin", "Wren", "Teddy",
    "Amara",    "Juniper", "Luca",    "Mabel",   "Kenji",   "Poppy",  "Anselm",  "Fern",   "Sunny",  "Ivo",  "Dot",
    "Rosalind", "Mateo",   "Tilly",   "Barnaby", "Yuna",    "Hazel",  "Gus",     "Priya",  "Olive",  "Emil", "Crumpet",
    "Zofia",    "Ned",     "Saffron", "Jun",     "Winnie",  "Rafa",   "Pickle",  "Greer",  "Alba",   "Moss", "Leonie",
    "Tariq",    "Birdie",  "Sven",    "Nutmeg",  "Celeste", "Hugo",   "Mina",    "Damson", "Etta"};
constexpr int64_t RivalHeads = 32;  // the first rows of the game's table of heads
constexpr double BestShare = 1.6, WorstShare = 0.15;
constexpr double SittingMs = 10 * 60 * 1000, BetweenSittingsMs = 6 * 3600 * 1000;

// Returns a number from 0 to 1 that depends only on its arguments.
double Trait(int64_t id, uint64_t which) {
    uint64_t bits = (static_cast<uint64_t>(id) * 8 + which) * 0x9E3779B97F4A7C15ull;
    bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9ull;
    bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EBull;
    return static_cast<double>(bits >> 11) / static_cast<double>(1ull << 53);
}

// Counts the sittings up to that age of the run, a current one in part. The first one lies at the very start.
double SittingsOf(int64_t id, int64_t age) {
    const double time = static_cast<double>(age) + Trait(id, 0) * BetweenSittingsMs;
    return std::floor(time / BetweenSittingsMs) + std::min(std::fmod(time, BetweenSittingsMs) / SittingMs, 1.0);
}

}

void Rivals::Describe(int64_t index, int64_t now, Protocol::LeaderboardEntry& entry) const {
    const int64_t id = firstId + index;
    const double place = (static_cast<double>(index) + Trait(id, 1)) / static_cast<double>(count);
    const double share = place < 0.5 ? std::lerp(BestShare, 1.0, 2 * place) : std::lerp(1.0, WorstShare, 2 * place - 1);
    const double progress = SittingsOf(id, std::clamp<int64_t>(now - start, 0, length)) / SittingsOf(id, length);
    // Nobody is on a board without the score that it takes to join.
    const auto least = static_cast<double>(std::min(entryScore, gathered / 10));
    const auto score =
        static_cast<uint64_t>(std::lerp(least, std::max(least, share * static_cast<double>(gathered)), progress));

    // The number of names is prime, so one board repeats none before it has used them all.
    constexpr auto names = static_cast<int64_t>(std::size(RivalNames));
    const int64_t step = 1 + static_cast<int64_t>(Trait(firstId, 2) * (names - 1));
    const int64_t all = std::ssize(neighbours), turn = firstId / 100 + index * 7;
    int64_t head = turn % RivalHeads;
    const bool isNeighbour = index < RivalHeads && head < all && !std::ranges::count(playersHeads, head);
    if (!isNeighbour && head < all && all < RivalHeads) head = all + turn % (RivalHeads - all);
    entry.set_leaderboard_entry_id(std::to_string(id));
    entry.set_score(score);
    entry.set_extra(Platform::Format(
        R"({{"IsFake":false,"StarCount":{0},"StarUpdateTime":{1},"PlayerId":{2},"PlayerName":"{3}","AvatarIconId":{4},)"
        R"("AvatarIconFrameId":1,"CompletedTaskCount":0,"BuyTimes":0,"IsUpdateFinalData":false}})",
        score, start, id, isNeighbour ? neighbours[head] : RivalNames[(firstId + index * step) % names], head));
}

}
