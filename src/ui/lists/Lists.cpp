#include "framework/Feature.h"
#include "ui/lists/pages/PageScrollView.h"
#include "ui/lists/pages/UIPageable.h"
#include "ui/lists/pages/UIRenderVisible.h"
#include "ui/lists/pages/UIReuseable.h"

namespace Game {

// Views may name these classes. The other lists need a data source, so their windows attach them.
void AddLists(Feature&) {
    RegisterComponents<PageScrollView, UIPageable, UIRenderVisible, UIReuseable>();
}

}
