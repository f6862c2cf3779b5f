#pragma once
#include "decoration/room/ui/UIItemGroup.h"
#include "decoration/room/ui/bubbles/BubbleFDG.h"
#include "decoration/room/ui/bubbles/UIBubble.h"
#include "home/window/SuperMainController.h"
#include "platform/data/OrderedMap.h"
#include "platform/input/Pointer.h"
#include "ui/widgets/AnimControlManager.h"

namespace Game {

class RoomDecorationReward;
class UIProgress;

// The home window's sub-view over a room. It puts a bubble over every node that the player can act on, and opens the
// choice bar and the progress bar when a bubble or a piece of furniture is tapped.
class Main_DecorationController : public SuperMainController, public PointerUpReceiver {
public:
    static inline Ref<Main_DecorationController> mainController;
    bool isGetingBox = false;  // Taps do nothing while the room's box opens.

    // --- Bubbles
    void UpdateBubble();  // brings them in line with the save
    void ShowHideBubbles(bool isShow);
    void ClearAllBubble();
    void ChoiceBubble(int roomNodeId);  // as if it had been tapped
    bool ChooseNextPiece();             // the same for the first that is for sale; false if there is none
    bool LeaveCloseUp();
    const OrderedMap<int, Ref<UIBubble>>& Bubbles() const { return uiBubbles; }

    // --- The two bars
    UIItemGroup& Bar() const { return *uiSelectUI; }
    UIProgress& Progress() const { return *uiProgress; }
    bool IsBarOpen() const { return fullClose->IsActiveSelf(); }
    void CloseBubbleView();  // as a tap beside the bar does
    void AnimShowUIs(bool isShow, Pace pace = Pace::Animated, Callback<> endCall = {});
    void AnimShowUIs2(bool isShow, Pace pace = Pace::Animated, Callback<> endCall = {});  // the progress bar only

    // --- The room's box
    void ShowFullSlider();
    void ShowDecorationReward(const ResList& rewards, Callback<> endCall, Callback<> clickCall);
    void ResetUI();

    void Init(UIHomeMainController* homeWindow) override;
    void Show() override { ShowHideBubbles(true); }
    void Hide() override;
    void OnCreate() override;
    void OnStart() override;
    void OnPointerUp(PointerEvent& event) override;

private:
    bool WantsBubble(int nodeId) const;
    void AddBubble(const Config::TableRoomNode& row);
    void PlaceBubble(UIBubble& bubble);
    void PlaceAllBubbles();

    void OnBubbleClick(UIBubble& bubble, const Config::TableRoomNode& row);
    void SwitchView(bool toDetail);
    bool OpenBar(const Config::TableRoomNode& row);
    void GoToGetBubblesView(const Config::TableRoomNode& row);
    void OnBuildInstall(int nodeId);
    void OnSelectUIEvent(UIItemGroup::Event event, UIItemGroup::HomeUI homeUI);

    Ref<Node> bubbleLayer, fullClose;
    Ref<UIItemGroup> uiSelectUI;
    Ref<UIProgress> uiProgress;
    Ref<RoomDecorationReward> decorationReward;
    OrderedMap<int, Ref<UIBubble>> uiBubbles;  // by node
    BubbleFDG bubbleFdg;
};

}
