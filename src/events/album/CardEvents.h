#pragma once
// What the album and the card bundle tell their views, and the names of the album's windows and lessons.
#include <string_view>

#include "common/events/Event.h"
#include "tutorial/GuideTypes.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIMainCard = "CardMain/UICard";
inline constexpr std::string_view UIMainCardGift = "CardMain/UICardGift";
inline constexpr std::string_view UIPopupCardShopMainBuy = "Common/UIPopupCardShopMainBuy";
inline constexpr std::string_view UIPopupCardShopMain = "Common/UIPopupCardShopMain";
inline constexpr std::string_view UIPopupCardShopReward = "Common/UIPopupCardShopReward";
}

namespace Game {

// The steps of its lessons.
inline constexpr GuideTriggerPosition CardLobbyGuideEntrance{421};
inline constexpr GuideTriggerPosition CardPackageClose{423};
inline constexpr GuideTriggerPosition CardClickCardBook{425};
inline constexpr GuideTriggerPosition CardCardBookReward{426};
inline constexpr GuideTargetType CardReturnMain{427};
inline constexpr GuideTargetType CardThemeReward{428};

// Why the player got a copy of a card.
enum class GetCardSource : int { Debug, CardPackage, WildCard };

namespace EventEnum {

inline constexpr Event<int /*themeId*/> CARD_THEME_COMPLETE{"CARD_THEME_COMPLETE"};
inline constexpr Event<int /*bookId*/> CARD_BOOK_COMPLETE{"CARD_BOOK_COMPLETE"};
inline constexpr Event<int /*cardId*/, GetCardSource> COLLECT_NEW_CARD_ITEM{"COLLECT_NEW_CARD_ITEM"};
inline constexpr Event<int /*cardId*/> VIEW_NEW_CARD{"VIEW_NEW_CARD"};
inline constexpr Event<int /*packageId*/> GET_CARD_PACKAGE{"GET_CARD_PACKAGE"};
inline constexpr Event<int /*wildCardId*/, int /*change*/> WILD_CARD_COUNT_CHANGE{"WILD_CARD_COUNT_CHANGE"};
inline constexpr Event<int /*cardId*/> CARD_COUNT_CHANGE{"CARD_COUNT_CHANGE"};
inline constexpr Event<> REFRESH_CARD_STAR{"REFRESH_CARD_STAR"};

}

}
