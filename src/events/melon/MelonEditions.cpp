// What the editions with two boards have of their own.
#include "events/melon/MelonEvents.h"
#include "events/melon/SummerWatermelonModel.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/abtest/ABTestManager.h"

namespace Game::UINameConst {
constexpr std::string_view UIPopupSummerWatermelonFiveMain =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveMain";
constexpr std::string_view UIPopupSummerWatermelonFiveStart =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveStart";
constexpr std::string_view UISummerWatermelonFiveReward =
    "Activity/SummerWatermelonNormalFive/UISummerWatermelonFiveReward";
constexpr std::string_view UIPopupSummerWatermelonFiveGift =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveGift";
constexpr std::string_view UIPopupSummerWatermelonFiveEnd =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveEnd";
constexpr std::string_view UIPopupSummerWatermelonFiveGiftHelp =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveGiftHelp";
constexpr std::string_view UIPopupSummerWatermelonFivelustrated =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFivelustrated";
constexpr std::string_view UIPopupSummerWatermelonFiveOneAndOne =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermeFiveOneAndOne";
constexpr std::string_view UIPopupSummerWatermelonThreeMain =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonMain";
constexpr std::string_view UIPopupSummerWatermelonThreeStart =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonStart";
constexpr std::string_view UISummerWatermelonThreeReward =
    "Activity/SummerWatermelonNormalThree/UISummerWatermelonReward";
constexpr std::string_view UIPopupSummerWatermelonThreeGift =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonGift";
constexpr std::string_view UIPopupSummerWatermelonThreeEnd =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonEnd";
constexpr std::string_view UIPopupSummerWatermelonThreeGiftHelp =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonGiftHelp";
constexpr std::string_view UIPopupSummerWatermelonThreelustrated =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonlustrated";
constexpr std::string_view UIPopupSummerWatermelonOneAndOne =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermeOneAndOne";
constexpr std::string_view UIPopupSummerWatermelonTwoMain =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonMain";
constexpr std::string_view UIPopupSummerWatermelonTwoStart =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonStart";
constexpr std::string_view UISummerWatermelonTwoReward = "Activity/SummerWatermelonNormalTwo/UISummerWatermelonReward";
constexpr std::string_view UIPopupSummerWatermelonTwoGift =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonGift";
constexpr std::string_view UIPopupSummerWatermelonTwoEnd =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonEnd";
constexpr std::string_view UIPopupSummerWatermelonTwoGiftHelp =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonGiftHelp";
constexpr std::string_view UIPopupSummerWatermelonlustrated =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonlustrated";
}

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition SumerWatermelonTwoMainDes{2320};
constexpr GuideTriggerPosition UIPopupSummerWatermelonTwoMainInfo{2322};
constexpr GuideTriggerPosition SumerWatermelonTwoDeleteItem{2323};
constexpr GuideTriggerPosition SumerWatermelonThreeMainDes{2330};
constexpr GuideTriggerPosition UIPopupSummerWatermelonThreeMainInfo{2332};
constexpr GuideTriggerPosition SumerWatermelonThreeDeleteItem{2333};
constexpr GuideTriggerPosition SumerWatermelonFiveMainDes{3700};
constexpr GuideTriggerPosition UIPopupSummerWatermelonFiveMainInfo{3702};
constexpr GuideTriggerPosition SumerWatermelonFiveDeleteItem{3703};

