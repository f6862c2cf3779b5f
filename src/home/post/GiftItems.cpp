#include "home/post/GiftItems.h"

#include <algorithm>
#include <ranges>

#include "common/time/TimeTexts.h"
#include "config/global/GlobalConfigManager.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "platform/core/Number.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/TimeWords.h"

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

void Fill(const Node& slot, const ResData& res) {
    constexpr bool isShort = true;
    slot.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(res.id));
    slot.Child<Text>("Text").SetText(res.id == UserData::Infinity_Energy ? TimeUtils::GetTimeString(res.count, isShort)
                                                                         : Utils::FormatNumber(res.count));
}

void Show(Node& itemTemplate, const ResList& rewards) {
    constexpr float itemsAtFullSize = 4;
    Node& row = *itemTemplate.Parent();
    for (Node* item : std::vector(row.Children()))
        if (item != &itemTemplate) item->DestroyNow();
    itemTemplate.SetActive(false);
    for (const ResData& res : rewards) {
        Node* item = Node::Copy(itemTemplate, &row);
        item->SetName(Format("Item{0}", item->SiblingIndex()));
        item->SetActive(true);
        Fill(*item, res);
    }
    row.SetLocalScale(itemsAtFullSize / std::max(itemsAtFullSize, static_cast<float>(rewards.size())));
}

}
