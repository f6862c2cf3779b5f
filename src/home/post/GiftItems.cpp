#include "home/post/GiftItems.h"

#include <ranges>

#include "config/global/GlobalConfigManager.h"
#include "platform/core/Number.h"

namespace Game::GiftItems {

std::vector<std::optional<ResData>> Configured(std::string_view key) {
    std::vector<std::optional<ResData>> entries;
    for (auto entry : std::views::split(Config::GlobalConfigManager::GetGlobal_Config_Number_Value(key), ';')) {
        std::vector<std::optional<int>> numbers;
        for (auto number : std::views::split(entry, ','))
            numbers.push_back(ParseNumber<int>(std::string_view(number.begin(), number.end())));
        entries.emplace_back();
        if (numbers.size() >= 2 && numbers[0] && numbers[1]) entries.back() = ResData{*numbers[0], *numbers[1]};
    }
    return entries;
}

}
