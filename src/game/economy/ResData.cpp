#include "game/economy/ResData.h"

#include <algorithm>
#include <ranges>

#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"

namespace Game {

ResData ResData::Parse(std::string_view config) {
    if (config.empty() || config == "0") return {};
    std::vector<std::optional<int>> numbers;
    for (auto piece : std::views::split(config, ',')) numbers.push_back(ParseNumber<int>({piece.begin(), piece.end()}));
    if (numbers.size() > 1 && numbers[0] && numbers[1]) return {*numbers[0], *numbers[1]};
    Log::Error("cfg:{0} is no id and count", config);
    return {};
}

ResList ResData::ParseList(std::string_view config) {
    ResList list;
    while (!config.empty()) {
        std::string_view piece = config.substr(0, config.find_first_of(";#"));
        config.remove_prefix(std::min(piece.size() + 1, config.size()));
        if (ResData data = Parse(piece); data.id != 0) list.push_back(data);
    }
    return list;
}

ResList ResData::FromLists(const std::vector<int>& ids, const std::vector<int>& counts) {
    if (ids.size() > counts.size()) Log::Error("{0} rewards have only {1} amounts", ids.size(), counts.size());
    ResList list(std::min(ids.size(), counts.size()));
    for (size_t i = 0; i < list.size(); ++i) list[i] = {ids[i], counts[i]};
    return list;
}

std::string ResData::CountShow() const {
    return countMax == 0 || countMax == count ? Format("{0:N0}", count) : Format("{0:N0}~{1:N0}", count, countMax);
}

std::string ResData::GetValueTextFormat(const ResData& data) {
    return Format("{0:N0}", data.count);
}

}
