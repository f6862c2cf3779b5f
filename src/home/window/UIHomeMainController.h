#pragma once
// The home screen: the Play and Decorate buttons, two side bars, and the sub-views that lie over the lane or a room.
// It is created by the first ShowUI and only hidden while the player is on the board. Every static function can be
// called while there is no window.
//
//   UIHomeMainController::HideUI(HomeMotion::Animated);
//   UIHomeMainController::ShowUI(HomeMotion::Animated, {this, &Panel::OnHomeIsBack});
#include <map>

#include "home/window/SuperMainController.h"
#include "platform/data/OrderedMap.h"
#include "ui/widgets/AnimControlManager.h"
#include "ui/windows/Window.h"

namespace Game {

enum class HomeMotion {
    None,       // moves the whole window on or off the screen and never calls back; the groups keep their state
    Animated,   // moves the groups
    Immediate,  // the same, but the bottom bar jumps
};

class UIHomeMainController : public Window<> {
public:
    enum class UIType : int { None, Home, Theme, Room, World };
    enum class AuxUIType : int { None = -1, Top, Left, Right };

    // The bubbles that a sub-view shows over its scene.
    struct BubbleData {
        Callback<UIType> update;
        Callback<> hide;
    };

    static inline Ref<UIHomeMainController> mainController;
    static inline const Vec3 showPosition{0, 0, 0}, hidePosition{10000, 10000, 0};

    static void ShowUI(HomeMotion motion = HomeMotion::None, Callback<> endCall = {});
    static void HideUI(HomeMotion motion = HomeMotion::None, Callback<> endCall = {});
    // Moves the home group, the currency bar and the bottom bar. `endCall` runs when the bottom bar has arrived.
    void AnimShowMainUI(bool isShow, Pace pace = Pace::Animated, Callback<> endCall = {});

    // ---- Sub-views and side bars

    SuperMainController* GetMainController(UIType type) const;
    static Node* GetMainTransform(UIType type);  // the window's node, if it has that sub-view
    static SuperMainController* GetAuxController(AuxUIType type);
    static void UpdateAuixControllers();

    void AddBubbles(UIType type, BubbleData bubbles) { bubbleDatas[type] = std::move(bubbles); }
    static void UpdateBubbles();
    static void UpdateRoomBubbles();
    static void HideBubbles();

    // ---- Places

    static Node* GetRootTransform();
    Vec3 FlyPos() const;
    Node* MainPlayTransform() const;  // where items fly to on this screen
    Node* MainCardBtnParentTransform() const;

    // ---- Buttons and effects

    void OnButtonPlay(bool isMain);
    bool GoBack();  // for the back key: out of a room. Returns false at home, which has no Back button
    void RefreshBackBtn();
    void ShowOrHideChangeHouseBtn(bool isShow);
    static void PlayUnLockRoomEffect(float delay);

    void PrivateAwake() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    void NameDecorateAfterRooms();
    void AddSubViews();
    void Park(bool parked);
    Node* FindFlightTarget(int id) const;
    void OnButtonChooseRoom();
    void OnButtonMainRoom();

    std::map<UIType, Ref<SuperMainController>> mainControllers;
    OrderedMap<AuxUIType, Ref<SuperMainController>> auxiliaryControllers;
    std::map<UIType, BubbleData> bubbleDatas;
    UIType curUIType = UIType::None;
    bool isParked = false;  // at hidePosition
};

}