SummerWatermelonTwoModel::SummerWatermelonTwoModel()
    : SummerWatermelonModel(
          {
              .event = {.key = "melon2",
                        .type = "OPS_EVENT_TYPE_SUMMER_WATERMELON_TWO",
                        .unlock = FuncUnlockType::SummerWatermelonTwo,
                        .loadSheets = LoadSheets<SummerWatermelonTwoConfigManager>,
                        .endReason = {Protocol::ITEM_CHANGE_REASON_SUMMER_TWO_GET}},
              .sheetsPath = SummerWatermelonTwoConfigManager::path,
              .product = eProductType::SummerWatermelonTwo,
              .sellsPair = [] { return false; },
              .plainPackReport = "",
              .packageCoolTimeKey = "SummerWatermelonPackage2",
              .itemCame = &EventEnum::SUMMER_WATERMELON_TWO_GUIDE,
              .smallPrizeAfter = 0,
              .orderToken = OrderToken::WatermelonTwo,
              .orderBadge = OrderBadgeKind::WatermelonTwo,
              .windows = {.main = UINameConst::UIPopupSummerWatermelonTwoMain,
                          .start = UINameConst::UIPopupSummerWatermelonTwoStart,
                          .album = UINameConst::UIPopupSummerWatermelonlustrated,
                          .newLevel = UINameConst::UISummerWatermelonTwoReward,
                          .end = UINameConst::UIPopupSummerWatermelonTwoEnd,
                          .help = UINameConst::UIPopupSummerWatermelonTwoGiftHelp,
                          .gift = UINameConst::UIPopupSummerWatermelonTwoGift},
              .popUps = {.ended = "Activity.SummerWatermelonTwo.SummerWatermelonModel.CanShowUnCollectRewardsUI",
                         .start = "Activity.SummerWatermelonTwo.SummerWatermelonModel.CanShowStartView",
                         .package = "Activity.SummerWatermelonTwo.SummerWatermelonModel.CanShowPackagePopupEachDay"},
              .home = {"Dc_HomeWatermellonTwo",
                       "Prefabs/Activity/SummerWatermelonNormalTwo/DynamicHome_SummerWatermelonNormal"},
              .board = {"Dc_GameWatermellonTwo",
                        "Prefabs/Activity/SummerWatermelonNormalTwo/DynamicGame_SummerWatermelonNormal"},
              .giftHome = {"Dc_HomeWatermellonGiftTwo",
                           "Prefabs/Activity/SummerWatermelonNormalTwo/DynamicHome_SummerWatermelonGift"},
              .giftButton = "Root/DynamicHome_SummerWatermelonGift",
              .lessons = {.first = 2320, .last = 2323, .guideType = 13},
              .compost = SumerWatermelonTwoDeleteItem,
              .options = {"Two", "夏日西瓜2", /*resetTeachesAgain=*/true, /*areFew=*/true},
          },
          {
              .records = &StorageHome::summerWatermelonTwo,
              .sheets = []() -> const MelonBoardSheets& { return SummerWatermelonTwoConfigManager::Instance(); },
              .smallBoard = MergeBoardEnum::SummerWatermelonTwoMin,
              .bigBoard = MergeBoardEnum::SummerWatermelonTwoMax,
              .chain = SumerWatermelonTwoMainDes,
              .large = UIPopupSummerWatermelonTwoMainInfo,
              .chainAtStart = 121,
              .chainOpened = -50,
          }) {}

SummerWatermelonThreeModel::SummerWatermelonThreeModel()
    : SummerWatermelonModel(
          {
              .event = {.key = "melon3",
                        .type = "OPS_EVENT_TYPE_SUMMER_WATERMELON_3",
                        .unlock = FuncUnlockType::SummerWatermelonTwo,
                        .loadSheets = LoadSheets<SummerWatermelonThreeConfigManager>,
                        .endReason = {Protocol::ITEM_CHANGE_REASON_SUMMER_TWO_GET}},
              .sheetsPath = SummerWatermelonThreeConfigManager::path,
              .product = eProductType::SummerWatermelonThree,
              .sellsPair = [] { return ABTest::ABTestManager::IsABTestSummerWatermelon3Gift(); },
              .packageCoolTimeKey = "SummerWatermelonPackage3",
              .itemCame = &EventEnum::SUMMER_WATERMELON_THREE_GUIDE,
              .orderToken = OrderToken::WatermelonThree,
              .orderBadge = OrderBadgeKind::WatermelonThree,
              .windows = {.main = UINameConst::UIPopupSummerWatermelonThreeMain,
                          .start = UINameConst::UIPopupSummerWatermelonThreeStart,
                          .album = UINameConst::UIPopupSummerWatermelonThreelustrated,
                          .newLevel = UINameConst::UISummerWatermelonThreeReward,
                          .end = UINameConst::UIPopupSummerWatermelonThreeEnd,
                          .help = UINameConst::UIPopupSummerWatermelonThreeGiftHelp,
                          .gift = UINameConst::UIPopupSummerWatermelonThreeGift,
                          .pair = UINameConst::UIPopupSummerWatermelonOneAndOne},
              .popUps = {.ended = "Activity.SummerWatermelon_3.SummerWatermelonModel.CanShowUnCollectRewardsUI",
                         .start = "Activity.SummerWatermelon_3.SummerWatermelonModel.CanShowStartView",
                         .package = "Activity.SummerWatermelon_3.SummerWatermelonModel.CanShowPackagePopupEachDay"},
              .home = {"Dc_HomeWatermellonThree",
                       "Prefabs/Activity/SummerWatermelonNormalThree/DynamicHome_SummerWatermelonNormal"},
              .board = {"Dc_GameWatermellonThree",
                        "Prefabs/Activity/SummerWatermelonNormalThree/DynamicGame_SummerWatermelonNormal"},
              .giftHome = {"Dc_HomeWatermellonGiftThree",
                           "Prefabs/Activity/SummerWatermelonNormalThree/DynamicHome_SummerWatermelonGift"},
              .pairHome = {"Dc_HomeWatermellonGiftThreeOneAndOne",
                           "Prefabs/Activity/SummerWatermelonNormalThree/DynamicHome_SummerWatermeOneAndOne"},
              .giftButton = "Root/DynamicHome_SummerWatermelonGift",
              .lessons = {.first = 2330, .last = 2333, .guideType = 14},
              .compost = SumerWatermelonThreeDeleteItem,
              .options = {"Three", "夏日西瓜3"},
          },
          {
              .records = &StorageHome::summerWatermelon3,
              .sheets = []() -> const MelonBoardSheets& { return SummerWatermelonThreeConfigManager::Instance(); },
              .smallBoard = MergeBoardEnum::SummerWatermelonThreeMin,
              .bigBoard = MergeBoardEnum::SummerWatermelonThreeMax,
              .chain = SumerWatermelonThreeMainDes,
              .large = UIPopupSummerWatermelonThreeMainInfo,
              .chainAtStart = 235,
              .chainOpened = -240,
          }) {}

