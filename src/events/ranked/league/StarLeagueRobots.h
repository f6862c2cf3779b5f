#pragma once
// Simulated players for a trial without a server. They gain stars over the week, in visible steps.
#include "events/ranked/league/StarLeagueBoard.h"

namespace Game::StarLeagueRobots {

void Fill(StorageRecoverCoinWeek& week);
std::vector<CommonLeaderBoardPlayer::Card> Advance(StorageRecoverCoinWeek& week);  // to where they stand now

}
