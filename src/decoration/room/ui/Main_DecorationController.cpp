#include "decoration/room/ui/Main_DecorationController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "config/NewWorld.h"
#include "config/room/TableConfigManage.h"
#include "decoration/room/map/RoomMapModel.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/ui/RoomDecorationReward.h"
#include "decoration/room/ui/UIProgress.h"
#include "decoration/room/ui/bubbles/BubbleData.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/SceneFsm.h"
#include "home/window/UIHomeMainController.h"
#include "platform/core/Random.h"
#include "platform/input/Input.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Button.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

constexpr auto BubbleTemplate = "ScreenOrigin/FurniturePointButton";
constexpr int OpensDetail = 1;  // a node's behaviour; the other one above 0 closes the close-up

}

// --- Life cycle

void Main_DecorationController::OnCreate() {
    mainController = this;
    bubbleLayer = &Child("ScreenOrigin");
    Child(BubbleTemplate).SetActive(false);
    uiSelectUI = Child("SelectUI").Attach<UIItemGroup>();
    uiSelectUI->onEvent = {this, &Main_DecorationController::OnSelectUIEvent};
    uiProgress = Child("TopGroup").Attach<UIProgress>();
    decorationReward = Child("TopGroup/Slider/Icon").Attach<RoomDecorationReward>();
    fullClose = &Child("FullScreenClose");
    fullClose->Require<Button>()->clicked.Add({this, &Main_DecorationController::CloseBubbleView});
    fullClose->SetActive(false);
    fullClose->Attach<TakesWindowTurn>();

    AnimControlManager& groups = AnimControlManager::Instance();
    groups.InitAnimControl(AnimKey::Der_Top, &Child("TopGroup"), GroupMotion::Slide, /*moveTime=*/0.35f);
    groups.InitAnimControl(AnimKey::Der_Select, &Child("SelectUI"), GroupMotion::Slide, /*moveTime=*/0.3f);
    AnimShowUIs(false, Pace::Immediate);

    EventEnum::BuildingInstall.Listen({this, &Main_DecorationController::OnBuildInstall});
    EventEnum::UserDataUpdate.Listen({this, [this](int) {
                                          for (const auto& [id, bubble] : uiBubbles) bubble->UpdateStatus();
                                      }});
    DecoManager::Instance().modeChanged.Add({this, [this](bool isWorld) { GetNode().SetActive(!isWorld); }});
}

void Main_DecorationController::Init(UIHomeMainController* homeWindow) {
    SuperMainController::Init(homeWindow);
    GetNode().SetFirstSibling();  // It catches every touch on the room, so it must lie behind the side bars.
    Screen::Changed().Add({this, [this] { After(this, 0, [this] { PlaceAllBubbles(); }); }});
    if (Config::isNewWorld()) return;
    BubbleData notice(homeWindow->GetNode(), "Root/BottomGroup/Middle/Decration", BubbleData::UIType::Room);
    homeWindow->AddBubbles(BubbleData::UIType::Room,
                           {.update = {this, [notice](BubbleData::UIType type) { notice.UpdateBubble(type); }},
                            .hide = {this, [notice] { notice.HideBubble(); }}});
}

void Main_DecorationController::OnStart() {
    if (IsBarOpen() || isGetingBox) return;
    ShowHideBubbles(false);
    ShowHideBubbles(true);
}

void Main_DecorationController::Hide() {
    uiSelectUI->OnSelectionCancelClick();
    fullClose->SetActive(false);
    ShowHideBubbles(false);
}

// --- Bubbles

bool Main_DecorationController::WantsBubble(int nodeId) const {
    RoomManager& rooms = RoomManager::Instance();
    Room& room = *rooms.CurrentInRoom();
    if (room.IsDetailRoom()) {
        const Config::Ints details = Config::TableConfigManage::GetFirstDetailNodes(room.Id());
        if (!details.empty() && (std::ranges::count(details, nodeId) > 0) != rooms.IsShowDetailRoom) return false;
    }
    RoomData& data = room.Data();
    return !rooms.IsActivityRoom() && data.GetRoomNode(nodeId) &&
           (data.GetNodeStatus(nodeId) == RoomItem::Status::UnLock || data.isRVGetAttachedNode(nodeId));
}

