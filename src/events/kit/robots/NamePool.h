#pragma once
#include <string>
#include <utility>
#include <vector>

#include "platform/core/Random.h"

namespace Game {

// Draws names for robots from the rows of a sheet, none of them twice.
class NamePool {
public:
    NamePool() = default;
    template <class Rows>
    explicit NamePool(const Rows& rows) {
        for (const auto& row : rows)
            if constexpr (requires { row.Name; })
                names.push_back(row.Name);
            else
                names.push_back(row.name);
    }

    bool IsEmpty() const { return names.empty(); }
    size_t Count() const { return names.size(); }
    std::string Draw() {
        if (names.empty()) return {};
        const auto drawn = names.begin() + Platform::Random::Shared().Int(0, static_cast<int>(names.size()));
        std::string name = std::move(*drawn);
        names.erase(drawn);
        return name;
    }

private:
    std::vector<std::string> names;
};

}
