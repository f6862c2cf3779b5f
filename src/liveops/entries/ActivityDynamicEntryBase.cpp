#include "liveops/entries/ActivityDynamicEntryBase.h"

#include "framework/Registry.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/views/Views.h"
#include "ui/windows/TranslateLabels.h"

namespace Game {

Node* ActivityDynamicEntryBase::EntryObj() {
    if (HasOtherLook()) {
        _entryObj->Destroy();
        _entryObj = nullptr;
        _behaviour = nullptr;
    }
    if (!_entryObj && !isViewMissing)
        Guarded("an entry icon", [this] {
            if (CanCreateEntry()) CreateEntry();
        });
    return _entryObj.Get();
}

Component* ActivityDynamicEntryBase::Behaviour() {
    EntryObj();
    return _behaviour.Get();
}

std::string ActivityDynamicEntryBase::ViewPath() const {
    if (!entry.entryPath.empty()) return entry.entryPath;
    const auto* look = Registry<DynamicEntryLook>::Find(&DynamicEntryLook::key, entry.key);
    return look ? look->path() : "";
}

bool ActivityDynamicEntryBase::HasOtherLook() const {
    return _entryObj && entry.entryPath.empty() && CanCreateEntry() && ViewPath() != shownPath;
}

void ActivityDynamicEntryBase::CreateEntry() {
    const EntryHost* host = Registry<EntryHost>::Find(&EntryHost::place, entry.place);
    Node* parent = host ? host->parent() : nullptr;
    if (!parent) return;
    shownPath = ViewPath();
    _entryObj = Views::TryCreate(shownPath, parent);
    isViewMissing = !_entryObj;
    if (isViewMissing) return Log::Warning("the entry icon {0} has no view {1}", entry.key, shownPath);

    _entryObj->SetName(std::string(entry.key));
    _entryObj->SetLocalPosition({});
    TranslateLabels(*_entryObj);
    _behaviour = _entryObj->Attach(*entry.dynamicType);
    if (_behaviour) entry.onCreated(*_behaviour);
}

}
