#include "decoration/room/map/RoomMapNode.h"

#include "decoration/room/map/RoomMapModel.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/windows/RoomWindowUtils.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "services/view/PlayAnimation.h"

namespace Game {

void RoomMapNode::Init(int index, int room) {
    roomId = room;
    GetNode().SetName("Room" + std::to_string(roomId));
    bool isUnlock = RoomManager::Instance().IsUnLock(roomId);
    Child("Root/Lock").SetActive(!isUnlock);
    Child("Root/BG1").SetActive(isUnlock && index == 0);
    Child("Root/BG2").SetActive(isUnlock && index == 1);
    RoomWindowUtils::ShowCover(Child("Root/Icon"), roomId);
    if (isUnlock)
        GetNode().Require<Button>()->clicked.Add({this, [this] { RoomMapModel::Instance().ShowRoomView(roomId); }});
    SetVisible(false);
}

void RoomMapNode::SetVisible(bool isVisible) {
    playing.Stop();
    isWanted = isVisible;
    GetNode().SetActive(isVisible);
}

void RoomMapNode::Appear() {
    if (isWanted) return;
    SetVisible(true);
    PlayAnimation("appear", {this, [this] {
                                 if (roomId == RoomManager::Instance().GetLastUnLockRoomId()) PlayHintAnimation();
                             }});
}

void RoomMapNode::Disappear() {
    if (!isWanted) return;
    isWanted = false;
    PlayAnimation("disappear", {this, [this] { GetNode().SetActive(false); }});
}

void RoomMapNode::PlayAnimation(std::string stateName, Callback<> onComplete) {
    playing.Stop();
    playing = Start(this, CommonUtils::PlayAnimation(&Child<Animator>("Root"), std::move(stateName), "",
                                                     [onComplete] { onComplete(); }));
}

void RoomMapNode::PlayHintAnimation() {
    auto& animator = Child<Animator>("Root");
    After(this, animator.CurrentLength(), [this, &animator] {
        if (isWanted) animator.Play("hint");
    });
}

}
