#pragma once
// What the melon events tell their views.
#include <memory>

#include "common/events/Event.h"

namespace Sdk {
class StorageMergeItem;
}

namespace Game::EventEnum {

inline constexpr Event<int /*cell*/, std::shared_ptr<Sdk::StorageMergeItem>> SUMMER_WATERMELON_ILLUSTRATED_UPDATE{
    "SUMMER_WATERMELON_ILLUSTRATED_UPDATE"};
inline constexpr Event<> SUMMER_WATERMELON_HOE_UPDATE{"SUMMER_WATERMELON_HOE_UPDATE"};
inline constexpr Event<> SUMMER_WATERMELON_TWO_GUIDE{"SUMMER_WATERMELON_TWO_GUIDE"};
inline constexpr Event<> SUMMER_WATERMELON_THREE_GUIDE{"SUMMER_WATERMELON_THREE_GUIDE"};
inline constexpr Event<> SUMMER_WATERMELON_FOUR_GUIDE{"SUMMER_WATERMELON_FOUR_GUIDE"};
inline constexpr Event<> SUMMER_WATERMELON_SIX_GUIDE{"SUMMER_WATERMELON_SIX_GUIDE"};

}
