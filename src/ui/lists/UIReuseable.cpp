#include "ui/lists/UIReuseable.h"

#include <vector>

#include "platform/scene/Node.h"

namespace Game {

namespace {

std::vector<Ref<Node>> cellPoolList;

}

void UIReuseable::Init(Node& childTemplate, Rect worldArea, Callback<Node&> initChild) {
    childTemplateNode = &childTemplate;
    availableRect = worldArea;
    initChildCallback = std::move(initChild);
    isUsing = false;
}

void UIReuseable::ClearPool() {
    cellPoolList.clear();
}

void UIReuseable::OnFixed() {
    constexpr double StepLength = 0.02;
    if (delayCheckDelta > 0) delayCheckDelta -= StepLength;
    if (delayCheckDelta > 0) return;
    bool inside = availableRect.Contains(GetNode().Position().XY());
    if (inside == isUsing) return;
    isUsing = inside;
    if (!inside) return cellPoolList.push_back(childNode);
    childNode = &GetReusedCell();
    initChildCallback(*childNode);
}

Node& UIReuseable::GetReusedCell() {
    std::erase_if(cellPoolList, [](const Ref<Node>& cell) { return !cell || cell->IsDestroyed(); });
    Node* cell = nullptr;
    if (cellPoolList.empty()) {
        cell = Node::Copy(*childTemplateNode, &GetNode());
        cell->SetActive(true);
    } else {
        cell = cellPoolList.back().Get();
        cellPoolList.pop_back();
        cell->SetParent(&GetNode());
    }
    cell->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    cell->SetSize(GetNode().Size());
    cell->SetLocalPosition({});
    return *cell;
}

}
