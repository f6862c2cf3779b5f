#pragma once
#include "game/economy/ResData.h"
#include "platform/scene/Component.h"

namespace Game {

enum class ShowCount { AboveOne, Always };

// One reward in a pop-up: its "Icon", its count in "Text", and for a merge item a "TipsBtn" that opens the item's
// information. The last two are optional. Views use <RewardCell name="Item"/>; see RewardRow for a whole list.
//
//   Child<CommonRewardItem>("Root/Item").Init(reward);
class CommonRewardItem : public Component {
public:
    void Init(const ResData& reward, ShowCount isShowNum = ShowCount::AboveOne);
    const ResData& Reward() const { return resData; }
    void BindChildren();  // acts only once

    void OnCreate() override { BindChildren(); }
    void OnCopied(const CopyMap&) override { isBound = false; }

private:
    void OpenInfo();

    ResData resData;
    int mergeItemId = 0;
    bool isBound = false;
};

}
