#pragma once
#include <vector>

#include "config/decoration/DecorationTables.h"
#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Game {

class DecoNode;

// Some places exist in several versions: area rows that name the same slot. The save says which version of a slot
// shows, and placing a look of another version switches to that one.
class DecoExtendAreaManager : public Singleton<DecoExtendAreaManager> {
public:
    using Versions = std::vector<const ::Decoration::TableAreas*>;

    void Init();  // gives each slot without a valid choice its default version

    bool IsExtendArea(int areaId) const;
    const Versions* GetExtendAreas(int slot) const { return versionsBySlot.Find(slot); }
    int GetCurrentAreaByStorage(int slot) const;  // -1 when nothing is saved
    int GetCurrentExtendArea(int areaId) const;   // the version that shows in this area's slot, or -1
    bool CanShowArea(int areaId) const { return !IsExtendArea(areaId) || GetCurrentExtendArea(areaId) == areaId; }

    void UpdateAreaShow(int slot, int areaId);
    bool ReceiveExtendArea(const DecoNode& node);  // returns true when the shown version has changed

private:
    OrderedMap<int, Versions> versionsBySlot;
};

}
