#include "config/RewardLimit.h"

#include <algorithm>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "config/Table.h"
#include "config/merge/GameConfigManager.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"

namespace Config {

namespace {

using Platform::FieldInfo;
using Platform::FieldKind;

bool IsPiece(int id) {
    constexpr struct { int first, last; } cardPacks[] = {{911, 920}, {961, 965}};
    return std::ranges::any_of(cardPacks, [id](auto& packs) { return packs.first <= id && id <= packs.last; }) ||
           GameConfigManager::GetItemConfig(id);
}

// The numbers of a column that holds one or a list of them.
Ints NumbersIn(const FieldInfo& column, const void* row) {
    if (column.type->kind == FieldKind::Int32) return {*static_cast<const int*>(column.In(row))};
    const bool isList = column.type->kind == FieldKind::List && column.type->element->kind == FieldKind::Int32;
    return isList ? *static_cast<const Ints*>(column.In(row)) : Ints();
}

bool IsNamed(const FieldInfo& column, std::initializer_list<std::string_view> words) {
    const std::string key = Platform::ToLower(column.key);
    return std::ranges::any_of(words, [&](std::string_view word) { return key.find(word) != key.npos; });
}

// "RewardId" and "RewardNum", "Contain" and "ContainCount", "BundleItemList" and "BundleItemCountList"
bool AreGoods(const FieldInfo& ids, const FieldInfo& counts) {
    return IsNamed(ids, {"reward", "item", "contain", "content", "card"}) &&
           IsNamed(counts, {"num", "count", "amount"});
}

bool PromisesTooMuch(const void* row, const Platform::FieldList& columns) {
    auto isTooMuch = [](int count) { return count > RewardLimit::MostPieces; };
    for (size_t column = 1; column < columns.Count(); ++column) {
        const Ints counts = NumbersIn(columns[column], row);
        if (std::ranges::none_of(counts, isTooMuch) || !AreGoods(columns[column - 1], columns[column])) continue;
        const Ints ids = NumbersIn(columns[column - 1], row);
        for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
            if (isTooMuch(counts[i]) && IsPiece(ids[i])) return true;
    }
    return false;
}

}

bool RewardLimit::IsKept(const void* rows, const Platform::FieldType& type, std::string_view source) {
    for (size_t i = 0; i < type.count(rows); ++i) {
        const void* row = type.at(const_cast<void*>(rows), i);
        if (!PromisesTooMuch(row, type.element->fields())) continue;
        std::string text;
        Platform::AppendJson(text, row, *type.element, {});
        Platform::Log::Warning("[sheets] {0} is refused, since nobody could place what it gives: {1}", source, text);
        return false;
    }
    return true;
}

void RewardLimit::Apply(void* rows, const Platform::FieldType& type) {
    if (type.kind == FieldKind::Maybe) {
        if (void* target = type.target(rows)) Apply(target, *type.element);
        return;
    }
    const size_t count = type.count(rows);
    std::vector<const void*> kept;
    for (size_t i = 0; i < count; ++i) {
        const void* row = type.at(rows, i);
        if (PromisesTooMuch(row, type.element->fields()))
            Detail::LogLeftOut(row, *type.element);
        else
            kept.push_back(row);
    }
    if (kept.size() == count) return;
    std::string json = "[";
    for (const void* row : kept) {
        if (json.size() > 1) json += ',';
        Platform::AppendJson(json, row, *type.element, {});
    }
    (void)Platform::ReadJson(json + "]", rows, type, {.source = "the rows that are left"});
}

}
