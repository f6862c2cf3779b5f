/*
 * Ties each shared event name to the types of its data, so that the compiler checks those who post
 * and those who listen against one declaration. The bus matches on the string in the braces, not
 * on the constant's name, and the two differ in several places. Data travels by position, and each
 * listener gets its own copy. An event with an empty type list tells only that something happened.
 */
#pragma once
// The names on the event bus that several features share, with the types of their data.
//
// Much of the game includes this file, so a name that only one family of events uses is declared in that family, as in
// events/racing/RaceEvents.h.
#include "common/events/Event.h"
#include "platform/core/Math.h"

namespace Sdk {
// Enough to name the type in an event without including its header. A scoped enum declared without
// a base has int beneath, and its definition must agree.
enum class ScreenOrientation;
}
namespace Game {
enum class MergeBoardEnum : int;
// These types are only declared here. Whoever posts or hears an event that carries one includes
// its definition, because the event's methods are compiled only where they are used.
struct AvatarViewState;
struct ItemChangeReasonArgs;
struct ResData;
class DecoNode;
}
namespace Config {
struct TableGuide;
}

namespace Game::EventEnum {

inline constexpr Event<> BATTLE_PASS_PURCHASE{"BATTLE_PASS_PURCHASE"};
inline constexpr Event<> BreakBubble{"BreakBubble"};
inline constexpr Event<> GiftBagProgressRefreshOrderTask{"GiftBagProgressRefreshOrderTask"};
inline constexpr Event<> GIFT_BAG_SEND_ONE_PURCHASE_REFRESH{"GIFT_BAG_SEND_ONE_PURCHASE_REFRESH"};
// The bus knows this event as PRIVACY_ACCEPTED, so code that uses plain names must pass that
// string.
inline constexpr Event<> GDPR_ACCEPTED{"PRIVACY_ACCEPTED"};
inline constexpr Event<> GDPR_REFUSED{"PRIVACY_REFUSED"};
inline constexpr Event<> DOWNLOAD_ERROR{"DOWNLOAD_ERROR"};
inline constexpr Event<> SPEED_UP_LOADING_ANIMATION{"SPEED_UP_LOADING_ANIMATION"};
inline constexpr Event<> LOADING_FINISH{"LOADING_FINISH"};
inline constexpr Event<Sdk::ScreenOrientation> SCREEN_ORIENTATION_CHANGED{"SCREEN_ORIENTATION_CHANGED"};
inline constexpr Event<> OnConfigHubUpdated{"OnConfigHubUpdated"};
// The reference is to a copy made for this one call, so a listener that needs the arguments later
// must copy them. If the entry is missing or is no list, an empty list arrives.
inline constexpr Event<const Value::List& /*sceneArguments*/> EnterHome{"EnterHome"};
inline constexpr Event<int /*resId*/> UserDataUpdate{"UserDataUpdate"};
// Entries are matched by position: isUnlimited is 0, energy 1 and change 2. Since energy and
// change are both int, swapping them still compiles.
inline constexpr Event<bool /*isUnlimited*/, int /*energy*/, int /*change*/> EnergyChanged{"EnergyChanged"};
inline constexpr Event<int /*roomId*/> RoomAnimationEnd{"RoomAnimationEnd"};
// A listener that looks up the shop must expect 0. An int entry that is missing from the event
// arrives as 0 too.
inline constexpr Event<int /*shopId, or 0 after a restore*/> OnIAPItemPaid{"OnIAPItemPaid"};
inline constexpr Event<const std::string& /*step*/> BackHomeStep{"BackHomeStep"};
inline constexpr Event<> UpdateRedPoint{"UpdateRedPoint"};
inline constexpr Event<> UpdateDailyBonus{"UpdateDailyBonus"};
inline constexpr Event<> RV_SHOP_DATA_CHANGE{"RvShopDataChange"};
inline constexpr Event<> M3_RV_SHOP_REFRESH{"RvShopRefresh"};
// The match on the string is exact, including case, so this name is not the same as RvShopPurchase
// would be.
inline constexpr Event<int /*shopId*/> RV_SHOP_PURCHASE{"rvshoppurchase"};
inline constexpr Event<int /*shopId*/> BUYSOURCES_PURCHASE{"buysourcespurchase"};
inline constexpr Event<> TASK_COMPLETE_REFRESH{"TASK_COMPLETE_REFRESH"};
inline constexpr Event<> IceBreak_Pack_Begin{"IceBreak_Pack_Begin"};
inline constexpr Event<> REWARD_POPUP{"REWARD_POPUP"};
inline constexpr Event<> NOTICE_POPUP{"NOTICE_POPUP"};
inline constexpr Event<> GLOBAL_MAIL_UPDATED{"GLOBAL_MAIL_UPDATED"};
inline constexpr Event<int /*faqId*/> FAQ_SELECT_QUESTION{"FAQ_SELECT_QUESTION"};
inline constexpr Event<int /*faqId*/> FAQ_QUESTION_SERVER_BACK{"FAQ_QUESTION_SERVER_BACK"};
inline constexpr Event<> STORE_SWITCH_TAG{"STORE_SWITCH_TAG"};
inline constexpr Event<> FLASH_SALE_REFRESH{"FLASH_SALE_REFRESH"};
inline constexpr Event<> STORE_SHOW_MORE_GEM{"STORE_SHOW_MORE_GEM"};
inline constexpr Event<> NewDaily_Pack_Begin{"NewDaily_Pack_Begin"};
// Listen accepts a callback with both arguments or with none, but has no form for the count alone.
inline constexpr Event<int /*count*/, const ItemChangeReasonArgs&> AddCoin{"AddCoin"};
inline constexpr Event<int /*count*/, const ItemChangeReasonArgs&> AddRecoverCoinStar{"AddRecoverCoinStar"};
inline constexpr Event<int /*resId*/, int /*count*/> AddRes{"AddRes"};
inline constexpr Event<int /*resId*/, int /*count*/> ConsumeRes{"ConsumeRes"};
// A purchase has left the last room finished.
inline constexpr Event<int /*roomId*/> FinishNode{"FinishNode"};
inline constexpr Event<> CompleteOrder{"CompleteOrder"};
inline constexpr Event<> MergeItem{"MergeItem"};
// Has the same string as GET_NEW_HEAD below, so posting either one reaches the listeners of both.
inline constexpr Event<int /*avatarId*/> VIEW_NEW_HEAD{"GET_NEW_HEAD"};
inline constexpr Event<int /*avatarId*/> GET_NEW_HEAD{"GET_NEW_HEAD"};
inline constexpr Event<AvatarViewState> UPDATE_HEAD{"UPDATE_HEAD"};
inline constexpr Event<> UPDATE_NAME{"UPDATE_NAME"};
inline constexpr Event<> FishPond_CLEANUP_PURCHASE_REFRESH{"FishPond_CLEANUP_PURCHASE_REFRESH"};
// The listener sees a copy of the row, so compare its fields and not its address with the table's.
inline constexpr Event<const Config::TableGuide&> GuideFinish{"GuideFinish"};
inline constexpr Event<> BUTTERFLY_WORKSHOP_PURCHASE{"BUTTERFLY_WORKSHOP_PURCHASE"};
// The event's shop has sold that node of its room. The room's sub-view installs it without a price.
inline constexpr Event<int /*nodeId*/> BuildingInstall{"BuildingInstall"};
inline constexpr Event<> Newbie_Pack_Begin{"Newbie_Pack_Begin"};
inline constexpr Event<> NEWBIE_ROOM_ADDEXP{"NEWBIE_ROOM_ADDEXP"};
inline constexpr Event<> STAR_JOURNEY_UPDATE{"STAR_JOURNEY_UPDATE"};
// The whole pack is copied for each listener, and the copy ends with the call.
inline constexpr Event<const std::vector<ResData>& /*the pack*/> PURCHASE_SUCCESS_REWARD{"PURCHASE_SUCCESS_REWARD"};
inline constexpr Event<> Day_LOOP_SCORE_UPDATE{"Day_LOOP_SCORE_UPDATE"};
inline constexpr Event<> GARDEN_TREASURE_SCORE_UPDATE{"GARDEN_TREASURE_SCORE_UPDATE"};
inline constexpr Event<> FISH_CULTURE_SCORE_UPDATE{"FISH_CULTURE_SCORE_UPDATE"};
inline constexpr Event<> GAME_LEVEL_UP{"GAME_LEVEL_UP"};
// Both entries are bool, so a swapped pair compiles unnoticed. On the bus the name is
// SHOW_BUILD_POINT_ON_WORLD.
inline constexpr Event<bool /*shown*/, bool /*forceRefresh*/> SHOW_BUILD_BUBBLE{"SHOW_BUILD_POINT_ON_WORLD"};
inline constexpr Event<> SHOW_NODE_BUY{"SHOW_NODE_BUY"};
inline constexpr Event<> HIDE_NODE_BUY{"HIDE_NODE_BUY"};
inline constexpr Event<int /*itemId*/, bool /*fromFirstBuy*/> SELECT_NODE{"SELECT_NODE"};
inline constexpr Event<> UNSELECT_NODE{"UNSELECT_NODE"};
// The node comes first and the item second, whereas SELECT_NODE starts with the item. All of these
// ids are int, so the compiler does not notice a mix-up.
inline constexpr Event<int /*nodeId*/, int /*itemId*/, bool /*fromFirstBuy*/> SELECT_ONE_ITEM{"CHOOSE_ONE_BUILDING"};
// Null has two causes: the sender passed it, or the node died between Post and delivery. A
// listener cannot tell them apart.
inline constexpr Event<DecoNode* /*decorated, or null*/> FocusOnSuggestNode{"FocusOnSuggestNode"};
// Post takes both entries, so a caller that hides the arrow has to pass a position as well.
inline constexpr Event<bool /*shown*/, Platform::Vec2 /*onScreen*/> SHOW_OR_HIDE_LONG_PRESS_ARROW{
    "SHOW_OR_HIDE_LONG_PRESS_ARROW"};
inline constexpr Event<> LANGUAGE_CHNAGE{"LANGUAGE_CHNAGE"};
// The node may die while the event is queued and then arrives as null, so listeners check the
// pointer before they use it.
inline constexpr Event<DecoNode*> OwnDecoNode{"OwnDecoNode"};
// The callback travels as data, and each listener gets a copy it could call. If nobody listens,
// the event is dropped and the bus does not call onComplete, so a sender must not count on an
// answer.
inline constexpr Event<int /*areaId*/, Callback<bool> /*onComplete*/> START_AREA_DOWNLOAD{"START_AREA_DOWNLOAD"};
inline constexpr Event<> FlushGame_UI_Hide_Return{"FlushGame_UI_Hide_Return"};
inline constexpr Event<> FlushGame_UI_Start{"FlushGame_UI_Start"};
inline constexpr Event<> FlushGame_UI_StartNextStep{"FlushGame_UI_StartNextLevel"};
inline constexpr Event<> FlushGame_WorkStop{"FlushGame_WorkStop"};
inline constexpr Event<> FlushGame_Work{"FlushGame_Work"};
inline constexpr Event<const std::vector<std::string>& /*orderIds*/> ORDER_REMOVE_REFRESH{"ORDER_REMOVE_REFRESH"};
// If the event is dispatched by plain name without data, the board arrives as the enum's zero
// value.
inline constexpr Event<MergeBoardEnum> ORDER_REFRESH{"ORDER_REFRESH"};
inline constexpr Event<> DEBUG_ORDER_REFRESH{"DEBUG_ORDER_REFRESH"};
inline constexpr Event<const Value::List& /*orders*/> TRY_CREATE_ORDER_REFRESH{"TRY_CREATE_ORDER_REFRESH"};

// Nothing raises these yet.
inline constexpr Event<> UPDATE_ASSETS_COMPLATE{"UPDATE_ASSETS_COMPLATE"};
inline constexpr Event<> LOGIN_COMPLATE{"LOGIN_COMPLATE"};
inline constexpr Event<> LOADING_PROGRESS{"LOADING_PROGRESS"};
inline constexpr Event<> DOWNLOAD_FINISH{"DOWNLOAD_FINISH"};
inline constexpr Event<> HOTEL_PURCHASE_SUCCESS{"HOTEL_PURCHASE_SUCCESS"};
inline constexpr Event<> HOTEL_CLAIM_FREE_SUCCESS{"HOTEL_CLAIM_FREE_SUCCESS"};
inline constexpr Event<> ORDERTASK_REFRESH{"ORDERTASK_REFRESH"};
inline constexpr Event<> TASKBOX_REFRESH{"TASKBOX_REFRESH"};
inline constexpr Event<> DAILY_TASK_REFRESH{"DAILY_TASK_REFRESH"};
inline constexpr Event<> Beginner_Pack_REFRESH{"Beginner_Pack_REFRESH"};
inline constexpr Event<> Beginner_Pack_Begin{"Beginner_Pack_Begin"};
inline constexpr Event<> Beginner_Pack_Finish{"Beginner_Pack_Finish"};
inline constexpr Event<> Material_Pack_Begin{"Material_Pack_Begin"};
inline constexpr Event<> Material_Pack_REFRESH{"Material_Pack_REFRESH"};
inline constexpr Event<> Material_Pack_Finish{"Material_Pack_Finish"};
inline constexpr Event<> Blend_Pack_Begin{"Blend_Pack_Begin"};
inline constexpr Event<> Blend_Pack_REFRESH{"Blend_Pack_REFRESH"};
inline constexpr Event<> Blend_Pack_Finish{"Blend_Pack_Finish"};
inline constexpr Event<> Daily_Pack_Begin{"Daily_Pack_Begin"};
inline constexpr Event<> Daily_Pack_REFRESH{"Daily_Pack_REFRESH"};
inline constexpr Event<> Daily_Pack_Finish{"Daily_Pack_Finish"};
inline constexpr Event<> CompleteDailyTask{"CompleteDailyTask"};
inline constexpr Event<> TASKASSIST_PURCHASE_REFRESH{"TASKASSIST_PURCHASE_REFRESH"};
inline constexpr Event<> MASTERCARD_PURCHASE{"MASTERCARD_PURCHASE"};
inline constexpr Event<> MASTERCARD_GETREWARD{"MASTERCARD_GETREWARD"};
inline constexpr Event<> DAILY_RANK_UPDATE{"DAILY_RANK_UPDATE"};
inline constexpr Event<> REMOVE_BUILDING_INFO{"REMOVE_BUILDING_INFO"};
inline constexpr Event<> NODE_PREVIEW{"NODE_PREVIEW"};
inline constexpr Event<> NODE_PREVIEW_END{"NODE_PREVIEW_END"};
inline constexpr Event<> LACK_BUILDING_RESOURCES{"LACK_BUILDING_RESOURCES"};
inline constexpr Event<> WORLD_MAINUI_SWITCH{"WORLD_MAINUI_SWITCH"};

}
