#pragma once
#include <string>

#include "home/window/UIHomeMainController.h"

namespace Game {

// The notice at an entry of the home screen: a new theme, or the name of a room that can be unlocked.
class BubbleData {
public:
    using UIType = UIHomeMainController::UIType;
    enum class ShowType { none, normal, unlock };

    BubbleData(const Node& parent, const std::string& path, UIType type);
    void ShowHideBubble(bool isShow, ShowType type = ShowType::none) const;
    void HideBubble() const { ShowHideBubble(false); }
    void UpdateBubble(UIType) const;  // goes by its own type, whichever view is shown

private:
    UIType uiType;
    Ref<Node> bubbleObj;
};

}
