#pragma once
// Holds the entry icons by key. The home bars and the order strip poll it, and events ask it where their tokens fly.
// It knows no key until the first schedule has been applied.
#include <map>
#include <string>
#include <string_view>

#include "framework/Singleton.h"
#include "liveops/entries/ActivityDynamicEntryBase.h"

namespace Game {

class ActivityDynamicEntryManager : public Singleton<ActivityDynamicEntryManager> {
public:
    ActivityDynamicEntryManager();

    void RegisterAllDynamicEntry();  // registers the DynamicEntry rows of all features
    void RegisterDynamicEntry(std::string_view key, ActivityDynamicEntryBase entryBase);  // a known key keeps its entry

    // These create the view if its event allows that. They return null for an unknown key, or without a view.
    Node* GetDynamicEntry(std::string_view key);
    template <class T = Component>
    T* GetDynamicEntryBehaviour(std::string_view key) {
        return dynamic_cast<T*>(FindBehaviour(key));
    }
    Node* FindCreatedEntry(std::string_view key) const;  // never creates one

private:
    Component* FindBehaviour(std::string_view key);
    void ForgetMissingViews();

    std::map<std::string, ActivityDynamicEntryBase, std::less<>> entries;
};

}

extern template class Framework::Singleton<Game::ActivityDynamicEntryManager>;
