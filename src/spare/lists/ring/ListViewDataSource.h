/*
 * Makes a run that was laid out from the last item downwards continue in that direction.
 * Bottom-up, moving on from the back of the run means a lower index, so each fetch swaps its step
 * for the opposite one at the same end. With 10 items laid out as 9, 8, 7, FetchNextBackIndex
 * turns 7 into 6.
 */
#pragma once
#include "spare/lists/ring/ListView.h"

namespace Game::Lists {

// Steps its indices in reverse unless its view is a ListView that fills from the top.
class ListViewDataSource : public ScrollDataSource {
public:
    // Asked on each fetch, so a change of fill order applies at once; ListView changes the order
    // before it reloads, and the new layout already steps the right way.
    static bool IsUpDown(const OptimizeScrollView& view) {
        auto* list = dynamic_cast<const ListView*>(&view);
        return list && list->IsTopDown();
    }

    int FetchPrevFrontIndex(OptimizeScrollView& view) override {
        return IsUpDown(view) ? ScrollDataSource::FetchPrevFrontIndex(view)
                              : ScrollDataSource::FetchNextFrontIndex(view);
    }
    int FetchNextFrontIndex(OptimizeScrollView& view) override {
        return IsUpDown(view) ? ScrollDataSource::FetchNextFrontIndex(view)
                              : ScrollDataSource::FetchPrevFrontIndex(view);
    }
    int FetchPrevBackIndex(OptimizeScrollView& view) override {
        return IsUpDown(view) ? ScrollDataSource::FetchPrevBackIndex(view) : ScrollDataSource::FetchNextBackIndex(view);
    }
    int FetchNextBackIndex(OptimizeScrollView& view) override {
        return IsUpDown(view) ? ScrollDataSource::FetchNextBackIndex(view) : ScrollDataSource::FetchPrevBackIndex(view);
    }
};

}
