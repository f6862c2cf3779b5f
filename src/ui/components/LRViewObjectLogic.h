#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Node.h"

namespace Game {

// Hides the left arrow of a view of six pages on the first page and the right one on the last. The scroll view does the
// paging itself.
class LRViewObjectLogic : public Component {
public:
    static constexpr int LastPage = 5;

    int index = 0;
    Ref<Node> leftObj, rightObj;
    Query<int> snapScroll;  // returns the selected page

    void UpdateUI() {
        if (leftObj) leftObj->SetActive(index != 0);
        if (rightObj) rightObj->SetActive(index != LastPage);
    }
    void But_Left() { FollowScroll(); }
    void But_Right() { FollowScroll(); }

    void OnCopied(const CopyMap& map) override {
        map.Follow(leftObj);
        map.Follow(rightObj);
    }

private:
    void FollowScroll() {
        if (snapScroll) index = snapScroll();
        UpdateUI();
    }
};

}
