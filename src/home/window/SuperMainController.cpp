#include "home/window/SuperMainController.h"

#include "home/window/UIHomeMainController.h"

namespace Game {

UIHomeMainController* SuperMainController::mainController() const {
    return static_cast<UIHomeMainController*>(owner.Get());
}

void SuperMainController::Init(UIHomeMainController* homeWindow) {
    owner = homeWindow;
}

Node* SuperMainController::GetItem(std::string_view key, const Node* parObj) const {
    Node* node = FindObj(key, parObj);
    if (!node) Log::Error("GetItem failed, window controller name : {0},  key = {1}", TypeName(), key);
    return node;
}

}
