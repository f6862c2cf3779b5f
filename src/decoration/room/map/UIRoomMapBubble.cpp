#include "decoration/room/map/UIRoomMapBubble.h"

#include <algorithm>

#include "decoration/room/map/RoomMapModel.h"
#include "decoration/room/windows/RoomWindowUtils.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/view/PlayAnimation.h"

namespace Game {

namespace {

constexpr const char* BubbleHead = "Avatar/AvatarMask/HeadIcon";
constexpr const char* DownloadPanel = "DownloadGroup/Avatar/AvatarMask/HeadIcon/DownloadBG";

}

// --- UIRoomMapBubbleGroup

void UIRoomMapBubbleGroup::SetLockState(bool isLocked) {
    Child("Lock").SetActive(isLocked);
    Child("Finish").SetActive(!isLocked);
}

void UIRoomMapBubbleGroup::SetAvatar(SpritePtr head) {
    Child<Image>(BubbleHead).SetSprite(std::move(head));
}

Routine UIRoomMapBubbleGroup::PlayAnimation(std::string stateName) {
    return CommonUtils::PlayAnimation(GetNode().Get<Animator>(), std::move(stateName), "", {});
}

// --- UIRoomMapProgress

void UIRoomMapProgress::SetProgressImmediate(float progress) {
    progress = std::clamp(progress, 0.f, 1.f);
    Child<Text>("Text").SetText(RoomWindowUtils::Percent(progress));
    Child<Image>("ProgressBG").SetFillAmount(progress);
}

void UIRoomMapProgress::SetAvatar() {
    constexpr int june = 0;
    if (SpritePtr head = RoomWindowUtils::Head(june)) Child<Image>(BubbleHead).SetSprite(head);
}

Routine UIRoomMapProgress::PlayAnimation(std::string stateName) {
    return CommonUtils::PlayAnimation(GetNode().Get<Animator>(), std::move(stateName), "", {});
}

// --- UIRoomMapBubble

void UIRoomMapBubble::OnCreate() {
    bubbleGroup = Child("BubbleGroup").Require<UIRoomMapBubbleGroup>();
    progressBar = Child("UIRoomMapProgress").Require<UIRoomMapProgress>();
}

void UIRoomMapBubble::SetBubbleState(BubbleState state) {
    bool isLocked = state == BubbleState::Locked || state == BubbleState::WaitUnLock;
    Child("BubbleGroup").SetActive(isLocked || state == BubbleState::Finished);
    Child("DownloadGroup").SetActive(state == BubbleState::NeedDownload);
    Child("WaitingGroup").SetActive(state == BubbleState::Waiting);
    Child("UIRoomMapComing").SetActive(state == BubbleState::Coming);
    Child("UIRoomMapProgress").SetActive(state == BubbleState::Decorating);
    Child(DownloadPanel).SetActive(false);
    SetLockState(isLocked);
    if (state == BubbleState::Decorating) SetDecorationProgress(houseRooms);
}

void UIRoomMapBubble::SetDecorationProgress(const Config::Ints& roomIds) {
    progressBar->SetProgressImmediate(RoomMapModel::Instance().GetProgress(roomIds));
}

void UIRoomMapBubble::SetAvatar(SpritePtr head) {
    bubbleGroup->SetAvatar(std::move(head));
    progressBar->SetAvatar();
}

void UIRoomMapBubble::SetDownloadHeadIcon(SpritePtr head) {
    Child("DownloadGroup").Child<Image>(BubbleHead).SetSprite(std::move(head));
}

void UIRoomMapBubble::ShowDownloadText() {
    Child(DownloadPanel).SetActive(true);
}

void UIRoomMapBubble::SetDownloadText(const std::string& text) {
    Child(DownloadPanel).Child<Text>("Text").SetText(text);
}

Routine UIRoomMapBubble::PlayUnlockAnimation(Callback<> onOpened) {
    const std::string appear = "appear";
    co_await bubbleGroup->PlayAnimation(appear);
    SetBubbleState(BubbleState::Decorating);
    onOpened();
    co_await progressBar->PlayAnimation(appear);
}

}
