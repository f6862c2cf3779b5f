#include "framework/Feature.h"
#include "ui/lists/PageScrollView.h"
#include "ui/lists/UIPageable.h"
#include "ui/lists/UIRenderVisible.h"
#include "ui/lists/UIReuseable.h"

namespace Game {

// Views may name these classes. A long list is a ListView (platform/widgets/ListView.h).
void AddLists(Feature&) {
    RegisterComponents<PageScrollView, UIPageable, UIRenderVisible, UIReuseable>();
}

}
