#include "decoration/room/map/RoomMapItem.h"

#include <algorithm>
#include <memory>
#include <string>

#include "decoration/room/downloads/DownloadUtils.h"
#include "decoration/room/map/RoomMapModel.h"
#include "decoration/room/map/RoomMapNode.h"
#include "decoration/room/map/UIRoomMapController.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/RoomWindowUtils.h"
#include "game/merge/board/MergePromptManager.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "sdk/asset/RoomResSystem.h"
#include "services/abtest/ABTestManager.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/windows/TranslateLabels.h"

namespace Game {

namespace {

constexpr const char *OpenHouse = "RoomNormalBG", *BoardedHouse = "RoomLockedBG";

RoomMapModel& MapModel() {
    return RoomMapModel::Instance();
}

int NewestRoom() {
    return RoomManager::Instance().GetLastUnLockRoomId();
}

Vec2 OffsetFrom(const Config::Ints& xs, size_t x, const Config::Ints& ys, size_t y) {
    return {x < xs.size() ? static_cast<float>(xs[x]) : 0, y < ys.size() ? static_cast<float>(ys[y]) : 0};
}

}

// --- Building

void RoomMapItem::OnCreate() {
    Child<Button>("").clicked.Add({this, &RoomMapItem::HandleClick});
}

void RoomMapItem::OnDestroy() {
    if (bubble) bubble->GetNode().Destroy();
    for (const Ref<RoomMapNode>& marker : nodeList)
        if (marker) marker->GetNode().Destroy();
}

void RoomMapItem::Init(const Config::TableRoomMap& row, int unlockRoom, UIRoomMapController* map, int finishRoom) {
    config = row;
    controller = map;
    unlockRoomId = unlockRoom;
    finishRoomId = finishRoom;
    if (!config.roomIds.empty()) CreateBubble();
    if (config.roomIds.size() > 1) CreateNodes();
    UpdateBubbleState();
    if (bubbleState == BubbleState::NeedDownload && MapModel().IsCurrentRoom(config.roomIds)) CheckDownload();
}

// The offset counts from the middle of the house, wherever its pivot lies.
Node* RoomMapItem::AddPart(const char* view, Vec2 offset) {
    Node* part = Views::Create(view, &GetNode());
    if (!part) return nullptr;
    part->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    part->SetAnchoredPosition(offset);
    TranslateLabels(*part);
    return part;
}

void RoomMapItem::CreateBubble() {
    Node* view = AddPart("Home/UIRoomMapBubble", OffsetFrom(config.bubbleOffset, 0, config.bubbleOffset, 1));
    if (!view) return;
    bubble = view->Attach<UIRoomMapBubble>();
    bubble->InitData(config);
    view->Require<Button>()->clicked.Add({this, &RoomMapItem::HandleClick});
    Node* house = &GetNode();  // with its bubble
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::RoomMap, house,
                                              {.param = std::to_string(config.roomIds.front()), .topLayers = {house}});
    int avatar = ABTest::ABTestManager::IsABTestNewRole() ? config.newHeadIcon : config.headIcon;
    if (SpritePtr head = RoomWindowUtils::Head(avatar)) {
        bubble->SetAvatar(head);
        bubble->SetDownloadHeadIcon(head);
    }
}

void RoomMapItem::CreateNodes() {
    for (size_t i = 0; i < config.roomIds.size(); ++i)
        if (Node* view = AddPart("Home/UIRoomMapNode", OffsetFrom(config.nodeXOffset, i, config.nodeYOffset, i))) {
            nodeList.push_back(view->Attach<RoomMapNode>());
            nodeList.back()->Init(static_cast<int>(i), config.roomIds[i]);
        }
}

// --- State

bool RoomMapItem::Holds(int roomId) const {
    return roomId > 0 && std::ranges::count(config.roomIds, roomId) > 0;
}

bool RoomMapItem::WaitsForResources() const {
    if (MapModel().IsComingSoon(config.roomIds) || MapModel().IsResReady(config.roomIds)) return false;
    // The room that the player is working on stays within reach while the rest of its house cannot be fetched.
    bool isCutOff = hasDownloadFailed || !RoomWindowUtils::CanDownload();
    if (isCutOff && Holds(NewestRoom()) && RoomResSystem::CanShowRoom(NewestRoom())) return false;
    return MapModel().IsUnlock(config.roomIds) || Holds(RoomManager::Instance().GetNextRoomChapter(NewestRoom()));
}

