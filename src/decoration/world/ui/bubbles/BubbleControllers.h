#pragma once
// The kinds of bubbles over the nodes. NodeBubbleManager puts them on pooled views.
#include <string_view>

#include "decoration/world/camera/FollowTargetBase.h"

namespace Game {

// What all kinds share: a button with a picture, and a glow and a price that begin hidden.
class NodeBubble : public FollowTargetBase {
public:
    static constexpr std::string_view ViewPath = "Prefabs/Home/FurniturePointButton";

    void BindNode(DecoNode* value) override;  // hides the bubble until the manager shows it
    void UpdateIcon(std::string_view iconName) override;

    void OnCreate() override;
    void OnLate() override;

protected:
    virtual void OnTap() {}
};

// Stands over a node that can be bought next, and glows when the player can pay for it.
class SuggestBubbleController : public NodeBubble {
public:
    void BindNode(DecoNode* value) override;
    void UpdateStatus() override;

private:
    Vec3 KeepClear(Vec3 position) override;
    void OnTap() override;
};

// Stands over the first node of a locked area.
class LockBubbleController : public NodeBubble {
public:
    void PlayUnLockAnim(Callback<> action);
    void HideNodeBuyUI();

private:
    void OnTap() override;
};

// Starts the scene that the figures play at a node.
class PlayBubbleController : public NodeBubble {
    void OnTap() override;
};

// Marks a node for which the player has won a look.
class GetBubbleController : public NodeBubble {};

// Stands beside a building with unfinished rooms, and tells how far they are.
class RoomHelpBubbleController : public NodeBubble {
public:
    static constexpr std::string_view ViewPath = "Prefabs/Home/FurniturePointButtonHelp";

    void BindNode(DecoNode* value) override;

private:
    void OnTap() override;
};

}
