#pragma once
// A list to which many features contribute: product kinds, pop-ups, entry icons. The storey that needs such a list
// declares a struct for its rows and nothing else. The rows end with the run.
//
//   struct ProductKind { int type; void (*grant)(const Purchase&); };
//   feature.Add(ProductKind{.type = 7, .grant = GrantPiggyBank});                       // in a feature
//   const ProductKind* kind = Registry<ProductKind>::Find(&ProductKind::type, 7);       // in the store
//
// Rows that have a member `order` are kept sorted by it; otherwise they keep the order of the feature list. Add rows
// only at start-up: adding one invalidates pointers to the others.
#include <algorithm>
#include <vector>

#include "framework/Singleton.h"

namespace Framework {

template <class Row>
class Registry : public Singleton<Registry<Row>> {
public:
    static void Add(Row row) {
        std::vector<Row>& rows = Registry::Instance().rows;
        auto position = rows.end();
        if constexpr (requires { row.order; }) position = std::ranges::upper_bound(rows, row.order, {}, &Row::order);
        rows.insert(position, std::move(row));
    }

    static const std::vector<Row>& All() { return Registry::Instance().rows; }

    // Returns the first row whose member equals the key, or null.
    template <class Member, class Key>
    static const Row* Find(Member Row::*member, const Key& key) {
        for (const Row& row : All())
            if (row.*member == key) return &row;
        return nullptr;
    }

private:
    std::vector<Row> rows;
};

}