BubbleState RoomMapItem::ComputeState() const {
    const Config::Ints& rooms = config.roomIds;
    if (rooms.empty()) return BubbleState::None;
    if (MapModel().IsWaitingForEvent(rooms)) return BubbleState::Locked;
    if (WaitsForResources()) return Holds(unlockRoomId) ? BubbleState::WaitUnLock : BubbleState::NeedDownload;
    if (MapModel().IsComingSoon(rooms)) return BubbleState::Coming;
    if (!MapModel().IsUnlock(rooms)) return BubbleState::Locked;
    if (Holds(unlockRoomId)) return BubbleState::WaitUnLock;
    if (Holds(NewestRoom())) return BubbleState::Decorating;
    return MapModel().IsFinish(rooms) ? BubbleState::Finished : BubbleState::Normal;
}

void RoomMapItem::UpdateBubbleState() {
    bubbleState = ComputeState();
    SetType();
}

void RoomMapItem::SetType() {
    SetNodeItemVisible(bubbleState == BubbleState::Decorating);
    bool isWaiting = bubbleState == BubbleState::WaitUnLock;
    if (bubble) bubble->SetBubbleState(isWaiting && WaitsForResources() ? BubbleState::NeedDownload : bubbleState);
    SetBoardedUp(bubbleState == BubbleState::Locked || !MapModel().IsUnlock(config.roomIds) ||
                 (isWaiting && MapModel().IsUnlockNewMapItem(unlockRoomId)));
    if (bubbleState == BubbleState::Coming || bubbleState == BubbleState::None) {
        auto gray = std::make_shared<const Material>(Material{.name = "Gray", .saturation = 0.2f, .brightness = 1.05f});
        for (const char* picture : {OpenHouse, BoardedHouse}) Child<Image>(picture).SetMaterial(gray);
    }
}

void RoomMapItem::SetBoardedUp(bool isBoardedUp) {
    Child(OpenHouse).SetActive(!isBoardedUp);
    Child(BoardedHouse).SetActive(isBoardedUp);
}

void RoomMapItem::HandleClick() {
    if (config.roomIds.empty() || bubbleState == BubbleState::Coming) return;
    if (bubbleState == BubbleState::Locked) {
        const char* tip = MapModel().IsWaitingForEvent(config.roomIds) ? "Tip_Map_HouseEvent" : "Tip_Map_HouseLocked";
        Vec3 above = GetNode().ToWorld({GetNode().LocalRect().Center().x, GetNode().LocalRect().Center().y, 0});
        MergePromptManager::Instance().ShowCommonTip(above + Vec3{0, 1, 0}, Localized(tip), /*scale=*/1);
    } else if (bubbleState == BubbleState::Decorating ||
               (bubbleState == BubbleState::NeedDownload && Holds(NewestRoom()) &&
                RoomWindowUtils::IsOnDevice(NewestRoom()))) {
        MapModel().ShowRoomView(NewestRoom());  // also while another room of the house is on its way
    } else if (bubbleState == BubbleState::NeedDownload ||
               (bubbleState == BubbleState::WaitUnLock && WaitsForResources())) {
        hasPlayerAsked = true;
        OnClickDownLoad();
    } else if (config.roomIds.size() == 1) {
        MapModel().ShowRoomView(config.roomIds.front());
    } else if (bubbleState == BubbleState::Finished) {
        if (controller) controller->HideAllFinishedNode();
        SetNodeItemVisible(true);
        if (controller && !nodeList.empty()) controller->ScrollIntoView(nodeList.front()->GetNode());
    }
}

// --- Showing

void RoomMapItem::SetNodeItemVisible(bool isVisible) {
    for (const Ref<RoomMapNode>& marker : nodeList) isVisible ? marker->Appear() : marker->Disappear();
}

void RoomMapItem::SetUIElementsVisible(bool isVisible, HouseElements elements) {
    if (elements.showBubble && bubble) {
        bubble->GetNode().SetActive(isVisible);
        if (isVisible && elements.playAnimation) bubble->GetNode().SetLocalScale(1);
    }
    if (!elements.showNodes) return;
    if (elements.playAnimation) return SetNodeItemVisible(isVisible);
    for (const Ref<RoomMapNode>& marker : nodeList) marker->SetVisible(isVisible);
}

