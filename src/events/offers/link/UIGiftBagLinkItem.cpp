#include "events/offers/link/UIGiftBagLinkItem.h"

#include <algorithm>

#include "events/kit/packs/OfferButton.h"
#include "events/offers/link/GiftBagLinkChain.h"
#include "events/offers/link/UIGiftBagRewardCell.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "services/audio/AudioManager.h"

namespace Game {

void UIGiftBagLinkItem::OnCreate() {
    for (const char* path : {"LittleGroup/Item1", "MoreGroup/Item1", "MoreGroup/Item2", "MoreGroup/Item3"})
        cells.emplace_back(Child("RewardGroup").Child(path).Require<UIGiftBagRewardCell>());
}

void UIGiftBagLinkItem::Bind(GiftBagLinkChain& owner) {
    chain = &owner;
    Child<OfferButton>("FreeButton").clicked = {this, &UIGiftBagLinkItem::GetRewardClick};
}

void UIGiftBagLinkItem::GetRewardClick() {
    if (isUnlocked) chain->Edition().getReward.Raise(this);
}

// --- What it shows

void UIGiftBagLinkItem::UpdateData(const ChainStep& row, int stepIndex) {
    giftBagLinkResource = &row;
    index = stepIndex;
    UpdateStatus(index == chain->GetCurIndex());
    ShowRewards();
}

void UIGiftBagLinkItem::ShowRewards() {
    const ResList rewards = giftBagLinkResource->Rewards();
    Node& more = Child("RewardGroup/MoreGroup");
    Child("RewardGroup/LittleGroup").SetActive(rewards.size() == 1);
    more.SetActive(rewards.size() > 1);
    if (rewards.size() == 1) return cells[0]->InitData(rewards[0].id, rewards[0].count);
    constexpr float usualCount = 3;
    more.SetLocalScale(std::min(usualCount / static_cast<float>(rewards.size()), 1.f));
    while (cells.size() <= rewards.size())
        cells.emplace_back(Node::Copy(cells[1]->GetNode(), &more)->Require<UIGiftBagRewardCell>());
    for (size_t k = 1; k < cells.size(); ++k) {
        cells[k]->GetNode().SetActive(k <= rewards.size());
        if (k <= rewards.size()) cells[k]->InitData(rewards[k - 1].id, rewards[k - 1].count);
    }
}

void UIGiftBagLinkItem::UpdateStatus(bool unlocked) {
    isUnlocked = unlocked;
    for (const auto& cell : cells) cell->UpdateStatus(unlocked);
    Child("BGGroup/BlueBG").SetActive(!unlocked);
    Child("BGGroup/YellowBG").SetActive(unlocked);
    UpdateGetButtonText();
}

void UIGiftBagLinkItem::UpdateGetButtonText() {
    const ChainStep& pack = *giftBagLinkResource;
    Child("FreeButton").SetActive(pack.IsFree() || pack.IsPaid());
    Child<OfferButton>("FreeButton")
        .Show(isUnlocked ? OfferButton::State::Open : OfferButton::State::Locked,
              pack.IsPaid() ? int{pack.ConsumeAmount} : OfferButton::Free);
}

// --- The chain moves on

Routine UIGiftBagLinkItem::CompleteAnim() {
    constexpr double tickSeconds = 0.5;
    Child<OfferButton>("FreeButton").Show(OfferButton::State::Taken, OfferButton::Free);
    co_await Seconds(tickSeconds);
    Child<Animator>("").Play("disappear");
}

Routine UIGiftBagLinkItem::ChangeAnim() {
    Child("BGGroup/BlueBG").SetActive(true);
    Child("BGGroup/YellowBG").SetActive(true);
    Animator& wrapping = Child<Animator>("BGGroup");
    wrapping.Play("appear01");
    co_await Seconds(wrapping.CurrentLength());
    for (const auto& cell : cells) cell->UpdateStatus(true);
}

void UIGiftBagLinkItem::UnLockAnim() {
    Child<Animator>("").Play("unlock");
    AudioManager::PlaySound(SoundId::Sparkle);
}

}
