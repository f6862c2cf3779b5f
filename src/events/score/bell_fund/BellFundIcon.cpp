#include "events/score/bell_fund/BellFundIcon.h"

#include <utility>

#include "common/view/ScrollTo.h"
#include "platform/scene/Node.h"
#include "platform/widgets/ScrollView.h"

namespace Game {

void BellFundIcon::OnBound() {
    Child<Button>("Root/Button").clicked.Add([] {
        CoinCompetitionModel::Instance().Claim({&CoinCompetitionModel::Instance(), &CoinCompetitionModel::Open});
    });
}

void BellFundIcon::OnRefresh() {
    constexpr float seconds = 0.3f;
    bool canClaim = CoinCompetitionModel::Instance().IsCanClaim();
    GetNode().Child("Root/Button").SetActive(canClaim);
    if (std::exchange(couldClaim, canClaim) || !canClaim) return;
    if (auto* strip = GetNode().GetInParents<ScrollView>())
        CommonUtils::ScrollViewMoveTarget(*strip, GetNode(), *strip->Viewport(), {}, seconds);
}

}
