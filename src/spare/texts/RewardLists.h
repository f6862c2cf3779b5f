#pragma once
// Turns configured rewards into lists, and finds the icons that reward cells show.
#include <memory>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "game/economy/ResData.h"
#include "platform/data/OrderedMap.h"

namespace Platform {
class Sprite;
}

namespace Game::CommonUtils {

ResList FormatReward(const OrderedMap<int, int>& countsById);
inline ResList FormatReward(const std::vector<int>& ids, const std::vector<int>& counts) {
    return ResData::FromLists(ids, counts);
}
// Reads "101,5,8;102,10": an id, then a count or two of which the smaller holds. The id -1 names nothing. An entry with
// a broken number is logged and left out.
OrderedMap<int, int> RewardStringToData(std::string_view rewardString, char splitChar1 = ';', char splitChar2 = ',');

int GetPaymentCap();  // 0, 5, 10 or 20, by what the player has spent in all

// These return null when there is no such row or name.
std::shared_ptr<const Sprite> GetSelfHead();
std::shared_ptr<const Sprite> LoadDecoItemIconSprite(int areaId, std::string_view iconName);
std::shared_ptr<const Sprite> LoadAreaIconSprite(std::string_view iconName);

}
