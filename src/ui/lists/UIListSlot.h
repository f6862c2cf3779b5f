#pragma once
#include <utility>

#include "platform/core/Log.h"
#include "ui/lists/UIListItem.h"

namespace Game {

// The empty node that keeps an entry's place in a UIList. It holds an item while it is near the viewport.
class UIListSlot {
public:
    explicit UIListSlot(Node* view) : slot(view) {}

    Node* GetViewObject() const { return slot.Get(); }
    Vec3 LocalPosition() const { return slot->LocalPosition(); }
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
