#pragma once
// Postcard Day: while it runs, hard orders bring a pack of cards besides their own rewards. The pack depends only on
// the order's slot and difficulty, so the event saves nothing but whether its window was seen.
#include <string_view>

#include "events/kit/model/EventModel.h"
#include "sdk/storage/records/ScoreEvents.h"

namespace Sdk {
class StorageOrderItem;
}

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupFrenzyCard = "Activity/FrenzyCard/UIPopupFrenzyCardStart";
}

namespace Game {

struct ServedOrder;

class FrenzyCardModel : public EventModel<StorageFrenzyCard>, public OneActivity<FrenzyCardModel> {
public:
    FrenzyCardModel();

    StorageFrenzyCard& FrenzyCard() const { return Storage(); }
    bool IsCanShowActivity() const { return IsRunning(); }

    int GetOrderRewardCardId(const StorageOrderItem& order) const;  // 0 if the order brings none
    void AddFrenzyCard(const ServedOrder& served);                  // grants the order's card and lets it fly

    bool CanShowJoin();  // opens the start window once in a run
    void DebugClear() { Storage().isJoin = false; }
};

}