void Main_DecorationController::UpdateBubble() {
    const StorageRoom* saved = RoomManager::Instance().GetStorageRoom();
    if (!saved) return;
    for (const auto& [nodeId, bubble] : std::exchange(uiBubbles, {})) {
        if (WantsBubble(nodeId))
            uiBubbles[nodeId] = bubble;
        else
            bubble->GetNode().Destroy();
    }
    for (const auto& [savedId, node] : saved->roomNodes) {
        int nodeId = static_cast<int>(savedId);
        if (!WantsBubble(nodeId)) continue;
        if (!uiBubbles.Has(nodeId)) AddBubble(*RoomManager::Instance().CurrentInRoom()->Data().GetRoomNode(nodeId));
        UIBubble& bubble = *uiBubbles[nodeId];
        bubble.UpdateStatus();
        if (bubble.NodeConfig().isRvGet) continue;
        GuideSubSystem::Instance().RegisterTarget(GuideTargetType::ClickDecoNode, &bubble.GetNode(),
                                                  {.topLayers = {&bubble.GetNode()}});
    }

    std::vector<const IFDGNode*> needSimulateFDGNode;
    for (const auto& [nodeId, bubble] : uiBubbles) needSimulateFDGNode.push_back(bubble.Get());
    bubbleFdg.StartSimulatePos(needSimulateFDGNode,
                               {this, [this](int nodeId, Vec2 position) { uiBubbles[nodeId]->GlideTo(position); }});
}

void Main_DecorationController::AddBubble(const Config::TableRoomNode& row) {
    Node* view = Node::Copy(Child(BubbleTemplate), bubbleLayer.Get());
    view->SetName("FurniturePointButton");
    view->SetActive(true);
    view->EnsureCreated();
    UIBubble* bubble = view->Attach<UIBubble>();
    bubble->Init(row, {this, &Main_DecorationController::OnBubbleClick});
    uiBubbles[row.id] = bubble;
    PlaceBubble(*bubble);
}

void Main_DecorationController::PlaceBubble(UIBubble& bubble) {
    constexpr float scatter = 5;  // The layout cannot part two bubbles on the very same point.
    Room* room = RoomManager::Instance().CurrentInRoom();
    if (!room) return;
    // The home window may be parked off the screen.
    Vec3 parkedBy = SuperMainController::mainController()->GetNode().Position();
    const Node& safeArea = Child("SafeArea");
    Vec3 at = safeArea.ToLocal(ScreenToWorld(room->GetRoomNodeScreenPos(bubble.Id())) + parkedBy);
    Vec2 reach = (safeArea.Size() - bubble.GetNode().Size()) / 2;
    Random& dice = Random::Shared();
    at.x = std::clamp(at.x, -reach.x, reach.x) + dice.Float(-scatter, scatter);
    at.y = std::clamp(at.y, -reach.y, reach.y) + dice.Float(-scatter, scatter);
    bubble.JumpTo(bubbleLayer->ToLocal(safeArea.ToWorld(at)).XY());
}

// A bubble that was made during a purchase was placed for the camera of that moment.
void Main_DecorationController::PlaceAllBubbles() {
    for (const auto& [nodeId, bubble] : uiBubbles) PlaceBubble(*bubble);
    UpdateBubble();
}

void Main_DecorationController::ShowHideBubbles(bool isShow) {
    constexpr float seconds = 0.5f, stagger = 0.15f;
    if (bubbleLayer->IsActiveSelf() == isShow) return;
    bubbleLayer->SetActive(isShow);
    if (!isShow) return;
    for (const auto& [nodeId, bubble] : uiBubbles) Tween::KillOf(&bubble->GetNode());
    PlaceAllBubbles();
    int turn = 0;
    for (const auto& [nodeId, bubble] : uiBubbles) {
        bubble->GetNode().SetLocalScale(0);
        Tween::Scale(bubble->GetNode(), 1, seconds)
            .SetDelay(stagger * static_cast<float>(turn++))
            .SetEase(Ease::OutBack);
        bubble->SetArrowActive(false);
    }
}

