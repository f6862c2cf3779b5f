#pragma once
// What the album and the card bundle tell their views.
#include <string>

#include "common/events/Event.h"

namespace Game::EventEnum {

inline constexpr Event<> CARD_PACK_PURCHASE_REFRESH{"CARD_PACK_PURCHASE_REFRESH"};
inline constexpr Event<int /*themeId*/> CARD_THEME_COMPLETE{"CARD_THEME_COMPLETE"};
inline constexpr Event<int /*bookId*/> CARD_BOOK_COMPLETE{"CARD_BOOK_COMPLETE"};
inline constexpr Event<int /*cardId*/, const std::string& /*source*/> COLLECT_NEW_CARD_ITEM{"COLLECT_NEW_CARD_ITEM"};
inline constexpr Event<> CARD_STAR_VALUE_CHANGE{"CARD_STAR_VALUE_CHANGE"};
inline constexpr Event<int /*cardId*/> VIEW_NEW_CARD{"VIEW_NEW_CARD"};
inline constexpr Event<int /*packageId*/> GET_CARD_PACKAGE{"GET_CARD_PACKAGE"};
inline constexpr Event<int /*wildCardId*/, int /*change*/> WILD_CARD_COUNT_CHANGE{"WILD_CARD_COUNT_CHANGE"};
inline constexpr Event<int /*cardId*/> CARD_COUNT_CHANGE{"CARD_COUNT_CHANGE"};
inline constexpr Event<> REFRESH_CARD_STAR{"REFRESH_CARD_STAR"};

}
