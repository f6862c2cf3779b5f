#include "events/kit/model/Progress.h"

#include <algorithm>

#include "platform/core/Format.h"

namespace Game {

std::string Progress::Text() const {
    return need < 1 ? Format("{0:N0}", have) : Format("{0:N0}/{1:N0}", std::min(have, need), need);
}

Progress ProgressOn(const RewardTrack& track, int score) {
    const RewardTrack::Step* next = track.Next(score);
    if (!next) return {.have = score};
    int base = next == track.Steps().data() ? 0 : (next - 1)->score;
    return {.have = score - base, .need = next->score - base};
}

}
