// What the editions with a cellar have of their own.
#include "events/melon/MelonEvents.h"
#include "events/melon/cellar/MelonCellarModel.h"
#include "game/economy/UserData.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"

namespace Game::UINameConst {
constexpr std::string_view UIPopupSummerWatermelonFourMain =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonMain";
constexpr std::string_view UIPopupSummerWatermelonFourStart =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonStart";
constexpr std::string_view UISummerWatermelonFourReward =
    "Activity/SummerWatermelonNormalFour/UISummerWatermelonReward";
constexpr std::string_view UIPopupSummerWatermelonFourGift =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonGift";
constexpr std::string_view UIPopupSummerWatermelonFourEnd =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonEnd";
constexpr std::string_view UIPopupSummerWatermelonFourGiftHelp =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonGiftHelp";
constexpr std::string_view UIPopupSummerWatermelonFourlustrated =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonlustrated";
constexpr std::string_view UIPopupSummerWatermelonRewardDetails =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonRewardDetails";
constexpr std::string_view UIPopupSummerWatermelonSixMain =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonMain";
constexpr std::string_view UIPopupSummerWatermelonSixStart =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonStart";
constexpr std::string_view UISummerWatermelonSixReward = "Activity/SummerWatermelonNormalSix/UISummerWatermelonReward";
constexpr std::string_view UIPopupSummerWatermelonSixGift =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonGift";
constexpr std::string_view UIPopupSummerWatermelonSixEnd =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonEnd";
constexpr std::string_view UIPopupSummerWatermelonSixGiftHelp =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonGiftHelp";
constexpr std::string_view UIPopupSummerWatermelonSixlustrated =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonlustrated";
constexpr std::string_view UIPopupSummerWatermelonSixRewardDetails =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonRewardDetails";
constexpr std::string_view UIPopupSummerWatermelonSixOneAndOne =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermeOneAndOne";
}

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition SumerWatermelonFourMainDes{3400};
constexpr GuideTriggerPosition UIPopupSummerWatermelonFourMainRward{3406};
constexpr GuideTriggerPosition SumerWatermelonFourDeleteItem{3407};
constexpr GuideTriggerPosition SumerWatermelonSixMainDes{4200};
constexpr GuideTriggerPosition UIPopupSummerWatermelonSixMainRward{4206};
constexpr GuideTriggerPosition SumerWatermelonSixDeleteItem{4207};

namespace {

// A whole line is reported as "2" and the whole album as "3".
ItemChangeReasonArgs ReasonOfFind(Protocol::ItemChangeReason reason) {
    ItemChangeReasonArgs args(reason);
    args.data1 = "1";
    return args;
}

}

SummerWatermelonFourModel::SummerWatermelonFourModel()
    : MelonCellarModel(
          {
              .event = {.key = "melon4",
                        .type = "OPS_EVENT_TYPE__SUMMER_WATERMELON_4",  // two underscores
                        .unlock = FuncUnlockType::SummerWatermelonTwo,
                        .loadSheets = LoadSheets<SummerWatermelonFourConfigManager>,
                        .endReason = {Protocol::ITEM_CHANGE_REASON_SUMMER_TWO_GET}},
              .sheetsPath = SummerWatermelonFourConfigManager::path,
              .product = eProductType::SummerWatermelonFour,
              .sellsPair = [] { return false; },
              .packageCoolTimeKey = "SummerWatermelonPackage3",
              .packReason = {Protocol::ITEM_CHANGE_REASON_SUMMER_FOUR_BUNDLE_GET},
              .albumReason = ReasonOfFind(Protocol::ITEM_CHANGE_REASON_SUMMER_FOUR_COLLECTION_GET),
              .itemCame = &EventEnum::SUMMER_WATERMELON_FOUR_GUIDE,
              .orderToken = OrderToken::WatermelonFour,
              .orderBadge = OrderBadgeKind::WatermelonFour,
              .tokens = {UserData::Hoe},
              .windows = {.main = UINameConst::UIPopupSummerWatermelonFourMain,
                          .start = UINameConst::UIPopupSummerWatermelonFourStart,
                          .album = UINameConst::UIPopupSummerWatermelonFourlustrated,
                          .newLevel = UINameConst::UISummerWatermelonFourReward,
                          .end = UINameConst::UIPopupSummerWatermelonFourEnd,
                          .help = UINameConst::UIPopupSummerWatermelonFourGiftHelp,
                          .gift = UINameConst::UIPopupSummerWatermelonFourGift,
                          .prizes = UINameConst::UIPopupSummerWatermelonRewardDetails},
              .popUps = {.ended = "Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowUnCollectRewardsUI",
                         .start = "Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowStartView",
                         .package = "Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowPackagePopupEachDay"},
              .home = {"Dc_HomeWatermellonFour",
                       "Prefabs/Activity/SummerWatermelonNormalFour/DynamicHome_SummerWatermelonNormal"},
              .board = {"Dc_GameWatermellonFour",
                        "Prefabs/Activity/SummerWatermelonNormalFour/DynamicGame_SummerWatermelonNormal"},
              .giftButton = "Root/DynamicHome_SummerWatermelonGift",
              .lessons = {.first = 3400, .last = 3407, .guideType = 15},
              .compost = SumerWatermelonFourDeleteItem,
              .options = {"Four", "夏日西瓜4", /*resetTeachesAgain=*/true},
          },
          {
              .records = &StorageHome::summerWatermelon4,
              .sheets = []() -> const MelonCellarSheets& { return SummerWatermelonFourConfigManager::Instance(); },
              .board = MergeBoardEnum::SummerWatermelonFour,
              .hoe = UserData::Hoe,
              .marble = UserData::GreenMine,
              .marbleLine = 22044,
              .hoeWon = Protocol::ITEM_CHANGE_REASON_SUMMER_FOUR_HAMMER_GET,
              .hoeUsed = Protocol::ITEM_CHANGE_REASON_SUMMER_FOUR_HAMMER_USE,
              .prizeWon = Protocol::ITEM_CHANGE_REASON_SUMMER_FOUR_POINT_GET,
              .opened = Protocol::GAME_EVENT_SUMMER_FOUR_PROGRESS,
              .level = SumerWatermelonFourMainDes,
              .prize = UIPopupSummerWatermelonFourMainRward,
              .options = {"修改铲子", "SummerLineId", "SetSummerWatermelonExp", "GetSummerWatermelonFourExp"},
          }) {}

