// Teaches the simple player The Bell Fund: it starts when asked, and claims what its window offers.
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/errands/bell_fund/CoinCompetitionModel.h"
#include "framework/Feature.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

CoinCompetitionModel& Fund() {
    return CoinCompetitionModel::Instance();
}

// What is not claimed is paid at the end.
ResList UnclaimedBellPrizes() {
    ResList waiting;
    for (const auto& [id, count] : Fund().Storage().unCollectRewards) waiting.push_back({id, count});
    return waiting;
}

bool StartBellFund(SimplePlayer& player) {
    return player.TakeUp("began the bell fund", UINameConst::UICoinCompetitionStart);
}

bool VisitBellFund(SimplePlayer& player) {
    if (!Fund().IsCanClaim()) return false;
    return OpenEntry(player, "Dc_GameCoinCompetition",
                     {.perhaps = {CountRewards(Fund().GetCurrentReward()->rewards)}});  // the icon has a button for it
}

bool ClaimBellPrize(SimplePlayer& player) {
    if (!Fund().IsCanClaim() || !player.CanPress(UINameConst::UICoinCompetitionMain, "Root/Button")) return false;
    player.Press("claimed a rope's prize", UINameConst::UICoinCompetitionMain, "Root/Button",
                 {.change = CountRewards(Fund().GetCurrentReward()->rewards)});
    player.Wait(SimplePlayer::Patience);
    return true;
}

}

void AddBellFundHabits(Feature& feature) {
    feature.Add(PossiblePrize{UnclaimedBellPrizes});
    feature.Add(PlayerHabit{"bell funds visited", UINameConst::MergeMain, 20, VisitBellFund});
    feature.Add(PlayerDuty{"bell funds begun", StartBellFund});
    feature.Add(PlayerDuty{"bell prizes claimed", ClaimBellPrize});
}

}