SummerWatermelonFiveModel::SummerWatermelonFiveModel()
    : SummerWatermelonModel(
          {
              .event = {.key = "melon5",
                        .type = "OPS_EVENT_TYPE_SUMMER_WATERMELON_5",
                        .unlock = FuncUnlockType::SummerWatermelonTwo,
                        .loadSheets = LoadSheets<SummerWatermelonFiveConfigManager>,
                        .endReason = {Protocol::ITEM_CHANGE_REASON_SUMMER_TWO_GET}},
              .sheetsPath = SummerWatermelonFiveConfigManager::path,
              .product = eProductType::SummerWatermelonFive,
              .sellsPair = [] { return true; },
              .packageCoolTimeKey = "SummerWatermelonPackage3",
              .orderToken = OrderToken::WatermelonFive,
              .orderBadge = OrderBadgeKind::WatermelonFive,
              .windows = {.main = UINameConst::UIPopupSummerWatermelonFiveMain,
                          .start = UINameConst::UIPopupSummerWatermelonFiveStart,
                          .album = UINameConst::UIPopupSummerWatermelonFivelustrated,
                          .newLevel = UINameConst::UISummerWatermelonFiveReward,
                          .end = UINameConst::UIPopupSummerWatermelonFiveEnd,
                          .help = UINameConst::UIPopupSummerWatermelonFiveGiftHelp,
                          .gift = UINameConst::UIPopupSummerWatermelonFiveGift,
                          .pair = UINameConst::UIPopupSummerWatermelonFiveOneAndOne},
              .popUps = {.ended = "Activity.SummerWatermelon_5.SummerWatermelonModel.CanShowUnCollectRewardsUI",
                         .start = "Activity.SummerWatermelon_5.SummerWatermelonModel.CanShowStartView",
                         .package = "Activity.SummerWatermelon_5.SummerWatermelonModel.CanShowPackagePopupEachDay"},
              .home = {"Dc_HomeWatermellonFive",
                       "Prefabs/Activity/SummerWatermelonNormalFive/DynamicHome_SummerWatermelonNormalFive"},
              .board = {"Dc_GameWatermellonFive",
                        "Prefabs/Activity/SummerWatermelonNormalFive/DynamicGame_SummerWatermelonNormalFive"},
              .pairHome = {"Dc_HomeWatermellonGiftFiveOneAndOne",
                           "Prefabs/Activity/SummerWatermelonNormalFive/DynamicHome_SummerWatermeFiveOneAndOne"},
              .giftButton = "Root/DynamicHome_SummerWatermeOneAndOne",
              .lessons = {.first = 3700, .last = 3703, .guideType = 16},
              .compost = SumerWatermelonFiveDeleteItem,
              .options = {"Five", "夏日西瓜5"},
          },
          {
              .records = &StorageHome::summerWatermelon5,
              .sheets = []() -> const MelonBoardSheets& { return SummerWatermelonFiveConfigManager::Instance(); },
              .smallBoard = MergeBoardEnum::SummerWatermelonFiveMin,
              .bigBoard = MergeBoardEnum::SummerWatermelonFiveMax,
              .chain = SumerWatermelonFiveMainDes,
              .large = UIPopupSummerWatermelonFiveMainInfo,
              .chainAtStart = 235,
              .chainOpened = -240,
          }) {}

}
