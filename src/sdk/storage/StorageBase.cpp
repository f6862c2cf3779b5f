#include "sdk/storage/StorageBase.h"

#include <algorithm>
#include <string>

#include "platform/core/Log.h"
#include "sdk/storage/StorageContainer.h"

namespace Sdk {

using Platform::FieldInfo;
using Platform::FieldKind;

void StorageBase::ClearFields(void* record, const Platform::FieldList& fields) {
    for (const FieldInfo& field : fields) {
        void* place = field.In(record);
        switch (field.type->kind) {
            case FieldKind::Text: {
                auto& text = *static_cast<std::string*>(place);
                if (text.empty()) break;
                text.clear();
                ++storageChanges.localVersion;
                break;
            }
            case FieldKind::List:
            case FieldKind::Map:
                StorageContainer::NoteDeleting();
                field.type->clear(place);
                ++storageChanges.localVersion;
                break;
            case FieldKind::Maybe:  // a record inside the record
                ClearFields(field.type->target(place), field.type->element->fields());
                break;
            default: {
                auto* bytes = static_cast<char*>(place);
                auto* end = bytes + field.type->size;
                if (std::all_of(bytes, end, [](char byte) { return byte == 0; })) break;
                std::fill(bytes, end, 0);
                ++storageChanges.localVersion;
            }
        }
    }
}

void StorageContainer::NoteDeleting() {
    Platform::Log::Debug(
        "You are deleting some of the contents of the storage, please double check if you really want to do this");
}

void StorageContainer::NoteReordering() {
    Platform::Log::Debug(
        "You are changing some structures of the storage, please double check if you really want to do this");
}

void StorageContainer::ReportIndex(size_t index, size_t count) {
    Platform::Log::Error("[storage] position {0} is outside a list of {1}", index, count);
}

void StorageContainer::ReportKey(const char* problem) {
    Platform::Log::Error("[storage] a key {0}", problem);
}

}
