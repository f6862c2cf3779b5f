#include "decoration/world/ui/Main_WorldDecorationController.h"

#include "common/events/EventEnum.h"
#include "config/global/StoryTables.h"
#include "decoration/world/camera/LongPressArrowComponent.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/ui/DecoProgressUI.h"
#include "decoration/world/ui/DecoSelectUI.h"
#include "decoration/world/ui/StoryDayCard.h"
#include "decoration/world/views/DecoAreaGraphic.h"
#include "decoration/world/views/DecoSceneRoot.h"
#include "framework/SceneFsm.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "home/window/HomeHooks.h"
#include "platform/core/Number.h"
#include "platform/input/Input.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/popups/Unasked.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

DecoNode* SelectedNode() {
    const DecoWorld* world = DecoManager::Instance().CurrentWorld();
    return world ? world->SelectedNode : nullptr;
}

std::vector<Ref<DecoItem>> OfferedLooks(const DecoNode& node) {
    std::vector<Ref<DecoItem>> looks;
    for (DecoItem& item : node.ItemDic())
        if (&item != node.DefaultItem() && (item.IsNormalItem() || item.IsOwned())) looks.emplace_back(&item);
    return looks;
}

void HideNodeBubbles() {
    EventEnum::SHOW_BUILD_BUBBLE.Raise(/*shown=*/false, /*forceRefresh=*/false);
}

}

void Main_WorldDecorationController::OnCreate() {
    constexpr float slideSeconds = 0.35f;
    mainController = this;
    decoSelectUI = Child("SelectUI").Attach<DecoSelectUI>();
    decoProgressUI = Child("TopGroup").Attach<DecoProgressUI>();
    Child("Day").Attach<StoryDayCard>();
    fullClose = &Child("FullScreenClose");
    fullClose->Require<Button>()->clicked.Add({this, &Main_WorldDecorationController::OnFullClose});
    fullClose->SetActive(false);
    fullClose->Attach<TakesWindowTurn>();

    EventEnum::SELECT_NODE.Listen({this, &Main_WorldDecorationController::OnSelectNode});
    EventEnum::SHOW_NODE_BUY.Listen({this, &Main_WorldDecorationController::OnShowNodeBuy});
    EventEnum::HIDE_NODE_BUY.Listen({this, &Main_WorldDecorationController::OnHideNodeBuy});
    EventEnum::FocusOnSuggestNode.Listen({this, &Main_WorldDecorationController::OnFocusOnSuggestNode});
    EventEnum::SHOW_OR_HIDE_LONG_PRESS_ARROW.Listen({this, &Main_WorldDecorationController::OnLongPressArrow});

    Every(this, "TellOwedStory", 1, 1, [this] { TellOwedStory(); });

    DecoManager& deco = DecoManager::Instance();
    deco.modeChanged.Add({this, [this](bool isWorld) { GetNode().SetActive(isWorld); }});
    deco.installBegins.Add({this, [] {
                                UIHomeMainController::HideUI(HomeMotion::Animated);
                                AnimControlManager::Instance().AnimShow(AnimKey::World_BuyNode, false);
                            }});

    AnimControlManager& groups = AnimControlManager::Instance();
    groups.InitAnimControl(AnimKey::World_BuyNode, &Child("SelectUI"), GroupMotion::Slide, slideSeconds);
    groups.InitAnimControl(AnimKey::World_Top, &Child("TopGroup"), GroupMotion::Slide, slideSeconds);
    AnimShowUIs(false, Pace::Immediate);
}

void Main_WorldDecorationController::AnimShowUIs(bool isShow, Pace pace, Callback<> endCall) {
    for (AnimKey key : {AnimKey::World_BuyNode, AnimKey::World_Top})
        AnimControlManager::Instance().AnimShow(key, isShow, pace, endCall);
}

void Main_WorldDecorationController::UpdateSlider(const DecoNode& decoNode, Callback<> endCall) {
    decoProgressUI->UpdateSlider(decoNode, std::move(endCall));
}

// --- Opening

void Main_WorldDecorationController::OnShowNodeBuy() {
    if (DecoNode* node = SelectedNode()) OpenPanel(*node, /*fromFirstBuy=*/true);
}

void Main_WorldDecorationController::OnSelectNode(int /*itemId*/, bool fromFirstBuy) {
    DecoNode* node = SelectedNode();
    if (!node || !node->IsOwned() || decoSelectUI->IsBusy() || !SceneFsm::IsAtHome()) return;
    if (node->IsFinish()) {
        // A long press lets the player choose another look.
        if (!fromFirstBuy && OfferedLooks(*node).size() > 1) OpenPanel(*node, /*fromFirstBuy=*/false);
        return;
    }
    // The node is paid for, and only its look is missing.
    Status = DecoUIStatus::Decoration;
    HideNodeBubbles();
    decoSelectUI->SetData(*node, OfferedLooks(*node), /*firstBuy=*/true);
    decoSelectUI->AfterBuyNode();
}

