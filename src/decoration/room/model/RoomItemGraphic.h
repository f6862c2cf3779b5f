#pragma once
#include <string_view>
#include <vector>

#include "decoration/room/model/RoomItem.h"
#include "platform/time/Timers.h"

namespace Platform {
class Animator;
class Drawable;
class SkeletonView;
class TouchShape;
}

namespace Game {

// The view of one room item: its pictures, touch shapes, animations and effects. It stays at its node's origin; the
// offset only places the anchor. If the view is missing, that is logged and everything else works without it.
class RoomItemGraphic : public Object {
public:
    RoomItemGraphic(RoomItem& item, Vec2 offset);

    // --- The view
    void SetItemSprite(Vec2 anchorOffset);  // loads it if necessary, and shows it
    void Clear();
    bool IsLoaded() const { return transform.Get() != nullptr; }
    Node* Transform() const { return transform.Get(); }
    bool TouchMe(Vec2 screenPoint) const;
    void SetLastRender(const std::vector<SpritePtr>& lastSprites);  // sets the picture "last" below each child

    // --- The anchor
    Vec2 Offset() const { return offset; }  // the first one
    Vec2 ScreenPos() const;
    Vec3 WorldPosition() const;
    static Vec2 ConvertOffsetToScreenPos(const Room& room, Vec2 offset);

    // --- Animations
    void PlayAnimation(std::string_view name, Callback<> animEnd = {});
    void PlayAnim();
    void PlayCleanRoomAnim(Callback<> animEnd);
    float GetChangeDifferentItemLength() const;

    // --- Effects
    void PlayEffect(bool isShow);  // restarts or stops them
    void StopEffect() { PlayEffect(false); }
    void SetPlayEffect(bool playEffect) { isAutoPlayEffect = playEffect; }

private:
    void Load();
    void AttachEffects();
    std::string_view SwitchAnimName(std::string_view name) const;
    float AnimatorTime(std::string_view state) const;
    float GetAnimationTime(std::string_view state) const;
    void BeginSpecialLogic(std::string_view name);
    void RecoverSpecialLogic();
    void OnAnimationTimeOver(const std::string& name, Callback<> animEnd);
    void Finish(const std::string& name, Callback<> animEnd);
    void PlayState(std::string_view state);
    void ChangeSkeletonLoopAnim(std::string_view name);
    void PlaySkeletonAnim(std::string_view name, bool isLoop);
    bool IsDecorated() const;

    RoomItem& item;
    Vec2 offset, anchor;
    Ref<Node> transform;
    Ref<Animator> animator;
    std::vector<Ref<TouchShape>> colliders;
    std::vector<Ref<SkeletonView>> skeletons;
    std::vector<Ref<Node>> effects;
    struct Raised {
        Ref<Drawable> drawable;
        int layer;  // to return to
    };
    std::vector<Raised> raised;
    bool isArriving = false, isAutoPlayEffect = true;
    TimerHandle completion;
};

}
