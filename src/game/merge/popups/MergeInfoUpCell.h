#pragma once
#include <string_view>

#include "framework/Game.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Protocol {
enum GameEventType : int;
}

namespace Game {

// One level of a chain in an item's information. What the player has not met yet is a question mark; what the shop has
// on sale can be bought right here.
class MergeInfoUpCell : public Component {
public:
    void Init(const TableMergeItem& item, bool isCurrent, bool isLast);  // of its line: nothing follows
    void OfferAward(Callback<> take);  // for the item's first appearance; `take` is called by a tap
    void TakeAward();

private:
    void BindVideoButton(std::string_view placement);
    void RefreshBuyInfo();
    void OnClickBuy();
    void OnPressVideo();
    void OnVideo();
    void AddRewardItem();
    void Report(Protocol::GameEventType event, const char* paidWith, const char* place) const;

    const TableMergeItem* mergeItem = nullptr;
    std::string_view videoPlacement;  // for which the button is made
};

}
