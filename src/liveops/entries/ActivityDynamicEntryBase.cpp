#include "liveops/entries/ActivityDynamicEntryBase.h"

#include "framework/Registry.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/views/Views.h"
#include "ui/windows/TranslateLabels.h"

namespace Game {

Node* ActivityDynamicEntryBase::EntryObj() {
    if (HasOtherLook()) {
        view->Destroy();
        view = nullptr;
        behaviour = nullptr;
    }
    if (!view && !isViewMissing)
        Guarded("an entry icon", [this] {
            if (CanCreateEntry()) CreateEntry();
        });
    return view.Get();
}

Component* ActivityDynamicEntryBase::Behaviour() {
    EntryObj();
    return behaviour.Get();
}

std::string ActivityDynamicEntryBase::ViewPath() const {
    if (!entry.entryPath.empty()) return entry.entryPath;
    const auto* look = Registry<DynamicEntryLook>::Find(&DynamicEntryLook::key, entry.key);
    return look ? look->path() : "";
}

bool ActivityDynamicEntryBase::HasOtherLook() const {
    return view && entry.entryPath.empty() && CanCreateEntry() && ViewPath() != shownPath;
}

void ActivityDynamicEntryBase::CreateEntry() {
    const EntryHost* host = Registry<EntryHost>::Find(&EntryHost::place, entry.place);
    Node* parent = host ? host->parent() : nullptr;
    if (!parent) return;
    shownPath = ViewPath();
    view = Views::TryCreate(shownPath, parent);
    isViewMissing = !view;
    if (isViewMissing) return Log::Warning("the entry icon {0} has no view {1}", entry.key, shownPath);

    view->SetName(std::string(entry.key));
    view->SetLocalPosition({});
    TranslateLabels(*view);
    behaviour = view->Attach(*entry.dynamicType);
    if (behaviour) entry.onCreated(*behaviour);
}

}
