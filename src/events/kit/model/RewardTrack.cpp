#include "events/kit/model/RewardTrack.h"

#include <algorithm>
#include <iterator>

namespace Game {

void RewardTrack::Add(Step step) {
    auto place = std::ranges::upper_bound(steps, step.score, {}, &Step::score);
    steps.insert(place, std::move(step));
}

void RewardTrack::AddAfterLast(int id, int cost, ResList rewards) {
    Add({id, (steps.empty() ? 0 : steps.back().score) + std::max(cost, 0), std::move(rewards)});
}

// --- Progress

int RewardTrack::Reached(int score) const {
    return static_cast<int>(std::ranges::upper_bound(steps, score, {}, &Step::score) - steps.begin());
}

const RewardTrack::Step* RewardTrack::Next(int score) const {
    auto next = std::ranges::upper_bound(steps, score, {}, &Step::score);
    return next == steps.end() ? nullptr : &*next;
}

float RewardTrack::ShareOfStep(int score) const {
    const Step* next = Next(score);
    if (!next) return 1;
    int from = next == steps.data() ? 0 : (next - 1)->score;
    return score <= from ? 0 : static_cast<float>(score - from) / static_cast<float>(next->score - from);
}

float RewardTrack::ShareOfTrack(int score) const {
    if (!Next(score)) return steps.empty() ? 0 : 1;
    return (static_cast<float>(Reached(score)) + ShareOfStep(score)) / static_cast<float>(steps.size());
}

// --- Paying

ResList RewardTrack::TakeDue(int score, Saved<int>& paidCount) const {
    ResList due;
    for (int reached = Reached(score), i = std::max(paidCount.Get(), 0); i < reached; ++i) {
        std::ranges::copy(steps[static_cast<size_t>(i)].rewards, std::back_inserter(due));
        paidCount = i + 1;
    }
    return due;
}

ResList RewardTrack::TakeDue(int score, StorageList<int>& paidIds) const {
    ResList due;
    for (const Step& step : steps) std::ranges::copy(Take(step.id, score, paidIds), std::back_inserter(due));
    return due;
}

ResList RewardTrack::Take(int id, int score, StorageList<int>& paidIds) const {
    auto step = std::ranges::find(steps, id, &Step::id);
    if (step == steps.end() || step->score > score || paidIds.Contains(id)) return {};
    paidIds.Add(id);
    return step->rewards;
}

int RewardTrack::CountDue(int score, const StorageList<int>& paidIds) const {
    auto isDue = [&](const Step& step) { return step.score <= score && !paidIds.Contains(step.id); };
    return static_cast<int>(std::ranges::count_if(steps, isDue));
}

}
