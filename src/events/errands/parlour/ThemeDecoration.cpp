// Joins Winter Parlour to the game.
#include <algorithm>

#include "common/time/TimeTexts.h"
#include "decoration/room/map/RoomMapModel.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "events/errands/parlour/ThemeDecorationModel.h"
#include "events/errands/parlour/UIThemeDecorationShopController.h"
#include "events/kit/EventSetup.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/score/ScoreSources.h"
#include "events/kit/views/EventNotice.h"
#include "framework/DebugPanel.h"
#include "game/orders/model/OrderEvents.h"
#include "game/orders/strip/OrderDelivery.h"
#include "platform/data/JsonValue.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Rooms.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

using Thing = ThemeDecorationModel::Thing;

class ShopOfBarn : public RoomEventShop {
    void Open() override { Parlour().OpenShopWhenQuiet(); }
};

class BarnOnMap : public RoomMapEvent {
    bool IsRunning() const override { return Parlour().IsRunning(); }
};

class PinkOrders : public ThemeDecorationEvent {
    bool IsOpened() const override { return Parlour().WantsRibbons(); }
};

class UIPopupThemeDecorationStartController : public EventNotice {
    bool ClosesWithRun() const override { return true; }
    void OnOpen() override {
        EventNotice::OnOpen();
        Node* button = &Child("Root/Button");
        GuideSubSystem::Instance().RegisterTarget(ThemeDecorationStart, button, {.topLayers = {button}});
        GuideSubSystem::Instance().Trigger(ThemeDecorationStart);
    }
    // The lesson leads on to the entry icon, and from there into the barn.
    void OnButton() override {
        const bool leadsOn = GuideSubSystem::Instance().IsTargetTypeGuide(ThemeDecorationEntrance);
        AnimCloseWindow(leadsOn ? Callback<>() : Callback<>(&Parlour(), &ThemeDecorationModel::OpenEntry));
    }
};

class ParlourIcon : public EventIcon {
    void OnBound() override {
        GuideSubSystem::Instance().RegisterTarget(ThemeDecorationEntrance, &GetNode(), {.topLayers = {&GetNode()}});
    }
};

// Gathers the ribbons for the next goods, with the furniture that stands before them.
ResList BuyNextGoods() {
    const auto& things = Config::ThemeDecorationConfigManager::Instance().StoreItemList;
    for (;;) {
        const Config::Ints& shelf = Parlour().GetCurStoreLevel().StoreItemList;
        auto next = std::ranges::find_if(shelf, [](int id) { return !Parlour().IsBought(id); });
        const Thing* thing = next == shelf.end() ? nullptr : things.Find(*next);
        if (!thing) return {};
        Parlour().AddScore(thing->Price, "Task");
        if (!Parlour().BuyStoreItem(*thing)) return {};
        if (thing->Type == Config::ThemeDecorationStoreItemType::MergeItem)
            return ResData::FromLists(thing->RewardId, thing->RewardNum);
    }
}

JsonValue DescribeParlour(const std::string& what) {
    if (what == "ribbons") return Parlour().GetScore();
    if (what == "bought") return static_cast<int>(Parlour().Storage().finishStoreItemList.Count());
    if (what == "shelf") return int{Parlour().GetCurStoreLevel().Id};
    throw ScriptFailure("ask for ribbons, bought or shelf");
}

void ResetParlour() {
    Parlour().RestartRun();
    StorageRoom* saved = RoomManager::Instance().GetStorageRoom();
    if (!saved || RoomManager::Instance().GetRoomId() != ThemeDecorationModel::ActivityRoomId) return;
    saved->isClean = saved->isFinish = saved->isPlayAnim = false;
    saved->roomNodes.Clear();
}

