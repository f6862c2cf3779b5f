#pragma once
// The entry icon of an event. A feature describes it in one row:
//
//   feature.Add(DynamicEntry::Of<Home_PigBank>("Dc_HomePigBank", EntryPlace::RightBar,
//                                              "Prefabs/Activity/PigBox/DynamicHome_PigBox",
//                                              [] { return PigBankModel::Instance().IsOpened(); }));
//
// The view is created when its screen first asks for it while the condition holds. It is named like the key and stays
// until the screen goes, so the behaviour hides it when the event closes. A home behaviour derives from Aux_ItemBase.
#include <string>
#include <string_view>

#include "liveops/entries/EntryPlaces.h"
#include "platform/core/Callback.h"
#include "platform/scene/Node.h"

namespace Game {

struct DynamicEntry {
    std::string_view key;
    EntryPlace place;
    std::string entryPath;
    const ComponentType* dynamicType = nullptr;
    Query<bool> canCreateEntry;
    Callback<Component&> onCreated;  // optional; runs after the behaviour's OnCreate, to hand it a model or an edition

    template <class Behaviour>
    static DynamicEntry Of(std::string_view key, EntryPlace place, std::string entryPath, Query<bool> canCreateEntry) {
        return {key, place, std::move(entryPath), &TypeOf<Behaviour>(), std::move(canCreateEntry), nullptr};
    }
};

// A registry row for an entry that has no entryPath, since its view is another one from run to run. When the path
// changes, a new view takes the place of the old one.
struct DynamicEntryLook {
    std::string_view key;
    Query<std::string> path;
};

// Creates and holds the view of one such row.
class ActivityDynamicEntryBase {
public:
    ActivityDynamicEntryBase(DynamicEntry entry) : entry(std::move(entry)) {}

    // These create the view if that is allowed now, and return null otherwise.
    Node* EntryObj();
    Component* Behaviour();

    Node* CreatedView() const { return view.Get(); }
    bool CanCreateEntry() const { return entry.canCreateEntry(); }
    void CreateEntry();
    void ForgetMissingView() { isViewMissing = false; }

private:
    std::string ViewPath() const;
    bool HasOtherLook() const;

    DynamicEntry entry;
    std::string shownPath;
    Ref<Node> view;
    Ref<Component> behaviour;
    bool isViewMissing = false;  // saves a search of the disk at every poll
};

}
