// Joins Pond Tidy to the game.
#include "config/global/ShopTables.h"
#include "events/hunts/pond/FishPondCleanupModel.h"
#include "events/hunts/pond/PondWindows.h"
#include "events/hunts/pond/UIFishPondCleanupMainController.h"
#include "events/kit/EventSetup.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeManager.h"
#include "platform/data/JsonValue.h"
#include "store/model/ProductKind.h"
#include "store/model/StoreModel.h"
#include "store/window/ShopHooks.h"

namespace Game {

namespace {

FishPondCleanupModel& ThePond() {
    return FishPondCleanupModel::Instance();
}

class PondOnShopShelf : public FishPondInShop {
    bool CanShowPackInStore() const override { return ThePond().IsAvailable(); }
    int64_t GetActivityLeftTime() const override { return ThePond().GetActivityLeftTime(); }
};

// Pays the next cell with lilies that it brings along.
ResList TurnInNextCell() {
    if (!ThePond().CanPlay()) return {};
    ThePond().RevealBoard();
    int cell = 0;
    while (ThePond().IsTidy(cell)) ++cell;
    const ResList rewards = ThePond().GetTurnInReward(cell);
    UserData::Instance().AddRes(UserData::Fishpond_token, ThePond().GetFishTokenCount(cell), {});
    return ThePond().TurnIn(cell, /*isUseToken=*/true) ? rewards : ResList();
}

int Describe(const std::string& what) {
    if (what == "lilies") return UserData::Instance().GetRes(UserData::Fishpond_token);
    if (what == "tidy") return ThePond().CountTidy();
    if (what == "pond") return ThePond().GetCleanupLevel() + 1;
    throw ScriptFailure("ask for lilies, tidy or pond");
}

}

void AddPondTidy(Feature& feature) {
    FishPondCleanupModel* pond = &ThePond();
    EventSetup event(feature, *pond, {.join = {pond, &FishPondCleanupModel::StartActivity}, .earn = TurnInNextCell});
    event.Window<UIPopupFishPondCleanupStartController>(UINameConst::UIPopupFishPondCleanupStart);
    event.Window<UIFishPondCleanupMainController>(UINameConst::UIFishPondCleanupMain);
    event.Window<UIPopupFishPondCleanupSubmitController>(UINameConst::UIPopupFishPondCleanupSubmit);
    event.Window<EventNotice>(UINameConst::UIPopupFishPondCleanupHelp);
    event.Window<UIPopupFishpondCleanupEndController>(UINameConst::UIPopupFishPondCleanupEnd);
    for (std::string_view window : {UINameConst::UIPopupFishPondCleanupStart, UINameConst::UIPopupFishPondCleanupSubmit,
                                    UINameConst::UIPopupFishPondCleanupHelp, UINameConst::UIPopupFishPondCleanupEnd})
        UIManager::Instance()._WindowMetaPublic(window, UIWindowLayer::Normal, /*addUIMask=*/true);
    event.PopUp("UIPopupFishPondCleanupStartController.CanShowUI", {pond, &FishPondCleanupModel::CanShowUI});
    event.EndPopUp("FishPondCleanupModel.SayGoodbye", {pond, &FishPondCleanupModel::SayGoodbye});

    EventEntry entry{.key = "Dc_HomeFishPondCleanup",
                     .view = "Prefabs/Activity/FishPondCleanup/DynamicHome_FishPondCleanup",
                     .open = {pond, &FishPondCleanupModel::OpenMainPopup},
                     .redDot = {pond, &FishPondCleanupModel::IsCanGet},
                     .tokens = {UserData::Fishpond_token}};
    event.Entry(entry);
    entry.key = "Dc_GameFishPondCleanup";
    entry.view = "Prefabs/Activity/FishPondCleanup/DynamicGame_FishPondCleanup";
    entry.isShown = {pond, &FishPondCleanupModel::HasStarted};
    event.Entry(entry);

    feature.Provide<PondOnShopShelf>();
    StoreModel::Instance().purchaseGranted.Add({pond, [pond](const Config::TableShop& row) {
                                                    if (row.productType == int(eProductType::FishPondCleanBundle))
                                                        pond->BuyCleanupPack();
                                                }});

    constexpr const char* category = "鱼塘";
    feature.ScriptKey("pond", Describe);
    feature.Option({"RestFishPondClean", category, "重置仓库整理"}, [pond] { pond->RestartRun(); });
    feature.Option(
        {"Fishpond_token", category, "修改鱼塘锩", -10},
        [](int count) { UserData::Instance().SetRes(UserData::Fishpond_token, count, {}); },
        [] { return UserData::Instance().GetRes(UserData::Fishpond_token); });
}

}
