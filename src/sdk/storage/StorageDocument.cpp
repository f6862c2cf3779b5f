#include "sdk/storage/StorageDocument.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "platform/core/Log.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Profile.h"

namespace Sdk {

using Platform::JsonValue;

namespace {

bool IsObject(std::string_view json) {
    size_t first = json.find_first_not_of("\xEF\xBB\xBF \t\r\n");
    return first != json.npos && json[first] == '{';
}

// A board without cells is made anew by the game. Any other has exactly the cells that its size says.
bool HasPossibleSize(const StorageMergeBoard& board) {
    constexpr int longestSide = 100;
    if (board.width < 0 || board.width > longestSide || board.height < 0 || board.height > longestSide) return false;
    return board.items.IsEmpty() || board.items.Count() == static_cast<size_t>(board.width * board.height);
}

// A null cell is an empty one. In a bag or the reward queue, null is no item at all.
void MendBoard(StorageMergeBoard& board) {
    constexpr int noItem = -1, open = 1;
    for (size_t i = 0; i < board.items.Count(); ++i) {
        if (board.items[i]) continue;
        auto cell = std::make_shared<StorageMergeItem>();
        cell->id = noItem;
        cell->state = open;
        board.items.Set(i, cell);
    }
    for (auto* list : {&board.bags, &board.vipBags, &board.buildingBags, &board.rewards})
        while (list->Contains(nullptr)) list->Remove(nullptr);
}

// No time lies further away, so that its milliseconds can be compared and added up without an overflow.
void LimitTime(int64_t& time) {
    constexpr int64_t farthest = int64_t{1} << 53;
    time = std::clamp(time, -farthest, farthest);
}

// Puts a new record in the place of every null, so that positions and keys stay.
void MendValues(void* value, const Platform::FieldType& type) {
    using enum Platform::FieldKind;
    if (type.kind == Int64) {
        LimitTime(*static_cast<int64_t*>(value));
    } else if (type.kind == Record) {
        for (const Platform::FieldInfo& field : type.fields()) MendValues(field.In(value), *field.type);
    } else if ((type.kind == List || type.kind == Map) &&
               (type.element->kind == Maybe || type.element->kind == Int64)) {
        for (size_t i = 0; i < type.count(value); ++i) MendValues(type.at(value, i), *type.element);
    } else if (type.kind == Maybe) {
        void* target = type.target(value);
        MendValues(target ? target : type.make(value), *type.element);
    }
}

// Returns the members of the document and of its roots that this version does not know.
JsonValue FindLater(std::string_view json) {
    JsonValue whole, later;
    if (!Platform::ReadJson(json, whole)) return later;
    for (const auto& [name, root] : whole) {
        const Platform::FieldInfo* known = Platform::FieldsOf<StorageDocument>().Find(name);
        JsonValue members;
        for (const auto& [key, value] : root)
            if (known && !known->type->element->fields().Find(key)) members.Set(key, value);
        if (!known || !members.IsNull()) later.Set(name, known ? members : root);
    }
    return later;
}

void AddMember(std::string& object, const std::string& key, const JsonValue& value) {
    object.back() = ',';
    Platform::AppendJson(object, key);
    object += ':';
    Platform::AppendJson(object, value);
    object += '}';
}

}

void StorageDocument::AppendTo(std::string& out) const {
    const Platform::FieldList& roots = Platform::FieldsOf<StorageDocument>();
    char before = '{';
    for (const Platform::FieldInfo& root : roots) {
        out += std::exchange(before, ',');
        out += root.jsonKey;
        Platform::AppendJson(out, root.In(this), *root.type, {});
        for (const auto& [key, value] : later[root.key]) AddMember(out, key, value);
    }
    out += '}';
    for (const auto& [name, root] : later)
        if (!roots.Find(name)) AddMember(out, name, root);
}

bool StorageDocument::FromJson(std::string_view json, std::string_view source) {
    auto refuse = [&](const char* reason) {
        Platform::Log::Error("[json] {0}: {1}", source, reason);
        return false;
    };
    if (!IsObject(json)) return refuse("it is no object");
    if (!Platform::ReadJson(json, *this, {.append = true, .source = source})) return false;
    for (const auto& [id, board] : game->mergeBoards)
        if (board && !HasPossibleSize(*board)) return refuse("a board has an impossible size");

    const StorageChanges before = storageChanges;
    for (const auto& [id, board] : game->mergeBoards)
        if (board) MendBoard(*board);
    MendValues(this, Platform::fieldType<StorageDocument>);
    // Older versions gave this name to whoever opened the settings before their first login.
    if (home->avatarData->userName == "Player " + Utils::PlayerIdToString(0)) home->avatarData->userName = "";
    storageChanges = before;
    later = FindLater(json);
    return true;
}

}
