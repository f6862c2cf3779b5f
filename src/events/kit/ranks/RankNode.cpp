#include "events/kit/ranks/RankNode.h"

#include "common/events/EventEnum.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/Prize.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconNode.h"

namespace Game {
namespace {

constexpr std::string_view ChestButton = "RewardGroup/HelpButton";
constexpr size_t RewardSlots = 3;

}

void RankNode::OnCreate() {
    EventEnum::UPDATE_NAME.Listen({this, [this] {
                                       if (player && player->IsMe()) UpdateTexts();
                                   }});
}

void RankNode::BindPlayer(const CommonLeaderBoardPlayer& shown) {
    player = &shown;
    GetNode().SetActive(true);
    UpdateHeadIcon();
    UpdateTexts();
}

// A player has no name until they have opened the settings, which begin with this number. Nobody looks for themselves
// under it.
std::string RankNode::PlayerName() const {
    const std::string name = player->GetAvatarViewState().UserName;
    const std::string numbered = "Player " + Sdk::Utils::PlayerIdToString(player->GetValue().PlayerId);
    if (!name.empty() && name != numbered) return name;
    return player->IsMe() ? Localized("ranks_you") : numbered;
}

void RankNode::UpdateHeadIcon() {
    const AvatarViewState avatar = player->GetAvatarViewState();
    const int frame = HeadIconUtils::GetLeaderBoardPlayerDefaultFrameId(avatar);
    if (headIcon)
        headIcon->SetAvatarViewState(avatar, frame);
    else if (Node* head = GetNode().Find("Head"))
        headIcon = HeadIconNode::BuildHeadIconNode(*head, avatar, frame);
}

// ---- The first three

void TopRankNode::OnCreate() {
    RankNode::OnCreate();
    RewardTipController::RegisterTips(Child(ChestButton));
    Child<Button>(ChestButton).clicked.Add({this, &TopRankNode::ShowRewards});
}

void TopRankNode::UpdateTexts() {
    Child("YouName").SetActive(player->IsMe());
    Child<Text>("PlayName/Name").SetText(PlayerName());
    Child<Text>("Num").SetText(Sdk::Utils::FormatNumber(player->GetValue().StarCount));
}

void TopRankNode::ShowRewards() {
    if (!player) return;
    RewardTipController::ShowAbove(Child(ChestButton), player->Rewards());
}

// ---- The others

void NormalRankNode::UpdateTexts() {
    if (Node* other = GetNode().Find(player->IsMe() ? "Normal" : "My")) other->SetActive(false);
    if (Node* variant = GetNode().Find(player->IsMe() ? "My" : "Normal")) {
        variant->SetActive(true);
        variant->Child<Text>("NameText").SetText(PlayerName());
        variant->Child<Text>("StarNum").SetText(Sdk::Utils::FormatNumber(player->GetValue().StarCount));
        variant->Child<Text>("RankingNum").SetText(player->Rank > 0 ? Utils::FormatNumber(player->Rank) : "-");
    }
    if (Node* rewardGroup = GetNode().Find("RewardGroup")) UpdateRewards(*rewardGroup);
}

void NormalRankNode::UpdateRewards(Node& rewardGroup) const {
    const ResList rewards = WhatArrives(player->Rewards());
    for (size_t i = 0; i < RewardSlots; ++i) {
        Node& slot = rewardGroup.Child(std::to_string(i + 1));
        slot.SetActive(i < rewards.size());
        if (i >= rewards.size()) continue;
        slot.Child<Image>("").SetSprite(UserData::GetResourceIcon(rewards[i].id));
        slot.Child("Text").SetActive(rewards[i].count > 1);
        slot.Child<Text>("Text").SetText(AmountText(rewards[i]));
    }
}

}
