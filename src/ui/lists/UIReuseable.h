#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Node.h"

namespace Game {

// A placeholder that has a real child only while it lies inside an area. All placeholders share one pool of children,
// so a list calls ClearPool when it closes. A pooled child stays where it is until another placeholder takes it.
class UIReuseable : public Component {
public:
    void Init(Node& childTemplate, Rect worldArea, Callback<Node&> initChild);
    static void ClearPool();

    void OnFixed() override;

private:
    Node& GetReusedCell();

    Ref<Node> childNode, childTemplateNode;
    Rect availableRect;
    bool isUsing = false;
    Callback<Node&> initChildCallback;
    double delayCheckDelta = 0.1;
};

}
