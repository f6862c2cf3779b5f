#include "events/minigames/newbie_room/NewbieRoomRewardItem.h"

#include <string>

#include "events/minigames/newbie_room/NewbieRoomModel.h"
#include "game/economy/UserData.h"
#include "game/merge/popups/MergeInfoView.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void NewbieRoomRewardItem::Init(const Config::NewbieRoomReawrd& reward) {
    row = &reward;
    const Node* slot = GetNode().Find("Tip/Icon");
    for (const ResData& prize : ResData::FromLists(row->RewardId, row->RewardCount)) {
        if (!slot) break;
        Node& view = *Node::Copy(*slot, &Child("Tip"));
        view.SetActive(true);
        InitRewardItem(view, prize);
    }
    Child<Text>("Text").SetText(Utils::FormatNumber(row->NeedCount));
    GetNode().Require<Button>()->clicked.Add({this, &NewbieRoomRewardItem::OnBtn});
    RefreshStatus();
}

void NewbieRoomRewardItem::InitRewardItem(Node& view, const ResData& prize) {
    view.EnsureCreated();
    view.Child<Image>("").SetSprite(UserData::GetResourceIcon(prize.id));
    view.Child<Text>("Num").SetText(Utils::FormatNumber(prize.count));
    view.Child("TipsBtn").SetActive(!UserData::IsResource(prize.id));
    view.Child<Button>("TipsBtn").clicked.Add({this, [id = prize.id] { MergeInfoView::Instance().OpenMergeInfo(id); }});
}

void NewbieRoomRewardItem::RefreshStatus() {
    const NewbieRoomModel& attic = Attic();
    const bool isPaid = attic.IsBoxClaimed(row->Id), isDue = attic.IsCanClaim(row->Id);
    Child("NomalIcon").SetActive(!isPaid && !isDue);
    Child("CollectibleIcon").SetActive(isDue);
    Child("CompleteIcon").SetActive(isPaid);
}

void NewbieRoomRewardItem::OnBtn() {
    const NewbieRoomModel& attic = Attic();
    if (!attic.IsCanClaim(row->Id) && !attic.IsBoxClaimed(row->Id)) ShowTip();
}

void NewbieRoomRewardItem::ShowTip() {
    constexpr double readingTime = 0.8;
    Child<Animator>("Tip").Play("appear");
    closing.Cancel();
    closing = After(this, readingTime, [this] { Child<Animator>("Tip").Play("disappear"); });
}

}
