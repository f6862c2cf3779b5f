// What the four one-plus-N chains have of their own.
#include <string_view>

#include "common/events/EventEnum.h"
#include "events/offers/OfferEvents.h"
#include "events/offers/one_and_n/OneAndNModel.h"
#include "sdk/storage/records/Home.h"

namespace Game::UINameConst {
constexpr std::string_view UIPopupOneAndFour = "Activity/OneAndFour/UIPopupOneAndFour";
constexpr std::string_view UIPopupOneAndOne = "Activity/OneAndOne/UIPopupOneAndOne";
constexpr std::string_view UIPopupOneAndThree = "Activity/OneAndThree/UIPopupOneAndThree";
constexpr std::string_view UIPopupOneAndTwo = "Activity/OneAndTwo/UIPopupOneAndTwo";
}

namespace Game {

namespace {

using PayLevelRow = Config::TablePayLevelConfig;

template <class Sheets>
bool LoadChain(std::string_view json) {
    if (!LoadSheets<Sheets>(json)) return false;
    Sheets::Instance().Trim();
    return true;
}

template <class Sheets>
const OneAndNSheets& LoadedChain() {
    return Sheets::Instance();
}

}

OneAndOneModel::OneAndOneModel()
    : OneAndNModel({
          .name = "1+1",
          .event = {.key = "one_and_one",
                    .type = "OPS_EVENT_TYPE_ONE_AND_ONE",
                    .unlock = FuncUnlockType::OneAndOne,
                    .loadSheets = {LoadChain<OneAndOneConfigManager>, OneAndOneConfigManager::path}},
          .terms = {eProductType::OneAndOne, Protocol::ITEM_CHANGE_REASON_ONE_AND_ONE_GET,
                    Protocol::MERGE_CHANGE_REASON_ONE_AND_ONE_GET},
          .record = &StorageHome::oneAndOne,
          .sheets = LoadedChain<OneAndOneConfigManager>,
          .sheetsPath = OneAndOneConfigManager::path,
          .normalGroup = &PayLevelRow::GiftBagSendOneGroupId,
          .inEventGroup = &PayLevelRow::GiftBagSendOneInEventId,
          .window = UINameConst::UIPopupOneAndOne,
          .coolTimeKey = "UIPopupOneAndOneController",
          .popUp = "Activity.OneAndOne.View.UIPopupOneAndOneController.CanShowUI",
          .entryKey = "Dc_HomeOneAndOne",
          .entryView = "Prefabs/Activity/OneAndOne/DynamicHome_OneAndOne",
          .refresh = EventEnum::GIFT_BAG_SEND_ONE_PURCHASE_REFRESH,
          .analytics = {Protocol::GAME_EVENT_ONE_AND_ONE_POP, Protocol::GAME_EVENT_ONE_AND_ONE_PURCHASE,
                        Protocol::GAME_EVENT_ONE_AND_ONE_SUCCESS},
      }) {}

OneAndTwoModel::OneAndTwoModel()
    : OneAndNModel({
          .name = "1+2",
          .event = {.key = "one_and_two",
                    .type = "OPS_EVENT_TYPE_ONE_AND_TWO",
                    .unlock = FuncUnlockType::OneAndTwo,
                    .loadSheets = {LoadChain<OneAndTwoConfigManager>, OneAndTwoConfigManager::path}},
          .terms = {eProductType::OneAndTwo, Protocol::ITEM_CHANGE_REASON_ONE_AND_TWO_GET,
                    Protocol::MERGE_CHANGE_REASON_ONE_AND_TWO_GET},
          .record = &StorageHome::oneAndTwo,
          .sheets = LoadedChain<OneAndTwoConfigManager>,
          .sheetsPath = OneAndTwoConfigManager::path,
          .normalGroup = &PayLevelRow::OneAndTwoGroupId,
          .inEventGroup = &PayLevelRow::OneAndTwoInEventId,
          .window = UINameConst::UIPopupOneAndTwo,
          .coolTimeKey = "UIPopupOneAndTwoController",
          .popUp = "Activity.OneAndTwo.View.UIPopupOneAndOneController.CanShowUI",
          .entryKey = "Dc_HomeOneAndTwo",
          .entryView = "Prefabs/Activity/OneAndTwo/DynamicHome_OneAndTwo",
          .refresh = EventEnum::ONE_AND_TWO_SEND__PURCHASE_REFRESH,
          .analytics = {Protocol::GAME_EVENT_ONE_AND_TWO_POP, Protocol::GAME_EVENT_ONE_AND_TWO_PURCHASE,
                        Protocol::GAME_EVENT_ONE_AND_TWO_SUCCESS},
      }) {}

OneAndThreeModel::OneAndThreeModel()
    : OneAndNModel({
          .name = "1+3",
          .event = {.key = "one_and_three",
                    .type = "OPS_EVENT_TYPE_ONE_AND_THREE",
                    .unlock = FuncUnlockType::OneAndThree,
                    .loadSheets = {LoadChain<OneAndThreeConfigManager>, OneAndThreeConfigManager::path}},
          .terms = {eProductType::OneAndThree, Protocol::ITEM_CHANGE_REASON_ONE_AND_THREE_GET,
                    Protocol::MERGE_CHANGE_REASON_ONE_AND_THREE_GET},
          .record = &StorageHome::oneAndThree,
          .sheets = LoadedChain<OneAndThreeConfigManager>,
          .sheetsPath = OneAndThreeConfigManager::path,
          .normalGroup = &PayLevelRow::OneAndThreeGroupId,
          .inEventGroup = &PayLevelRow::OneAndThreeInEventId,
          .window = UINameConst::UIPopupOneAndThree,
          .coolTimeKey = "UIPopupOneAndThreeController",
          .popUp = "Activity.OneAndThree.UIPopupOneAndOneController.CanShowUI",
          .entryKey = "Dc_HomeOneAndThree",
          .entryView = "Prefabs/Activity/OneAndThree/DynamicHome_OneAndThree",
          .refresh = EventEnum::ONE_AND_THREE_SEND__PURCHASE_REFRESH,
          .analytics = {Protocol::GAME_EVENT_ONE_AND_THREE_POP, Protocol::GAME_EVENT_ONE_AND_THREE_PURCHASE,
                        Protocol::GAME_EVENT_ONE_AND_THREE_SUCCESS},
      }) {}

OneAndFourModel::OneAndFourModel()
    : OneAndNModel({
          .name = "1+4",
          .event = {.key = "one_and_four",
                    .type = "OPS_EVENT_TYPE_ONE_AND_FOUR",
                    .unlock = FuncUnlockType::OneAndFour,
                    .loadSheets = {LoadChain<OneAndFourConfigManager>, OneAndFourConfigManager::path}},
          .terms = {eProductType::OneAndFour, Protocol::ITEM_CHANGE_REASON_ONE_AND_FOUR_GET,
                    Protocol::MERGE_CHANGE_REASON_ONE_AND_FOUR_GET},
          .record = &StorageHome::oneAndFour,
          .sheets = LoadedChain<OneAndFourConfigManager>,
          .sheetsPath = OneAndFourConfigManager::path,
          .normalGroup = &PayLevelRow::OneAndFourGroupId,
          .inEventGroup = &PayLevelRow::OneAndFourInEventId,
          .window = UINameConst::UIPopupOneAndFour,
          .coolTimeKey = "UIPopupOneAndFourController",
          .popUp = "UIPopupOneAndFourController.CanShowUI",
          .entryKey = "Dc_HomeOneAndFour",
          .entryView = "Prefabs/Activity/OneAndFour/DynamicHome_OneAndFour",
          .refresh = EventEnum::ONE_AND_FOUR_SEND_PURCHASE_REFRESH,
          .analytics = {Protocol::GAME_EVENT_ONE_AND_FOUR_POP, Protocol::GAME_EVENT_ONE_AND_FOUR_PURCHASE,
                        Protocol::GAME_EVENT_ONE_AND_FOUR_SUCCESS},
      }) {}

}
