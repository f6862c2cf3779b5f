#include "decoration/room/map/UIRoomMapController.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "common/view/ScrollTo.h"
#include "decoration/room/map/RoomMapItem.h"
#include "decoration/room/map/RoomMapModel.h"
#include "decoration/room/model/RoomManager.h"
#include "platform/animation/Animator.h"
#include "platform/input/Input.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/widgets/ScrollView.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

constexpr const char* MapScroll = "Root/Scroll View";
constexpr const char* MapBackButton = "Root/Scroll View/Viewport/ReturnBtn";
constexpr const char* MapBackground = "Root/Scroll View/Viewport/Content/MapBg";
constexpr const char *MapOpened = "1", *MapClosed = "2";

// Returns how far the middle of a house lies above the map's lower edge.
float HeightOnMap(const Node& house) {
    return house.LocalPosition().y + house.LocalRect().Top() - house.Size().y / 2 - house.Parent()->LocalRect().y;
}

}

void UIRoomMapController::PrivateAwake() {
    BindClick(MapBackButton, [this] { AnimCloseWindow(); });
    GetNode().Attach<TakesWindowTurn>();  // a house may be celebrating or opening its door
}

void UIRoomMapController::OnOpen() {
    BuildHouses();
    PlayEffectAndAutoDownload();
    ScrollToLastUnlockedRoom();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ROOMMAP_UI, MapOpened);
    // A player who has closed the announcement of the next room gets it again here.
    if (args.unLockRoomID < 0) RoomManager::Instance().CanUnLockNewRoom(RoomManager::Offer::InWindow);
}

void UIRoomMapController::OnCloseWindow(bool /*destroy*/) {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ROOMMAP_UI, MapClosed);
}

bool UIRoomMapController::OnBack() {
    if (Child(MapBackButton).IsActive() && !GuideSubSystem::Instance().IsShowingGuide()) AnimCloseWindow();
    return true;
}

// --- Houses

void UIRoomMapController::BuildHouses() {
    for (const Ref<RoomMapItem>& item : roomMapItems) item->RemoveNow();  // The map was open already.
    roomMapItems.clear();
    for (const Config::TableRoomMap* row : RoomMapModel::Instance().Houses()) {
        Node* spot = Child(MapBackground).Find(row->node);
        if (!spot) {
            Log::Error("The map has no spot {0}", row->node);
            continue;
        }
        roomMapItems.push_back(spot->Attach<RoomMapItem>());
        roomMapItems.back()->Init(*row, args.unLockRoomID, this, args.finishRoomID);
    }
}

RoomMapItem* UIRoomMapController::ItemOf(int roomId) const {
    auto found = std::ranges::find_if(roomMapItems, [roomId](const auto& item) { return item->Holds(roomId); });
    return found == roomMapItems.end() ? nullptr : found->Get();
}

void UIRoomMapController::PlayEffectAndAutoDownload() {
    if (RoomMapItem* finished = ItemOf(args.finishRoomID))
        finished->PlayFinishEffect({this, &UIRoomMapController::PlayAutoDownload});
    else
        PlayAutoDownload();
}

void UIRoomMapController::PlayAutoDownload() {
    if (RoomMapItem* next = ItemOf(args.unLockRoomID)) next->CheckAutoDownload();
}

// A house may finish its download while it is hidden, so all of them come back.
void UIRoomMapController::SetAllRoomItemsVisible(bool isVisible, bool playAnimation) {
    Child(MapBackButton).SetActive(isVisible);
    for (const Ref<RoomMapItem>& item : roomMapItems)
        if (isVisible || item->State() != BubbleState::Decorating)
            item->SetUIElementsVisible(isVisible, {.showBubble = true, .playAnimation = playAnimation});
}

void UIRoomMapController::HideAllFinishedNode() {
    for (const Ref<RoomMapItem>& item : roomMapItems)
        if (item->State() == BubbleState::Finished) item->SetNodeItemVisible(false);
}

// --- Scrolling

void UIRoomMapController::ScrollToLastUnlockedRoom() {
    ScrollToRoom(RoomManager::Instance().GetLastUnLockRoomId());
}

void UIRoomMapController::ScrollToRoom(int roomId) {
    constexpr float firstHouseHeight = 500, headroom = 420;
    constexpr int housesBelow = 3;
    RoomMapItem* item = ItemOf(roomId);
    auto& scroll = Child<ScrollView>(MapScroll);
    if (!item || !scroll.Content()) return;
    RebuildNow(*scroll.Content());
    float content = scroll.Content()->Size().y, viewport = scroll.Viewport()->Size().y;
    if (content <= 0 || viewport <= 0) return Log::Warning("Invalid content or viewport height");
    float range = content - viewport;
    if (range <= 0) return;

    auto heightOf = [this](auto index) { return HeightOnMap(roomMapItems[static_cast<size_t>(index)]->GetNode()); };
    auto index = std::ranges::find(roomMapItems, item, &Ref<RoomMapItem>::Get) - roomMapItems.begin();
    float position = std::clamp((firstHouseHeight - heightOf(0)) / range, 0.f, 1.f);
    if (index > housesBelow) position += std::abs(heightOf(0) - heightOf(index - housesBelow)) / range;
    // A short screen scrolls on until the house and its bubble are in view.
    float inView = (heightOf(index) + headroom - viewport) / range;
    scroll.SetVerticalPosition(std::min(std::max(position, inView), 1.f));
}

// The markers of a house lie at its foot, which may be below the screen while its roof is in view.
void UIRoomMapController::ScrollIntoView(const Node& marker) {
    auto& scroll = Child<ScrollView>(MapScroll);
    const Node& viewport = *scroll.Viewport();
    const Vec3 foot = CommonUtils::ConvertLocalPosToWorldPos(marker, CommonUtils::MoveTargetType::Bottom);
    if (viewport.ToLocal(foot).y < viewport.LocalRect().y) CommonUtils::ScrollViewMoveTarget(scroll, marker, viewport);
}

// --- The end of the opening story

void UIRoomMapController::PlayCarAni() {
    Start(this, DriveCar());
}

Routine UIRoomMapController::DriveCar() {
    InputLock lock(this, "the van drives up the map");
    auto& car = Child(MapBackground).Child<Animator>("CarSkeleton");
    car.GetNode().SetActive(true);
    car.Play(UIAnimationConst::Appear);
    co_await Seconds(car.CurrentLength());
    car.GetNode().SetActive(false);
    lock.Release();
    StorySubSystem::Instance().Trigger(StoryTrigger::CgEnd, "", {this, &UIRoomMapController::OnArrivalTold});
}

void UIRoomMapController::OnArrivalTold(bool /*played*/) {
    SetAllRoomItemsVisible(true, /*playAnimation=*/true);
    ScrollToLastUnlockedRoom();  // The player may have scrolled away during the story.
    TriggerGuide();
}

void UIRoomMapController::TriggerGuide() {
    std::string room = std::to_string(RoomManager::Instance().GetLastUnLockRoomId());
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::RoomMap, room, room);
}

}
