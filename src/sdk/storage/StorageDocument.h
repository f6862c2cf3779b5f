#pragma once
// The whole saved player as one record: the five roots in the order in which they stand in the document, which is one
// JSON object with a member for each. This is the only header that brings in all records; StorageManager alone uses it.
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Decoration.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"

namespace Sdk {

class StorageDocument : public StorageBase {
public:
    Record<StorageCommon> common{"StorageCommon"};
    Record<StorageHome> home{"StorageHome"};
    Record<StorageGame> game{"StorageGame"};
    Record<StorageOrder> order{"StorageOrder"};
    Record<Decoration::StorageDecoration> decoration{"StorageDecoration"};

    // Reads into an empty document: what the text does not name stays as it is, and lists grow. Counts no change.
    // Fails unless the text is an object whose boards have possible sizes. No list or dictionary holds null afterwards.
    [[nodiscard]] bool FromJson(std::string_view json, std::string_view source);
    // The text for the disk and the server. It also holds what a later version has added to the document and its roots:
    // a player may return to that version, or have it on another device.
    void AppendTo(std::string& out) const;
    void ForgetLater() { later = {}; }

private:
    Platform::JsonValue later;  // as in the text that was read
};

}
