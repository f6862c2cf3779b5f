// What the five seasons have of their own.
#include "events/passes/BattlePassModel.h"
#include "platform/core/Format.h"
#include "sdk/storage/records/Home.h"

namespace Game {

PassNames::PassNames(int number, std::string_view word) {
    auto window = [word](std::string_view name) { return Format("Activity/BattlePass{0}/{1}", word, name); };
    main = window("UIBattlePassMain");
    reward = window("UIBattlePassReward");
    addDay = window("UIPopupBattlePassAddDay");
    buy = window("UIPopupBattlePassBuyNew1");
    upgrade = window("UIPopupBattlePassBuyNew2");
    refresh = window("UIPopupBattlePassRefresh");
    start = window("UIPopupBattlePassStart");
    end = window("UIPopupBattlePassEnd");
    endBuy = window("UIPopupBattlePassEndBuy");

    auto popUp = [number](std::string_view name) { return Format("Activity.BattlePass_{0}.{1}", number, name); };
    refreshDuePopUp = popUp("BattlePassModel.CanShowRefresh");
    endPopUp = popUp("BattlePassModel.CheckActivityEnd");
    refreshPopUp = popUp("UIPopupBattlePassRefreshController.CanShow");
    startPopUp = popUp("BattlePassModel.CanShow");

    folder = Format("Activity/BattlePass{0}/", word);
    homeKey = Format("Dc_HomeBattlePass_{0}", number);
    homeView = "Prefabs/" + folder + "DynamicHome_BattlePass";
    boardKey = Format("Dc_GameBattlePass_{0}", number);
    boardView = "Prefabs/" + folder + "DynamicGame_BattlePass";
    taskStrip = number == 1 ? "Root/TaskList/BattlePass" : Format("Root/TaskList/BattlePass_{0}", number);
    atlas = Format("BattlePass{0}Atlas", word);
    tile = number == 1 ? "Shop/ShopItemBattlePass" : Format("Shop/ShopItemBattlePass{0}", word);
}

namespace {

template <int season>
EventInfo EventOf(std::string_view key, std::string_view type) {
    return {.key = key,
            .type = type,
            .unlock = FuncUnlockType::BattlePass,
            .loadSheets = LoadSheets<BattlePassConfigManager<season>>,
            .endReason = {Protocol::ITEM_CHANGE_REASON_BP_END}};
}

template <int season>
const PassSheets& SheetsOf() {
    return BattlePassConfigManager<season>::Instance();
}

}

template <>
BattlePassSeason<1>::BattlePassSeason()
    : BattlePassModel({.number = 1,
                       .names = {1, "One"},
                       .event = EventOf<1>("pass1", "OPS_EVENT_TYPE_BATTLE_PASS"),
                       .records = &StorageHome::battlePass,
                       .sheets = SheetsOf<1>,
                       .product = BattlePassConfigManager<1>::product,
                       .buyBackKey = "battlepassend_buy",
                       .upgradeCoolTime = "battlepassbuypurchase",
                       .upgrade = PassEdition::Upgrade::SkipsLevels,
                       .isEarly = true,
                       .tilePlace = ShopTile::BattlePass}) {}

template <>
BattlePassSeason<2>::BattlePassSeason()
    : BattlePassModel({.number = 2,
                       .names = {2, "Two"},
                       .event = EventOf<2>("pass2", "OPS_EVENT_TYPE_BATTLEPASS_2"),
                       .records = &StorageHome::battlePass2,
                       .sheets = SheetsOf<2>,
                       .bus = passBus2,
                       .product = BattlePassConfigManager<2>::product,
                       .buyBackKey = "battlepass2end_buy",
                       .upgradeCoolTime = "battlepass2buypurchase",
                       .upgrade = PassEdition::Upgrade::SkipsLevels,
                       .reason = Protocol::ITEM_CHANGE_REASON_BP2,
                       .mergeEvent = Protocol::MERGE_CHANGE_REASON_BP2,
                       .isEarly = true,
                       .hasFace = false}) {}

template <>
BattlePassSeason<3>::BattlePassSeason()
    : BattlePassModel({.number = 3,
                       .names = {3, "Three"},
                       .event = EventOf<3>("pass3", "OPS_EVENT_TYPE_BATTLE_PASS_3"),
                       .records = &StorageHome::battlePass3,
                       .sheets = SheetsOf<3>,
                       .product = BattlePassConfigManager<3>::product,
                       .buyBackKey = "battlepass3end_buy",
                       .upgradeCoolTime = "battlepassbuypurchase3",
                       .tilePlace = ShopTile::BattlePassThree}) {}

template <>
BattlePassSeason<4>::BattlePassSeason()
    : BattlePassModel({.number = 4,
                       .names = {4, "Four"},
                       .event = EventOf<4>("pass4", "OPS_EVENT_TYPE_BATTLE_PASS_4"),
                       .records = &StorageHome::battlePass4,
                       .sheets = SheetsOf<4>,
                       .product = BattlePassConfigManager<4>::product,
                       .buyBackKey = "battlepass4end_buy",
                       .upgradeCoolTime = "battlepassbuypurchase4",
                       .tilePlace = ShopTile::BattlePassFour}) {}

template <>
BattlePassSeason<5>::BattlePassSeason()
    : BattlePassModel({.number = 5,
                       .names = {5, "Five"},
                       .event = EventOf<5>("pass5", "OPS_EVENT_TYPE_BATTLE_PASS_5"),
                       .records = &StorageHome::battlePass5,
                       .sheets = SheetsOf<5>,
                       .product = BattlePassConfigManager<5>::product,
                       .buyBackKey = "battlepass5end_buy",
                       .upgradeCoolTime = "battlepassbuypurchase5",
                       .tilePlace = ShopTile::BattlePassFive}) {}

}
