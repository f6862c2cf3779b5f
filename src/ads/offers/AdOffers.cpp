// Joins the video offers to the board and the orders: the lucky bubble, the shop's parting gift and the tip.
#include "ads/offers/TipRewardModule.h"
#include "ads/offers/UIPopupLuckBubbleRvController.h"
#include "ads/offers/UIPopupShopRvController.h"
#include "ads/offers/UIPopupTipRewardMainController.h"
#include "ads/rules/AdSceneOperations.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/orders/model/OrderHooks.h"
#include "platform/data/JsonValue.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

void AddOfferOptions(Feature& feature) {
    feature.Option("tip-always", [](bool on) { TipRewardModule::Instance().IsDebugOpen = on; });
    // Only an order that pays an event's tokens brings a tip. From now on energy stands in for them in every order.
    feature.Option("tip-tokens", [](int count) {
        auto addTokens = [count](const ServedOrder&, ResList& tips) { tips.push_back({UserData::Energy, count}); };
        OrderHooks::Instance().tip.Add(OrderTip::DayLoop, Unowned(addTokens));
    });
    feature.ScriptKey("tip-time", [] { return TipRewardModule::Instance().GetCoolTime(); });
    feature.Option("lucky-bubble",
                   [](int cell) { AdSceneOperations::TryShowLuckBubbleRv(MergeBoardEnum::Main, cell); });
}

}

void AddAdOffers(Feature& feature) {
    feature.OnLoad(LoadStep::TipRewardTables, [] { TipRewardConfigManager::Instance().InitConfig(); });
    BoardHooks::Instance().videoBubbleMade.Add(
        [](MergeBoardEnum board, int cell) { AdSceneOperations::TryShowLuckBubbleRv(board, cell); });
    OrderHooks::Instance().finished.Add(
        OrderFinished::Tip, [](const ServedOrder& served) { TipRewardModule::Instance().OnServed(served); });

    feature.Window<UIPopupLuckBubbleRvController>(UINameConst::UIPopupLuckBubbleRv, {.interstitial = "sample"});
    feature.Window<UIPopupShopRvController>(UINameConst::UIPopupShopRv, {.gift = {{UserData::Energy, 15}}});
    feature.Window<UIPopupTipRewardMainController>(
        UINameConst::UIPopupTipRewardMain,
        {.headId = 101, .tip = {{UserData::Coin, 1250}, {UserData::Energy, 120}, {11005, 2}}});
    AddOfferOptions(feature);
}

}
