#include "events/errands/sweet_machine/UICandyRewardItem.h"

#include "events/errands/sweet_machine/CandyModel.h"
#include "game/rewards/Prize.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void UICandyRewardItem::SetData(int kind) {
    itemId = kind;
    SetCandyState();
}

void UICandyRewardItem::SetCandyState() {
    const CandyModel& model = CandyModel::Instance();
    hasNum = model.GetCandyNum(itemId);
    for (int i = 0; i < CandyModel::SweetsOfCard; ++i) Child(Format("Progress/Item{0}/Icon", i)).SetActive(i < hasNum);
    ShowPrize(GetNode(), {model.GetTotalCardRewardId(itemId), 1});
    Child<Text>("Left/Text").SetText(Localized("sweet_machine_left", model.GetCardReward(itemId)));
}

Node& UICandyRewardItem::NextPlace() {
    return Child(Format("Progress/Item{0}", hasNum++ % CandyModel::SweetsOfCard));
}

}
