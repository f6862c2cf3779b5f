#include "services/player/HeadIconNode.h"

#include <utility>

#include "common/events/EventEnum.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"

namespace Game {

HeadIconNode* HeadIconNode::GetHeadIconNode(const AvatarViewState& state, Vec2 size, int specifyFrameId) {
    Node* view = Views::Create("Common/HeadIconNode");
    if (!view) return nullptr;
    auto* icon = view->Attach<HeadIconNode>();
    icon->SetSize(size);
    icon->SetAvatarViewState(state, specifyFrameId);
    return icon;
}

HeadIconNode* HeadIconNode::GetMyHeadIconNode(Vec2 size) {
    return GetHeadIconNode(HeadIconUtils::GetMyViewState(), size);
}

HeadIconNode* HeadIconNode::BuildHeadIconNode(Node& root, const AvatarViewState& state, int specifyFrameId) {
    root.DestroyChildren();
    if (auto* placeholder = root.Get<Image>()) placeholder->SetEnabled(false);
    HeadIconNode* icon = GetHeadIconNode(state, root.Size(), specifyFrameId);
    if (icon) icon->GetNode().SetParent(&root);
    return icon;
}

HeadIconNode* HeadIconNode::BuildMyHeadIconNode(Node& root) {
    return BuildHeadIconNode(root, HeadIconUtils::GetMyViewState());
}

void HeadIconNode::OnCreate() {
    defaultSize = GetNode().Size();
}

void HeadIconNode::SetAvatarViewState(AvatarViewState avatar, int specifyFrameId) {
    if (viewState.IsMe) EventEnum::UPDATE_HEAD.StopListening({this, &HeadIconNode::OnChangeHeadIcon});
    viewState = std::move(avatar);
    forcedFrameId = specifyFrameId;
    if (viewState.IsMe) EventEnum::UPDATE_HEAD.Listen({this, &HeadIconNode::OnChangeHeadIcon});
    UpdateHeadIcon();
}

void HeadIconNode::UpdateHeadIcon() {
    Child<Image>("HeadIcon").SetSprite(HeadIconUtils::GetHeadIcon(viewState));
    Child<Image>("HeadIconFrame").SetSprite(HeadIconUtils::GetHeadIconFrame(viewState, forcedFrameId));
}

void HeadIconNode::SetSize(Vec2 size) {
    GetNode().SetLocalScale({size.x / defaultSize.x, size.y / defaultSize.y, 0});
}

}
