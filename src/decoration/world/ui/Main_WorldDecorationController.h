#pragma once
#include "decoration/world/model/DecoNode.h"
#include "home/window/SuperMainController.h"
#include "ui/widgets/AnimControlManager.h"

namespace Game {

class DecoProgressUI;
class DecoSelectUI;
class LongPressArrowComponent;

enum class DecoUIStatus { Hide, Normal, Decoration };

// The home window's sub-view over the lane. It opens the node panel and the area's progress bar for the node that the
// world has selected, and moves the home screen's buttons and the bubbles out of the way meanwhile.
class Main_WorldDecorationController : public SuperMainController {
public:
    static inline Ref<Main_WorldDecorationController> mainController;
    DecoUIStatus Status = DecoUIStatus::Hide;

    DecoSelectUI& Panel() const { return *decoSelectUI; }
    bool IsPanelOpen() const { return fullClose->IsActiveSelf(); }
    void OnFullClose();  // closes the panel, as a tap beside it does
    void AnimShowUIs(bool isShow, Pace pace = Pace::Animated, Callback<> endCall = {});  // the panel and the bar
    void UpdateSlider(const DecoNode& decoNode, Callback<> endCall);

    void OnCreate() override;

private:
    void OnShowNodeBuy();
    void OnSelectNode(int itemId, bool fromFirstBuy);
    void OpenPanel(DecoNode& node, bool fromFirstBuy);
    void OnHideNodeBuy();
    void TellOwedStory();
    void OnFocusOnSuggestNode(DecoNode* decorated);
    void OnLongPressArrow(bool shown, Vec2 screenPos);

    Ref<Node> fullClose;
    Ref<DecoSelectUI> decoSelectUI;
    Ref<DecoProgressUI> decoProgressUI;
    Ref<LongPressArrowComponent> longPressArrow;
};

}
