#pragma once
#include <algorithm>
#include <utility>
#include <vector>

namespace Platform {

// The core of the recycling lists: which view shows which index, and which views are spare. Its cost depends on the
// number of views, never on the number of items. `View` is a handle that can be null, such as Ref<Node>; spare views
// that have become null are skipped.
template <class View>
class Recycler {
public:
    struct Entry {
        int index;
        View view;
    };
    std::vector<Entry> live;  // sorted by index
    std::vector<View> spare;  // the last one is reused first

    int Count() const { return static_cast<int>(live.size()); }
    View Find(int index) const {
        auto found = LowerBound(index);
        return found != live.end() && found->index == index ? found->view : View();
    }

    void Put(int index, View view) {
        Remove(index);
        live.insert(LowerBound(index), Entry{index, std::move(view)});
    }
    View Remove(int index) {
        auto found = LowerBound(index);
        if (found == live.end() || found->index != index) return View();
        View view = found->view;
        live.erase(found);
        return view;
    }

    // Assigns a spare view to the index, or a new one from `make` if there is none.
    template <class Make>
    View Take(int index, Make make) {
        while (!spare.empty() && !spare.back()) spare.pop_back();
        if (spare.empty()) spare.push_back(make());
        View view = std::move(spare.back());
        spare.pop_back();
        Put(index, view);
        return view;
    }
    // Makes the view of the index spare and returns it, or null.
    View Release(int index) {
        View view = Remove(index);
        if (view) spare.push_back(view);
        return view;
    }

    // Calls `visit(index)` for each live index outside first..last. It may remove or release that index.
    template <class Visit>
    void ForEachOutside(int first, int last, Visit visit) {
        for (auto next = live.cbegin(); next != live.cend();) {
            int index = next->index;
            if (index < first || index > last) visit(index);
            next = LowerBound(index + 1);
        }
    }
    template <class Visit>
    void ForEach(Visit visit) {
        ForEachOutside(0, -1, visit);
    }

private:
    auto LowerBound(int index) const {
        return std::partition_point(live.begin(), live.end(), [&](const Entry& entry) { return entry.index < index; });
    }
};

}
