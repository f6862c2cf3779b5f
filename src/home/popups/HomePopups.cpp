// Registers the small pop-ups of the home screen.
#include <algorithm>

#include "config/global/GlobalConfigManager.h"
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "game/economy/UserData.h"
#include "home/popups/OpinionWindows.h"
#include "home/popups/UIPopupDiamondRewardController.h"
#include "home/popups/UIPopupNoMoneyController.h"
#include "home/popups/UIPopupRVRewardController.h"
#include "home/popups/UIPopupTaskNewDayController.h"
#include "home/popups/UISkipAdsController.h"
#include "home/popups/WelcomeWindows.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "services/player/CoolingTimeManager.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// One question a day, and none before a dialogue that waits for a free screen. One without a row may wait for ever.
bool AskForALike() {
    const auto& owed = SavedHome().storyData->owedDialog;
    return !CoolingTimeManager::IsCooling(CoolingTimeManager::CDType::OtherDay, UIPopupRateUsController::coolTimeKey) &&
           std::ranges::none_of(owed,
                                [](int id) { return Config::GlobalConfigManager::GetTableStory(id) != nullptr; }) &&
           UIPopupLikeUsController::CanShowUI();
}

}

void AddHomePopups(Feature& feature) {
    feature.Window<UIPopupRateUsController>(UINameConst::UIPopupRateUs);
    feature.Add(AutoPopUp{.name = "UIPopupRateUsController.CanShowUI",
                          .popAction = UIPopupRateUsController::CanShowUI,
                          .needsNoEvent = true});
    feature.Window<UIPopupLikeUsController>(UINameConst::UIPopupLikeUs);
    feature.Add(AutoPopUp{.name = "UIPopupLikeUsController.CanShowUI", .popAction = AskForALike, .needsNoEvent = true});
    feature.Window<UIPopupWelcomeBackController>(UINameConst::UIPopupWelcomeBack, {{{UserData::Diamond, 500}}});
    feature.Window<UIPopupWelcomeController>(UINameConst::UIPopupWelcome);
    feature.Window<UIPopupDiamondRewardController>(UINameConst::UIPopupDiamondReward);
    feature.Window<UIPopupNoMoneyController>(UINameConst::UIPopupNoMoney);
    feature.Window<UISkipAdsController>(UINameConst::UISKIPADS);

    RegisterComponents<UIPopupRVRewardItem, UIPopupGoldRewardItem>();
    feature.Window<UIPopupRVRewardController>(UINameConst::UIPopupRVReward);
    SceneHooks::Instance().homeEntered.Add(HomeStep::RewardTrack, UIPopupRVRewardController::InitRvReward);
    SceneHooks::Instance().homeReturned.Add(HomeStep::RewardTrack, UIPopupRVRewardController::InitRvReward);

    feature.Window<UIPopupGoldenRewardController>(UIPopupGoldenRewardController::Path);
    feature.Window<UIPopupTaskNewDayController>(UIPopupTaskNewDayController::Path, {.day = 1});
    UIManager::Instance()._WindowMetaPublic(UIPopupGoldenRewardController::Path, UIWindowLayer::Normal,
                                            /*addUIMask=*/true);
}

}
