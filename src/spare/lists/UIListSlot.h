#pragma once
#include <utility>

#include "platform/core/Log.h"
#include "spare/lists/UIListItem.h"

namespace Game {

// An entry's place in a UIList. It has a node and holds an item while it is near the viewport.
class UIListSlot {
public:
    explicit UIListSlot(Node* view = nullptr) : slot(view) {}

    Node* GetViewObject() const { return slot.Get(); }
    Vec3 LocalPosition() const { return slot ? slot->LocalPosition() : Vec3{}; }  // from the first row
    bool HasItem() const { return item != nullptr; }
    UIListItemBase* GetItem() const { return item; }

    void AddItem(UIListItemBase& added) {
        if (item) return Log::Error("{0}.AddContent, already has a content", "UIListSlot");
        added.SetParent(slot.Get());
        added.SetActive(true);
        item = &added;
    }
    UIListItemBase* RemoveItem() {
        if (item && item->GetViewObject()) {
            item->SetActive(false);
            item->SetParent(nullptr);
        }
        return std::exchange(item, nullptr);
    }

private:
    Ref<Node> slot;
    UIListItemBase* item = nullptr;
};

}
