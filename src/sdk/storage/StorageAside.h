#pragma once
#include <utility>

#include "sdk/storage/Record.h"

namespace Sdk {

// What the player owns and the tables do not know: an update has lost its row, or a gift is newer than this version. It
// waits here, where nothing can use it up or take its place, and goes back once the row is there.
template <class T>
class StorageAside : public StorageBase {
public:
    StorageList<T> things{"things"};
    StorageList<int> places{"places"};  // of each

    // Takes what fails the test out of the list. The places begin with `firstPlace`.
    template <class Test>
    void TakeFrom(StorageList<T>& list, Test isKnown, int firstPlace = 0) {
        for (size_t i = list.Count(); i-- > 0;)
            if (!isKnown(list[i])) {
                Add(list[i], firstPlace + static_cast<int>(i));
                list.RemoveAt(i);
            }
    }
    void Add(typename StorageList<T>::Item thing, int place) {
        things.Add(std::move(thing));
        places.Add(place);
    }

    // The last one comes first, so that each list is as it was when that one left it. `putBack(thing, place)` returns
    // false for what has to wait on.
    template <class Put>
    void GiveBack(Put putBack) {
        for (size_t i = things.Count(); i-- > 0;) {
            if (things[i] && !putBack(typename StorageList<T>::Item(things[i]), places[i])) continue;
            things.RemoveAt(i);
            places.RemoveAt(i);
        }
    }
    template <class Test>
    void RemoveAll(Test isGone) {
        GiveBack([&](const auto& thing, int) { return isGone(*thing); });
    }
};

}
