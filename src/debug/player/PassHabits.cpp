// Tells the simple player's books what a season pays by itself at its end. It meets the seasons' windows as a player
// who closes whatever opens: that collects the points of finished tasks.
#include "debug/player/Belongings.h"
#include "events/passes/BattlePassModel.h"
#include "framework/Feature.h"

namespace Game {

namespace {

template <int number>
ResList PrizesAtEndOf() {
    return BattlePassSeason<number>::Instance().GetPrizesAtEnd();
}

}

void AddPassHabits(Feature& feature) {
    feature.Add(PossiblePrize{PrizesAtEndOf<1>});
    feature.Add(PossiblePrize{PrizesAtEndOf<3>});
    feature.Add(PossiblePrize{PrizesAtEndOf<4>});
    feature.Add(PossiblePrize{PrizesAtEndOf<5>});
}

}
