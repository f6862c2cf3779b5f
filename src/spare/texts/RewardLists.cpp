#include "spare/texts/RewardLists.h"

#include <algorithm>

#include "common/text/Parsing.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "sdk/storage/records/Common.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

ResList CommonUtils::FormatReward(const OrderedMap<int, int>& countsById) {
    ResList rewards;
    for (const auto& [id, count] : countsById) rewards.push_back({id, count});
    return rewards;
}

OrderedMap<int, int> CommonUtils::RewardStringToData(std::string_view rewardString, char splitChar1, char splitChar2) {
    OrderedMap<int, int> rewards;
    for (std::string_view entry : StringUtils::Split(rewardString, splitChar1)) {
        std::vector<int> numbers = ParseNumbers(entry, splitChar2);
        if (numbers.size() != StringUtils::Split(entry, splitChar2).size())
            Log::Error("cannot read the reward \"{0}\" of \"{1}\"", entry, rewardString);
        else if (numbers[0] != -1 && (numbers.size() == 2 || numbers.size() == 3))
            rewards[numbers[0]] = std::min(numbers[1], numbers.back());
    }
    return rewards;
}

int CommonUtils::GetPaymentCap() {
    struct Tier {
        uint64_t fromCents;
        int cap;
    };
    uint64_t cents = SavedCommon().revenueUSDCents;
    for (Tier tier : {Tier{4999, 20}, Tier{499, 10}, Tier{199, 5}})
        if (cents >= tier.fromCents) return tier.cap;
    return 0;
}

std::shared_ptr<const Sprite> CommonUtils::GetSelfHead() {
    return HeadIconUtils::GetMyHead();
}

std::shared_ptr<const Sprite> CommonUtils::LoadDecoItemIconSprite(int areaId, std::string_view iconName) {
    return iconName.empty() ? nullptr : Assets::FindSprite(Format("Area{0}Atlas", areaId), iconName);
}

std::shared_ptr<const Sprite> CommonUtils::LoadAreaIconSprite(std::string_view iconName) {
    return iconName.empty() ? nullptr : Assets::FindSprite("DecoAreaIconAtlas", iconName);
}

}