void Main_DecorationController::ClearAllBubble() {
    if (!RoomManager::Instance().GetStorageRoom()) return;
    for (const auto& [nodeId, bubble] : std::exchange(uiBubbles, {})) bubble->GetNode().Destroy();
}

// --- Taps

void Main_DecorationController::ChoiceBubble(int roomNodeId) {
    if (const Ref<UIBubble>* bubble = uiBubbles.Find(roomNodeId))
        (*bubble)->onClick();
    else
        OnSelectUIEvent(UIItemGroup::Event::SelectionCancel, UIItemGroup::HomeUI::Show);  // Home has waited for it.
}

bool Main_DecorationController::ChooseNextPiece() {
    RoomManager& rooms = RoomManager::Instance();
    if (rooms.IsActivityRoom()) {
        const bool isForSale = RoomMapEvent::Get().IsRunning();
        if (isForSale) RoomEventShop::Get().Open();
        return isForSale;
    }
    const auto pieces = rooms.NodesForSale(rooms.CurRoomId());
    if (pieces.empty()) return false;
    const auto next = std::ranges::find_if(pieces, [this](const auto* piece) { return uiBubbles.Has(piece->id); });
    if (next == pieces.end())
        SwitchView(!rooms.IsShowDetailRoom);  // to the close-up, or out of it
    else
        ChoiceBubble((*next)->id);
    return true;
}

bool Main_DecorationController::LeaveCloseUp() {
    if (!RoomManager::Instance().IsShowDetailRoom) return false;
    if (!Input::IsLocked() && !IsBarOpen()) SwitchView(/*toDetail=*/false);
    return true;
}

void Main_DecorationController::OnBubbleClick(UIBubble&, const Config::TableRoomNode& row) {
    Room* room = RoomManager::Instance().CurrentInRoom();
    if (!room || isGetingBox || IsBarOpen() || !SceneFsm::IsAtHome()) return;
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!guide.IsShowingGuide()) GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_58);
    guide.FinishCurrent(GuideTargetType::ClickDecoNode);
    if (row.nodeBehaviour > 0)
        SwitchView(/*toDetail=*/row.nodeBehaviour == OpensDetail);
    else if (room->Data().GetNodeStatus(row.id) != RoomItem::Status::Lock)
        GoToGetBubblesView(row);
}

void Main_DecorationController::SwitchView(bool toDetail) {
    RoomManager& rooms = RoomManager::Instance();
    rooms.IsShowDetailRoom = toDetail;
    rooms.CurrentInRoom()->UpdateDetailNodesStatus(toDetail);
    ShowHideBubbles(false);
    ClearAllBubble();
    ShowHideBubbles(true);
}

void Main_DecorationController::GoToGetBubblesView(const Config::TableRoomNode& row) {
    AudioManager::PlaySound(SoundId::Install);
    if (!OpenBar(row)) return;
    AnimShowUIs(true);
    // The lesson would lead a player who cannot pay into a dead end.
    Room& room = *RoomManager::Instance().CurrentInRoom();
    if (room.Data().GetNodeStatus(row.id) == RoomItem::Status::UnLock && !row.isRvGet && RoomPurchase::CanPay(row))
        GuideSubSystem::Instance().Trigger(GuideTriggerPosition::DecoSelect);
    uiSelectUI->UpdateCancelStatus();
}

