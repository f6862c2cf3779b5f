#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"

namespace Game {

struct ResData;
using ResList = std::vector<ResData>;

// An amount of one resource or merge item. Rewards, prices and the contents of packages are lists of these.
struct ResData {
    int id = 0;
    int count = 0;
    int countMax = 0;  // the upper end where a range is meant

    // "101,250". What cannot be read is logged and gives nothing: id 0.
    static ResData Parse(std::string_view config);
    static ResList ParseList(
        std::string_view config);  // "101,250;102,5" or with "#" between; without what names nothing
    static ResList FromLists(const std::vector<int>& ids, const std::vector<int>& counts);  // parallel ones

    std::string CountShow() const;                               // "5", or "5~10"
    static std::string GetValueTextFormat(const ResData& data);  // "12,500"

    bool operator==(const ResData&) const = default;
};

}
