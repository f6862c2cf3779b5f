#include "spare/views/UIPopupExtraView.h"

#include <map>
#include <vector>

#include "framework/Singleton.h"
#include "platform/scene/Node.h"

namespace Game {

namespace {

struct ExtraViewPool : Singleton<ExtraViewPool> {
    std::vector<Ref<UIPopupExtraView>>& LiveViews(std::type_index type) {
        std::erase_if(views[type], [](const auto& view) { return !view; });
        return views[type];
    }
    std::map<std::type_index, std::vector<Ref<UIPopupExtraView>>> views;
};

}

void UIPopupExtraView::OnCreate() {
    ExtraViewPool::Instance().LiveViews(typeid(*this)).emplace_back(this);
}

bool UIPopupExtraView::CheckOpenState() {
    if (!GetNode().IsActive() || CanShow()) return false;
    onViewCanNotShow();
    return true;
}

bool UIPopupExtraView::CheckAll(std::type_index type) {
    const auto views = ExtraViewPool::Instance().LiveViews(type);  // a refresh may add and remove views
    bool anyEnded = false;
    for (const auto& view : views) anyEnded |= view && view->CheckOpenState();
    return anyEnded;
}

}
