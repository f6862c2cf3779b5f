#include "events/passes/windows/PassWindows.h"

#include "events/kit/model/EventPopUps.h"
#include "events/passes/windows/PassOffers.h"
#include "events/passes/windows/PassPopUps.h"
#include "events/passes/windows/PassShopTile.h"
#include "events/passes/windows/PassStrip.h"
#include "events/passes/windows/UIBattlePassMainController.h"
#include "platform/views/Views.h"
#include "ui/popups/GuideState.h"
#include "ui/windows/TranslateLabels.h"

namespace Game {

// --- What comes by itself

bool PassWindows::ShowStart(BattlePassModel& season) {
    const std::string& window = season.Edition().names.start;
    return season.IsStartDue() && !UIManager::Instance().GetOpenedWindowByPath(window) && IsOnDevice(window) &&
           UIManager::Instance().OpenHomeWindow(window) != nullptr;
}

bool PassWindows::ShowEnd(BattlePassModel& season) {
    const std::string& window = season.Edition().names.end;
    if (!season.IsUnlocked() || UIManager::Instance().GetOpenedWindowByPath(window)) return false;
    auto ended = season.GetRewardData();
    return ended && IsOnDevice(window) && UIManager::OpenAt<UIPopupBattlePassEndController>(window, {.season = ended});
}

bool PassWindows::ShowNewDay(BattlePassModel& season) {
    if (GuideState::Get().IsShowingGuide() || !season.Storage().isShowStart || !season.Tasks().IsRefreshDue())
        return false;
    // What was finished yesterday waits in the season's window. After a second midnight it comes by itself.
    const bool isFirstOld = season.Tasks().GetCompleteNum() > 0 && season.Tasks().AreFromEarlierDay();
    if (isFirstOld)
        UIManager::OpenAt<UIPopupBattlePassRefreshController>(season.Edition().names.refresh,
                                                              {.shows = PassTaskList::Complete, .isNewDay = true});
    season.Tasks().Refresh();
    if (!isFirstOld)
        UIManager::OpenAt<UIPopupBattlePassRefreshController>(season.Edition().names.refresh,
                                                              {.shows = PassTaskList::NewTask});
    return true;
}

bool PassWindows::ShowFinishedTasks(BattlePassModel& season) {
    return season.Tasks().GetCompleteNum() > 0 &&
           UIManager::OpenAt<UIPopupBattlePassRefreshController>(season.Edition().names.refresh);
}

void PassWindows::OpenMain(BattlePassModel& season) {
    if (!ShowStart(season)) UIManager::OpenAt<UIBattlePassMainController>(season.Edition().names.main);
}

// --- Registration

namespace {

BattlePassModel::Season SampleSeason(BattlePassModel& season) {
    constexpr int tenLevels = 550;
    season.AddScore(tenLevels - season.CurScoreRatio());
    return season.Seasons().Get(season.StorageKey());
}

void AddIcons(EventSetup& event, BattlePassModel& season) {
    const PassNames& names = season.Edition().names;
    EventEntry icon{
        .key = names.homeKey,
        .place = EntryPlace::RightBar,
        .view = names.homeView,
        .open = {&season, [&season] { PassWindows::OpenMain(season); }},
        .redDot = {&season, [&season] { return season.Tasks().GetCompleteNum() + season.CanGetRewardCount(); }}};
    event.Entry(icon);
    icon.key = names.boardKey;
    icon.place = EntryPlace::OrderStrip;
    icon.view = names.boardView;
    icon.isShown = {&season, [&season] { return season.Storage().isShowStart.Get(); }};
    event.Entry<Game_BattlePass>(icon);
}

void AddShopTile(Feature& feature, BattlePassModel& season) {
    auto add = [&season](Node& shelf) {
        if (!UIStoreItemBattlePass::IsDue(season)) return;
        Node* tile = Views::Create(season.Edition().names.tile, &shelf);
        if (!tile) return;
        TranslateLabels(*tile);
        tile->Attach<UIStoreItemBattlePass>()->Bind(season);
    };
    feature.Add(ShopTile{season.Edition().tilePlace, {&season, add}});
}

void AddPopUps(EventSetup& event, BattlePassModel& season) {
    const PassNames& names = season.Edition().names;
    auto tries = [&season](bool (*show)(BattlePassModel&)) {
        return Query<bool>{&season, [&season, show] { return show(season); }};
    };
    event.PopUp(names.refreshDuePopUp, tries(PassWindows::ShowNewDay));
    event.EndPopUp(names.endPopUp, tries(PassWindows::ShowEnd));
    event.PopUp(names.refreshPopUp, tries(PassWindows::ShowNewDay));
    event.PopUp(names.startPopUp, tries(PassWindows::ShowStart));
}

}

void AddPassWindows(Feature& feature, EventSetup& event, BattlePassModel& season) {
    const PassNames& names = season.Edition().names;
    event.Window<UIBattlePassMainController>(names.main);
    event.Window<UIPopupBattlePassStartController>(names.start);
    event.Window<UIPopupBattlePassRefreshController>(names.refresh, {.shows = PassTaskList::NewTask});
    event.Window<UIBattlePassRewardController>(names.reward, {.points = 25});
    event.Window<UIPopupBattlePassBuyNew>(names.buy);
    event.Window<UIPopupBattlePassBuyNewUltimate>(names.upgrade);
    event.Window<UIPopupBattlePassAddDayController>(names.addDay);
    event.Window<UIPopupBattlePassEndController>(names.end, [&season] { return PassSeasonArgs{SampleSeason(season)}; });
    event.Window<UIPopupBattlePassEndBuyController>(names.endBuy,
                                                    [&season] { return PassEndBuyArgs{SampleSeason(season)}; });
    for (std::string_view window : {names.main, names.reward, names.addDay, names.refresh})
        UIManager::Instance()._WindowMetaPublic(window, UIWindowLayer::Normal, /*addUIMask=*/true);
    if (!season.Edition().hasFace) return;
    AddIcons(event, season);
    AddPopUps(event, season);
    AddShopTile(feature, season);
}

}
