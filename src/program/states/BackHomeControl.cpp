#include "program/states/BackHomeControl.h"

#include "common/events/EventEnum.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/Registry.h"
#include "framework/SceneHooks.h"
#include "game/progress/ProgressWindows.h"
#include "platform/App.h"
#include "platform/input/Input.h"
#include "program/states/HomeScreen.h"
#include "sdk/account/AccountManager.h"
#include "sdk/storage/records/Home.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/popups/Unasked.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

bool TriggerUnfinished(GuideTriggerPosition position) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    return !guide.isFinished(position) && guide.Trigger(position);
}

// Points at the first place that the player can mend.
bool TriggerTouchBubble() {
    constexpr auto position = GuideTriggerPosition::TouchBubble;
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const DecoWorld* world = DecoManager::Instance().CurrentWorld();
    if (!world || guide.isFinished(position)) return false;
    for (const auto& [area, nodes] : world->GetUnlockAndNotOwnedNodes())
        for (const DecoNode* node : nodes) {
            if (!node->IsOwned() && !node->CanAfford()) continue;
            if (guide.Trigger(position, std::to_string(node->Id())) ||
                guide.Trigger(position, std::to_string(node->Config().costId)))
                return true;
        }
    return false;
}

}

Routine BackHomeControl::BackHome(int doitRoomNodeId) {
    HomeScreen::UpdateSideBars();
    InputLock lock(nullptr, "the player comes home");
    if (doitRoomNodeId >= 0) {
        co_await Seconds(0.1);
        if (RoomScene* rooms = RoomScene::Find()) rooms->ChooseBubble(doitRoomNodeId);
        co_return;
    }
    co_await Seconds(0.3);
    co_await GuideLogic(Arrival::Return);
    lock.Release();
    if (MayOpen(Unasked::Answer)) co_await NewEventLogic();  // the picture may have come since the login
    Task<> popUps = AutoPopUpUIQueue::Instance().AutoPopUILogic(AutoPopUpUIQueue::AutoType::BackHome);
    co_await popUps;
    if (!GuideSubSystem::Instance().IsShowingGuide()) HomeScreen::UpdateBubbles();
}

Routine BackHomeControl::GuideLogic(Arrival arrival) {
    if (!CheckMainGuide(arrival)) {
        EventEnum::BackHomeStep.Post("guide");
        co_return;
    }
    HomeScreen::HideBubbles();
    for (std::string_view window : {UINameConst::UIPopupUnlockRoom, UINameConst::UIPopupMergeLevelTipsShow})
        UIManager::Instance().CloseWindow(window, CloseMode::Destroy);
    co_await Seconds(0.3);
    UIRoot::SetEnableEventSystem(true);
}

bool BackHomeControl::CheckMainGuide(Arrival arrival) {
    if (TriggerUnfinished(GuideTriggerPosition::EnterHome) || TriggerUnfinished(GuideTriggerPosition::DecoFinish))
        return true;
    for (const HomeGuideStep& step : Registry<HomeGuideStep>::All())
        if (step.trigger()) return true;
    if (arrival == Arrival::Login && SavedHome().isBackGame && HomeScreen::Exists()) {
        HomeScreen::PressPlay();
        return true;
    }
    return TriggerTouchBubble();
}

Routine BackHomeControl::NewEventLogic() {
    if (!AnnouncementState::Get().IsReadyToShow()) co_return;
    Ref<UIWindow> window = UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupNewEvent);
    while (window && window->IsActiveAndEnabled()) co_await NextFrame();
}

Routine BackHomeControl::LevelUpPopUIViewLogic(Callback<> action) {
    co_await EndOfFrame();
    Task<> popUps = AutoPopUpUIQueue::Instance().AutoPopUILogic(AutoPopUpUIQueue::AutoType::LevelUp, action);
    co_await popUps;
}

void BackHomeControl::BackButtonQuickApp() {
    if (UIPopupChooseProgressController::IsOpenWindow()) return;
    auto quit = [] {
        constexpr double patience = 1;  // seconds
        auto& account = AccountManager::Instance();
        Start(&account, account.SendSave(patience, App::RequestQuit));
    };
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_quit_game_tips_text"),
                                          .OKCallback = quit,
                                          .OKButtonText = Localized("question_leave"),
                                          .HasCancelButton = true,
                                          .CancelButtonText = Localized("question_stay"),
                                          .IsNoGreen = true});
}

}
