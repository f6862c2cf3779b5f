#pragma once
#include <memory>
#include <vector>

#include "spare/lists/UIListBase.h"

namespace Game {

// A list or grid whose content has a layout group. Every entry has a slot, and only the slots near the viewport have
// a node and hold an item of class T. The group places the first row, and the other rows follow it at even steps.
template <class T, class D>
class UIList : public UIListBase {
public:
    using UIListBase::UIListBase;

    void SetDatas(std::shared_ptr<std::vector<D>> shared) {
        datas = std::move(shared);
        BuildSlots(0);
    }
    void ClearDatas() { SetDatas(nullptr); }
    void AddDataRange(const std::vector<D>& entries) {
        if (!datas) return;
        int before = DataCount();
        datas->insert(datas->end(), entries.begin(), entries.end());
        BuildSlots(before);
    }
    // Returns null if no entry is selected.
    const D* GetSelectedData() const {
        return currentSelect >= 0 && currentSelect < DataCount() ? &(*datas)[static_cast<size_t>(currentSelect)]
                                                                 : nullptr;
    }

private:
    int DataCount() const override { return datas ? static_cast<int>(datas->size()) : 0; }
    void DropData() override { datas = nullptr; }
    std::shared_ptr<UIListItemBase> MakeItem() const override { return std::make_shared<T>(); }
    void BindItem(UIListItemBase& item, int index) const override {
        static_cast<T&>(item).ReUse((*datas)[static_cast<size_t>(index)]);
    }

    std::shared_ptr<std::vector<D>> datas;
};

}