void Main_WorldDecorationController::OpenPanel(DecoNode& node, bool fromFirstBuy) {
    if (decoSelectUI->IsBusy()) return;
    if (longPressArrow) longPressArrow->Hide();
    fullClose->SetActive(true);
    decoProgressUI->ShowSlider(node);
    AnimControlManager& groups = AnimControlManager::Instance();
    for (AnimKey key : {AnimKey::Main_Group, AnimKey::Main_Bottom, AnimKey::Main_ResBar}) groups.AnimShow(key, false);
    AnimShowUIs(true);
    decoSelectUI->SetData(node, OfferedLooks(node), fromFirstBuy);
    Status = DecoUIStatus::Decoration;
    Show();
    HideNodeBubbles();
}

// --- Closing

void Main_WorldDecorationController::OnHideNodeBuy() {
    EventEnum::UNSELECT_NODE.Post();
    DecoManager::Instance().OnNodeEndPreView();
    fullClose->SetActive(false);
    if (!decoSelectUI->IsBusy()) decoSelectUI->RestLocalData();
    decoProgressUI->SetRewardShow(false);
    AnimShowUIs(false);
    if (!SceneFsm::IsAtHome()) return;  // the way back from the board brings the buttons and the bubbles back
    UIHomeMainController::ShowUI(HomeMotion::Animated,
                                 [] { EventEnum::SHOW_BUILD_BUBBLE.Raise(/*shown=*/true, /*forceRefresh=*/true); });
}

void Main_WorldDecorationController::OnFullClose() {
    const GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.IsShowingGuide() || guide.ShieldDecoClose() || decoSelectUI->IsBusy()) return;
    DecoSelectUI::LookBack();
    OnHideNodeBuy();
}

// --- The world

// Tells what a purchase has earned and nobody has told yet: the next area's welcome, which may wait for a download, and
// whatever the end of the game has cut off. A dialogue hides the counters, so it waits for what flies to them.
void Main_WorldDecorationController::TellOwedStory() {
    if (!SceneFsm::IsAtHome() || Input::IsLocked() || !MayOpen(Unasked::Answer) ||
        CurrencyGroupManager::Instance().IsExpecting())
        return;
    // Nobody talks of the orchard in the barn, or of the bedroom in the kitchen.
    auto isReady = [](const Config::TableStory& row) {
        const auto moment = StoryTrigger(int{row.triggerPosition});
        const bool welcomes = moment == StoryTrigger::AreaUnlock;
        // Only a room behind a door owes the dialogue of its end.
        const bool isOfLane = welcomes || moment == StoryTrigger::DecoItemSuccess ||
                              moment == StoryTrigger::AfterDecoItem || moment == StoryTrigger::RoomFinish;
        if (isOfLane != DecoManager::Instance().IsInWorld) return false;
        if (moment == StoryTrigger::MapRoomUnlock) return true;  // an invitation, wherever it reaches the player
        const std::string param(row.triggerParam);               // a room's may go on behind its id
        const int place = ParseNumber<int>(param.substr(0, param.find('_'))).value_or(0);
        if (!isOfLane) return place == HomeRooms::Get().CurrentRoomId();
        return !welcomes || AreaDownloads::Get().CountMissingBundles(place) < 1;
    };
    // The camera may have been on its way to a place whose looks are offered behind the dialogue.
    auto bringBack = [](bool) {
        const AnimControlManager& groups = AnimControlManager::Instance();
        if (groups.IsShow(AnimKey::World_BuyNode) || groups.IsShow(AnimKey::Der_Select)) return;
        UIHomeMainController::ShowUI(HomeMotion::Animated);
    };
    if (StorySubSystem::Instance().TellOwed(isReady, bringBack)) UIHomeMainController::HideUI(HomeMotion::Animated);
}

void Main_WorldDecorationController::OnFocusOnSuggestNode(DecoNode* decorated) {
    constexpr float sameZoom = 0;
    if (DecoWorld* world = DecoManager::Instance().CurrentWorld())
        world->LookAtSuggestNodeCurrentCameraSize(Animate::Yes, DecoWorld::FocusTime, decorated, sameZoom);
}

void Main_WorldDecorationController::OnLongPressArrow(bool shown, Vec2 screenPos) {
    if (!longPressArrow) {
        Node* view = DecoSceneRoot::Instance().PoolManager.SpawnViewObject(LongPressArrowComponent::ViewPath);
        if (!view) return;
        view->SetParent(&GetNode());
        longPressArrow = view->Require<LongPressArrowComponent>();
    }
    shown ? longPressArrow->Show(screenPos) : longPressArrow->Hide();
}

}
