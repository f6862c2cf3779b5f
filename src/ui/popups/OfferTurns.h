#pragma once
// One window that asks for money may open by itself in a sitting. The others keep their icons, and have their turn in
// another sitting. What answers to a deed, as the offer to whoever runs out of energy does, is not counted.
#include <cstdint>
#include <string_view>

#include "framework/Game.h"

namespace Game::OfferTurns {

bool HasOneBeen();                       // in the last hours: a phone may end the game between two looks at it
void Note(std::string_view offer);       // it has opened by itself
int64_t LastOf(std::string_view offer);  // when that was, in milliseconds since 1970; 0 for never

}