void RoomMapItem::PlayFinishEffect(Callback<> onComplete) {
    if (!Holds(finishRoomId) || !MapModel().IsFinish(config.roomIds)) return onComplete();
    Start(this, Celebrate(std::move(onComplete)));
}

Routine RoomMapItem::Celebrate(Callback<> onComplete) {
    constexpr double seconds = 3;
    if (Node* effect = AddPart("Effects/fx_finish", {})) {
        InputLock lock(this, "a house is finished");
        AudioManager::PlaySound("sfx_map_HouseComplete");
        effect->DestroyAfter(seconds);
        co_await Seconds(seconds);
    }
    onComplete();
}

Routine RoomMapItem::Unlock() {
    InputLock lock(this, "a house is unlocked");
    co_await Seconds(0.5);
    AudioManager::PlaySound("sfx_map_HouseUnlock");
    Callback<> reveal(this, [this] {
        SetBoardedUp(false);
        if (Node* effect = AddPart("Effects/fx_house_unlock", {})) effect->DestroyAfter(2);
    });
    if (bubble) co_await bubble->PlayUnlockAnimation(reveal);
    lock.Release();
    StorySubSystem::Instance().Trigger(StoryTrigger::MapRoomUnlock, std::to_string(config.id),
                                       {this, &RoomMapItem::OnUnlockTold});
}

void RoomMapItem::OnUnlockTold(bool /*played*/) {
    UIRoomMapController::TriggerGuide();
    unlockRoomId = finishRoomId = -1;
    UpdateBubbleState();
}

// --- Downloading

void RoomMapItem::CheckAutoDownload() {
    if (bubbleState != BubbleState::WaitUnLock) return;
    hasPlayerAsked = true;
    CheckDownload();
}

void RoomMapItem::CheckDownload() {
    WaitsForResources() ? OnClickDownLoad() : OnDownloadFinished();
}

void RoomMapItem::OnClickDownLoad() {
    if (isDownloading) return;
    if (!WaitsForResources()) return OnDownloadFinished();
    if (!(hasPlayerAsked ? RoomWindowUtils::RequireNetwork() : RoomWindowUtils::CanDownload())) return;
    ClearDownloadTasks();
    currentDownloadIndex = 0;
    isDownloading = true;
    DownloadNextRoom();
}

void RoomMapItem::DownloadNextRoom() {
    if (currentDownloadIndex >= config.roomIds.size()) {
        isDownloading = false;
        return OnDownloadFinished();
    }
    DownloadUtils::DownloadRes({.owner = this,
                                .OnDownloadVersionFileFailed = {this, &RoomMapItem::OnDownloadFailed},
                                .OnDownloadResFailed = {this, &RoomMapItem::OnDownloadFailed},
                                .OnDownloadFinished = {this, &RoomMapItem::OnRoomDownloaded},
                                .OnDownloading = {this, &RoomMapItem::OnDownloading}},
                               config.roomIds[currentDownloadIndex]);
    if (bubble) bubble->ShowDownloadText();
    OnDownloading(0);
}

void RoomMapItem::OnDownloading(float rate) {
    float share = (static_cast<float>(currentDownloadIndex) + rate) / static_cast<float>(config.roomIds.size());
    if (bubble) bubble->SetDownloadText(RoomWindowUtils::Percent(share));
}

void RoomMapItem::OnRoomDownloaded() {
    ++currentDownloadIndex;
    DownloadNextRoom();
}

void RoomMapItem::OnDownloadFailed() {
    isDownloading = false;
    hasDownloadFailed = true;
    if (hasPlayerAsked) RoomWindowUtils::ShowDownloadError();
    WaitsForResources() ? SetType() : OnDownloadFinished();
}

void RoomMapItem::OnDownloadFinished() {
    if (unlocking.IsRunning()) return;
    UpdateBubbleState();
    if (Holds(unlockRoomId)) unlocking = Start(this, Unlock());
}

void RoomMapItem::ClearDownloadTasks() {
    isDownloading = false;
    for (int roomId : config.roomIds) RoomWindowUtils::CancelDownload(this, roomId);
}

}
