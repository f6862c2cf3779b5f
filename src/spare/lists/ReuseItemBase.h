#pragma once
#include <limits>
#include <string>

#include "spare/lists/ReuseScrollView.h"

namespace Game {

// The component on an item of a ReuseScrollView. A derived item fills its view in Reload, after calling the base.
class ReuseItemBase : public Component {
public:
    virtual void Reload(ReuseScrollView& list, int entry) {
        scrollview = &list;
        fbId.clear();
        index = entry;
    }
    virtual void SelfReload() {}
    int Index() const { return index; }
    ReuseScrollView* GetInfinityScrollView() const { return scrollview.Get(); }

    std::string fbId;

private:
    Ref<ReuseScrollView> scrollview;
    int index = std::numeric_limits<int>::min();
};

}
