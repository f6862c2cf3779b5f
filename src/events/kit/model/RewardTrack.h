#pragma once
// Prizes at rising scores. The track holds no state: the event builds it from its sheet and passes in what it saves.
//
//   void AddScore(int score) {
//       Storage().totalScore += score;
//       ResList won = track.TakeDue(Storage().totalScore, Storage().getRewardIds);
//       CommonRewardManager::Instance().PopCommonReward(won, Grant::Now, reason);
//   }
#include <vector>

#include "game/economy/ResData.h"
#include "sdk/storage/Record.h"

namespace Game {

class RewardTrack {
public:
    struct Step {
        int id = 0;
        int score = 0;  // the total that reaches it
        ResList rewards;
    };

    void Add(Step step);                                   // keeps the steps sorted by score
    void AddAfterLast(int id, int cost, ResList rewards);  // for sheets that give each step's own cost
    const std::vector<Step>& Steps() const { return steps; }

    int Reached(int score) const;         // counts the steps
    const Step* Next(int score) const;    // null after the last one
    float ShareOfStep(int score) const;   // of the way to the next step; 1 after the last one
    float ShareOfTrack(int score) const;  // of a bar on which the steps stand evenly, the last at its end

    // These mark every reached step that is not paid yet as paid, and return the rewards. Grant them in the same step.
    ResList TakeDue(int score, Saved<int>& paidCount) const;
    ResList TakeDue(int score, StorageList<int>& paidIds) const;
    // The same for one step that the player collects by hand. Returns nothing unless it is reached and not paid.
    ResList Take(int id, int score, StorageList<int>& paidIds) const;
    int CountDue(int score, const StorageList<int>& paidIds) const;  // for a red dot

private:
    std::vector<Step> steps;
};

}