void Main_DecorationController::OnPointerUp(PointerEvent& event) {
    RoomManager& rooms = RoomManager::Instance();
    Room* room = rooms.CurrentInRoom();
    bool isTap = !event.dragging && !Input::IsLocked() && event.pressed.Get() == &Child("RoomTouch");
    if (!isTap || !room || isGetingBox || IsBarOpen() || !SceneFsm::IsAtHome() ||
        GuideSubSystem::Instance().IsShowingGuide())
        return;
    RoomNode* node = room->TapNode(event.position);
    if (!node || node->Config().nodeBehaviour > 0) return;
    RoomItem::Status status = room->Data().GetNodeStatus(node->Id());
    if (rooms.IsActivityRoom() && (status == RoomItem::Status::Received || status == RoomItem::Status::ReceivedAll))
        return;
    AudioManager::PlaySound(SoundId::FurnitureSelect);
    if (OpenBar(node->Config()) && !uiSelectUI->IsBusy()) AnimShowUIs(true);
}

void Main_DecorationController::OnBuildInstall(int nodeId) {
    Room* room = RoomManager::Instance().CurrentInRoom();
    const Config::TableRoomNode* row = room ? room->Data().GetRoomNode(nodeId) : nullptr;
    if (!row || uiSelectUI->IsBusy()) return;
    bool isThere = room->Data().GetNodeStatus(nodeId) >= RoomItem::Status::Received;
    AudioManager::PlaySound(SoundId::Install);
    if (!OpenBar(*row) || uiSelectUI->IsBusy()) return;  // A node that was given as an item installs itself.
    if (isThere) return AnimShowUIs(true);               // A later run brings it again, for another style.
    AnimShowUIs2(true);
    uiSelectUI->OnNodeBuyActivity();
}

// --- The two bars

bool Main_DecorationController::OpenBar(const Config::TableRoomNode& row) {
    uiProgress->ShowSlider(row);
    if (!uiSelectUI->SetData(&row)) return false;
    fullClose->SetActive(true);
    ShowHideBubbles(false);
    decorationReward->PlayNormalAnim();
    UIHomeMainController::HideUI(HomeMotion::Animated);
    return true;
}

void Main_DecorationController::OnSelectUIEvent(UIItemGroup::Event event, UIItemGroup::HomeUI homeUI) {
    RoomManager& rooms = RoomManager::Instance();
    fullClose->SetActive(false);
    if (Room* room = rooms.CurrentInRoom()) room->FocusOff();
    ShowHideBubbles(true);
    if (homeUI == UIItemGroup::HomeUI::Show) UIHomeMainController::ShowUI(HomeMotion::Animated);
    UIHomeMainController::UpdateRoomBubbles();
    uiProgress->SetRewardShow(false);
    bool isEventNode = event == UIItemGroup::Event::SelectionConfirm && rooms.IsActivityRoom();
    AnimShowUIs(false, Pace::Animated, {this, [isEventNode] {
                                            if (isEventNode) RoomEventShop::Get().Open();
                                        }});
}

void Main_DecorationController::CloseBubbleView() {
    uiSelectUI->OnSelectionCancelClick();
    if (!IsBarOpen()) GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_14);
}

void Main_DecorationController::AnimShowUIs(bool isShow, Pace pace, Callback<> endCall) {
    AnimControlManager::Instance().AnimShow(AnimKey::Der_Select, isShow, pace);
    AnimShowUIs2(isShow, pace, std::move(endCall));
}

void Main_DecorationController::AnimShowUIs2(bool isShow, Pace pace, Callback<> endCall) {
    AnimControlManager::Instance().AnimShow(AnimKey::Der_Top, isShow, pace, std::move(endCall));
}

// --- The room's box

void Main_DecorationController::ShowFullSlider() {
    if (!IsBarOpen()) uiProgress->ShowSlider(RoomManager::Instance().CurRoomId());  // The box is left from another day.
    uiProgress->SetSliderFull();
    uiProgress->SetCanClick(false);
}

void Main_DecorationController::ShowDecorationReward(const ResList& rewards, Callback<> endCall, Callback<> clickCall) {
    decorationReward->ShowDecorationReward(rewards, std::move(endCall), std::move(clickCall));
}

void Main_DecorationController::ResetUI() {
    isGetingBox = false;
    ShowHideBubbles(false);
    AnimShowUIs(false);
}

}
