#pragma once
// What the Aquarium and the Winter Parlour tell their views.
#include <string>

#include "common/events/Event.h"

namespace Game::EventEnum {

inline constexpr Event<int /*before*/, int /*now*/> FishCultureScoreChange{"FishCultureScoreChange"};
inline constexpr Event<int /*fishId*/> FishCultureGetNewFish{"FishCultureGetNewFish"};
inline constexpr Event<int /*change*/> ThemeDecorationScoreChange{"ThemeDecorationScoreChange"};
inline constexpr Event<int /*itemId*/> ThemeDecorationBuyStoreItem{"ThemeDecorationBuyStoreItem"};
inline constexpr Event<const std::string& /*runId*/> ThemeDecorationBuySuccess{"ThemeDecorationBuySuccess"};
inline constexpr Event<> ThemeDecorationLeaderBoardScoreChange{"ThemeDecorationLeaderBoardScoreChange"};
inline constexpr Event<> ThemeDecorationCollectStoreCompleteReward{"ThemeDecorationCollectStoreCompleteReward"};
inline constexpr Event<> FISH_CULTURE_GET_FISH{"FISH_CULTURE_GET_FISH"};

}