SummerWatermelonSixModel::SummerWatermelonSixModel()
    : MelonCellarModel(
          {
              .event = {.key = "melon6",
                        .type = "OPS_EVENT_TYPE_SUMMER_WATERMELON_6",
                        .unlock = FuncUnlockType::SummerWatermelonTwo,
                        .loadSheets = LoadSheets<SummerWatermelonSixConfigManager>,
                        .endReason = {Protocol::ITEM_CHANGE_REASON_SUMMER_TWO_GET}},
              .sheetsPath = SummerWatermelonSixConfigManager::path,
              .product = eProductType::SummerWatermelonSix,
              .sellsPair = [] { return true; },
              .packageCoolTimeKey = "SummerWatermelonPackage3",
              .packReason = {Protocol::ITEM_CHANGE_REASON_SUMMER_SIX_BUNDLE_GET},
              .albumReason = ReasonOfFind(Protocol::ITEM_CHANGE_REASON_SUMMER_SIX_COLLECTION_GET),
              .itemCame = &EventEnum::SUMMER_WATERMELON_SIX_GUIDE,
              .orderToken = OrderToken::WatermelonSix,
              .orderBadge = OrderBadgeKind::WatermelonSix,
              .tokens = {UserData::Hoe_Six},
              .windows = {.main = UINameConst::UIPopupSummerWatermelonSixMain,
                          .start = UINameConst::UIPopupSummerWatermelonSixStart,
                          .album = UINameConst::UIPopupSummerWatermelonSixlustrated,
                          .newLevel = UINameConst::UISummerWatermelonSixReward,
                          .end = UINameConst::UIPopupSummerWatermelonSixEnd,
                          .help = UINameConst::UIPopupSummerWatermelonSixGiftHelp,
                          .gift = UINameConst::UIPopupSummerWatermelonSixGift,
                          .pair = UINameConst::UIPopupSummerWatermelonSixOneAndOne,
                          .prizes = UINameConst::UIPopupSummerWatermelonSixRewardDetails},
              .popUps = {.ended = "Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowUnCollectRewardsUI",
                         .start = "Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowStartView",
                         .package = "Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowPackagePopupEachDay"},
              .home = {"Dc_HomeWatermellonSix",
                       "Prefabs/Activity/SummerWatermelonNormalSix/DynamicHome_SummerWatermelonNormal"},
              .board = {"Dc_GameWatermellonSix",
                        "Prefabs/Activity/SummerWatermelonNormalSix/DynamicGame_SummerWatermelonNormal"},
              .giftButton = "Root/DynamicHome_SummerWatermeOneAndOne",
              .lessons = {.first = 4200, .last = 4207, .guideType = 17},
              .compost = SumerWatermelonSixDeleteItem,
              .options = {"Six", "夏日西瓜6", /*resetTeachesAgain=*/true},
          },
          {
              .records = &StorageHome::summerWatermelonSix,
              .sheets = []() -> const MelonCellarSheets& { return SummerWatermelonSixConfigManager::Instance(); },
              .board = MergeBoardEnum::SummerWatermelonSix,
              .hoe = UserData::Hoe_Six,
              .marble = UserData::GreenMine_Six,
              .marbleLine = 22074,
              .hoeWon = Protocol::ITEM_CHANGE_REASON_SUMMER_SIX_HAMMER_GET,
              .hoeUsed = Protocol::ITEM_CHANGE_REASON_SUMMER_SIX_HAMMER_USE,
              .prizeWon = Protocol::ITEM_CHANGE_REASON_SUMMER_SIX_POINT_GET,
              .opened = Protocol::GAME_EVENT_SUMMER_SIX_PROGRESS,
              .level = SumerWatermelonSixMainDes,
              .prize = UIPopupSummerWatermelonSixMainRward,
              .options = {"修改铲子数量", "SummerLineId6", "SetSummerWatermelonSixExp", "GetSummerWatermelonSixExp"},
          }) {}

}
