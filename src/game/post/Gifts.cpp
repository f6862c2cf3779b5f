#include "game/post/Gifts.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "platform/core/Log.h"

namespace Game {

ResList AcceptGifts(ResList gifts) {
    static constexpr int mostItems = 1000;
    std::erase_if(gifts, [](ResData& gift) {
        if (UserData::IsResource(gift.id)) return false;
        if (!Config::GameConfigManager::GetItemConfig(gift.id)) {
            Log::Warning("A gift has the unknown id {0}", gift.id);
            return true;
        }
        if (gift.count > mostItems) Log::Warning("A gift has {0} of the item {1}", gift.count, gift.id);
        gift.count = std::min(gift.count, mostItems);
        return false;
    });
    return gifts;
}

}
