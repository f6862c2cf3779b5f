#pragma once
// What the Winter Parlour tells its views.
#include <string>

#include "common/events/Event.h"

namespace Game::EventEnum {

inline constexpr Event<int /*change*/> ThemeDecorationScoreChange{"ThemeDecorationScoreChange"};
inline constexpr Event<int /*itemId*/> ThemeDecorationBuyStoreItem{"ThemeDecorationBuyStoreItem"};
inline constexpr Event<const std::string& /*runId*/> ThemeDecorationBuySuccess{"ThemeDecorationBuySuccess"};

}
