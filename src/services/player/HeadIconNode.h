#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

// Shows a player's head in its frame. While it shows the local player, it follows their changes of head.
//
//   HeadIconNode::BuildHeadIconNode(row.Child("Head"), HeadIconUtils::GetViewState(*racer));   // fills a placeholder
//   row.Child<HeadIconNode>("Head").SetAvatarViewState(state);   // for a view that has <HeadIcon name="Head"/>
class HeadIconNode : public Component {
public:
    static constexpr int NoFrame = AvatarViewState::NoFrame;

    // Returns a new icon without a parent, or null if its view is missing.
    static HeadIconNode* GetHeadIconNode(const AvatarViewState& state, Vec2 size, int specifyFrameId = NoFrame);
    static HeadIconNode* GetMyHeadIconNode(Vec2 size);
    // Replaces the picture and the children of `root` with an icon of its size.
    static HeadIconNode* BuildHeadIconNode(Node& root, const AvatarViewState& state, int specifyFrameId = NoFrame);
    static HeadIconNode* BuildMyHeadIconNode(Node& root);

    void SetAvatarViewState(AvatarViewState avatar, int specifyFrameId = NoFrame);
    const AvatarViewState& GetViewState() const { return viewState; }
    void UpdateHeadIcon();
    void SetSize(Vec2 size);  // scales the icon

    void OnCreate() override;

private:
    void OnChangeHeadIcon(AvatarViewState changed) { SetAvatarViewState(std::move(changed)); }

    Vec2 defaultSize{1, 1};
    AvatarViewState viewState;
    int forcedFrameId = NoFrame;
};

}