void AddParlourOptions(Feature& feature, EventSetup& event) {
    constexpr const char* category = "主题装修";
    const std::vector<int> lessons = {9310, 9314, 9315, 9316};
    feature.Option({"ResetThemeDecoration", category, "重置活动"}, DebugPanel::HideThen([lessons] {
                       ResetParlour();
                       EventTrials::ForgetGuideSteps(lessons);
                   }));
    event.ResetGuideOption({"ResetThemeDecorationGuide", category, "重置引导"}, lessons);
    feature.Option(
        {"SetThemeDecorationScoreCount", category, "设置分数"},
        [](int score) {
            const int change = score - Parlour().GetScore();
            change < 0 ? void(Parlour().ReduceScore(-change, "Debug")) : Parlour().AddScore(change, "Debug");
        },
        [] { return Parlour().GetScore(); });
    feature.Option(
        {"SetThemeDecorationCurWorldEndTime", category, "设置结束时间"},
        [](int seconds) { Parlour().SetTempEndTime(seconds); },
        [] { return static_cast<int>(Parlour().GetActivityLeftTime() / 1000); });
    feature.Option(
        {"SetThemeDecorationPreheatTime", category, "设置开始时间"},
        [](int seconds) { Parlour().SetPreviewLeft(seconds); },
        [] {
            const bool isPreview = Parlour().Phase() == EventPhase::Preview;
            return isPreview ? static_cast<int>(Parlour().PhaseTimeLeft() / 1000) : 0;
        });
    const auto secondsTo = [](int64_t time) {
        return static_cast<int>(std::max<int64_t>(time - APIManager::Now(), 0) / 1000);
    };
    feature.Option(
        {"SetThemeDecorationCurWorldPreEndTime", category, "设置提前结束时间"},
        [](int seconds) { Parlour().SetPreEndLeft(seconds); },
        [secondsTo] { return secondsTo(Parlour().Storage().preEndTime); });
    feature.Option(
        {"SetThemeDecorationCurWorldBuyEndTime", category, "设置购买结束时间"},
        [](int seconds) { Parlour().SetPreEndBuyLeft(seconds); },
        [secondsTo] { return secondsTo(Parlour().Storage().preEndBuyTime); });
}

}

void AddThemeDecoration(Feature& feature) {
    ThemeDecorationModel* parlour = &Parlour();
    EventSetup event(feature, *parlour, {.join = [] { Parlour().Storage().isStart = true; }, .earn = &BuyNextGoods});
    event.SkinnedWindow<UIThemeDecorationShopController>(UINameConst::UIThemeDecorationShop);
    event.SkinnedWindow<UIPopupThemeDecorationStartController>(UINameConst::UIPopupThemeDecorationStart);
    event.SkinnedWindow<EventNotice>(UINameConst::UIPopupThemeDecorationPreview);
    event.SkinnedWindow<EventNotice>(UINameConst::UIThemeDecorationHelp);
    event.SkinnedEntry<ParlourIcon>(
        {.key = "Dc_HomeThemeDecoration",
         .view = "Prefabs/Activity/ThemeDecoration/DynamicHome_ThemeDecoration",
         .open = {parlour, &ThemeDecorationModel::OpenEntry},
         .isShown = {parlour, [parlour] { return parlour->Phase() != EventPhase::Farewell || parlour->CanBuyEnd(); }},
         .redDot = {parlour, &ThemeDecorationModel::CountAffordable},
         .timeText = {parlour, [parlour] { return CommonUtils::IconTimeStr(parlour->ShownTimeLeft()); }},
         .tokens = {UserData::ThemeDeco}});
    event.PopUp("ThemeDecorationModel.CanShowStartPopup", {parlour, &ThemeDecorationModel::CanShowStartPopup});
    feature.Add(
        EventGuide{.event = GuidedEvent::ThemeDecoration, .isRunning = {parlour, &ThemeDecorationModel::IsRunning}});

    AddScoreSources(feature, *parlour,
                    {.add = {parlour, [parlour](const ScoreGain& gain) { parlour->AddScore(gain.points, "Task"); }},
                     .token = UserData::ThemeDeco,
                     .total = {parlour, &ThemeDecorationModel::GetScore},
                     .orders = {{.turn = OrderToken::ThemeDecoration,
                                 .badge = OrderBadgeKind::ThemeDecoration,
                                 .worth = &ThemeDecorationModel::GetTaskValue,
                                 .isOpen = {parlour, &ThemeDecorationModel::WantsRibbons}}}});
    OrderHooks::Instance().flights.Add(OrderFlight::ThemeDecoration,
                                       {parlour, [parlour](const ServedOrder& served) {
                                            const int ribbons = ThemeDecorationModel::GetTaskValue(*served.order);
                                            if (parlour->WantsRibbons() && ribbons > 0)
                                                OrderDelivery::FlyRewardAnim(
                                                    {UserData::ThemeDeco, ribbons},
                                                    served.BadgePosition(OrderBadgeKind::ThemeDecoration));
                                        }});
    feature.Provide<ShopOfBarn>();
    feature.Provide<BarnOnMap>();
    feature.Provide<PinkOrders>();
    feature.ScriptKey("parlour", DescribeParlour);
    AddParlourOptions(feature, event);
}

}
