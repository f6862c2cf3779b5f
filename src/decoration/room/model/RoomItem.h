#pragma once
#include <memory>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/draw/Texture.h"

namespace Platform {
class Node;
}

namespace Game {

class Room;
class RoomItemGraphic;
class RoomNode;
struct AnimItemEffect;
struct RoomItemCfg;

// One style of a room node, or its old furniture. Its view is loaded when it is first shown. Until then it is at the
// origin, is never touched, and its animations end at once.
class RoomItem : public Object {
public:
    // The saved state of a node.
    enum class Status : int {
        Lock,
        UnLock,          // for sale
        Received,        // decorated, like all that follow
        LockAttachedAd,  // Its extra style is still to be had for a video.
        ReceivedAll,     // It has the extra style too.
    };

    RoomItem(const RoomItemCfg& viewConfig, RoomNode& node);
    ~RoomItem() override;

    const std::string& Id() const;  // "80101_2"
    bool IsOld() const;
    bool IsAttachedAd() const;
    const std::string& Controller() const;
    const std::vector<AnimItemEffect>& Effects() const;
    SpritePtr Icon() const;  // null for an old item
    RoomNode& GetNode() const { return node; }
    Room& GetRoom() const;
    static SpritePtr GetItemIcon(std::string_view itemId, int roomResId);
    static int64_t ParseNodeID(std::string_view itemId);

    // --- The anchor
    Vec2 ScreenPos() const;
    Vec3 WorldPosition() const;
    Vec2 Offset() const;

    // --- The view
    void UpdateSpriteAndOffset();  // shows it
    void PendingReceived();        // shows it growing into place
    void SaveSelection() {}        // The node's record holds the choice, so an item has nothing to save.
    void ClearGraphic();           // hides it
    bool IsReady() const { return graphic != nullptr; }
    bool TouchMe(Vec2 screenPos) const;
    RoomItemGraphic* Graphic() const { return graphic.get(); }

    // --- Animations
    // A newer timed animation of the same item drops the callback of the older one. With effects, the callback comes
    // 1.5 s after the animation.
    void OnConfirm(Callback<> animEnd = {});
    void OnChangeDifferentItem(Callback<> animEnd = {}) { OnConfirm(std::move(animEnd)); }
    void PlayCleanRoomAnim(Callback<> animEnd);
    void PlayAnim();
    void OnSelected();
    void OnNormal();
    void OnDeSelect() { OnNormal(); }
    void OnTap();
    float GetChangeDifferentItemLength() const;
    bool CanOneTimeChoice() const;  // true until the node's first confirmation

    // --- Effects
    void PlayEffect();
    void StopEffect();
    void SetPlayEffect(bool playEffect);

private:
    bool CheckParentNode(const std::string& parentItemId);

    const RoomItemCfg& graphicConfig;
    RoomNode& node;
    std::unique_ptr<RoomItemGraphic> graphic;
};

}
