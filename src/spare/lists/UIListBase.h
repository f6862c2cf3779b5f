#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "platform/scene/Layout.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Recycler.h"
#include "platform/widgets/ScrollView.h"
#include "spare/lists/UIListSlot.h"

namespace Game {

enum class UIListLayout { Vertical, Horizontal, Grid };

// The geometry and the recycling of a UIList, which do not depend on its types.
class UIListBase {
public:
    UIListBase(Node& view, std::string_view templatePath, UIListLayout layout, Object* context);
    virtual ~UIListBase() = default;

    ScrollView* GetScrollView() const { return scrollView.Get(); }
    const std::vector<UIListSlot>& Slots() const { return slots; }
    float CellSize() const { return cellSize; }
    float Spacing() const { return spacing; }
    float GetViewportSize() const;
    float GetContentSize() const;
    float GetItemPosition(int index) const;

    void Update();     // the owner calls it once a frame
    void ApplyData();  // binds the present items again
    void Select(int index);
    void Dispose();

    // A duration of 0 jumps.
    void ScrollTo(int index, float duration);
    void ScrollTo(float position, float duration);
    float GetScrollPos() const;
    void Bind(Callback<Vec2> listener);

    template <class Item>
    Item* TryGetItem(int index) const {
        return dynamic_cast<Item*>(items.Find(index).get());
    }

protected:
    virtual int DataCount() const = 0;
    virtual void DropData() = 0;
    virtual std::shared_ptr<UIListItemBase> MakeItem() const = 0;
    virtual void BindItem(UIListItemBase& item, int index) const = 0;
    void BuildSlots(int keptCount);  // the items of the first `keptCount` slots stay

    int currentSelect = -1;

private:
    bool ReadLayout();
    void MakeSlotTemplate();
    void Refresh();
    Node* TakeSlotView(int index);
    void PutItem(int index);
    void GiveBack(int index);
    Axis ScrollAxis() const { return layout == UIListLayout::Horizontal ? Axis::X : Axis::Y; }

    Ref<Object> context;
    Ref<Node> itemTemplate, slotTemplate, content;
    Ref<ScrollView> scrollView;
    UIListLayout layout;
    float cellSize = 0, spacing = 0, padding = 0, referenceSize = 0, currentTime = 0;
    int groupCount = 1;
    std::vector<UIListSlot> slots;
    std::vector<Ref<Node>> firstRow;  // the group places these, and each is the parent of the slots that follow it
    Recycler<Ref<Node>> slotViews;
    Recycler<std::shared_ptr<UIListItemBase>> items;
    bool needUpdate = false;
    Tween scrolling;
};

}
