#include "events/melon/cellar/CellarPopups.h"

#include <algorithm>
#include <string>
#include <utility>

#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/RewardRow.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/core/Format.h"
#include "platform/scene/Layout.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizeText.h"

namespace Game {

namespace {

constexpr const char *Cards = "Root/ContentGroup/Viewport/Content", *AlbumBar = "Root/Slider",
                     *Prizes = "Root/RewardGroup/Scroll View/Viewport/Content";

// Makes as many copies of the parent's first child as are missing, and hides those that are too many. A bar beside them
// does not count.
std::vector<Node*> FillWithCopies(Node& parent, size_t count) {
    std::vector<Node*> copies;
    for (Node* child : parent.Children())
        if (!child->Get<Slider>()) copies.push_back(child);
    while (!copies.empty() && copies.size() < count) {
        copies.push_back(Node::Copy(*copies.front()));
        copies.back()->SetParent(&parent);
    }
    for (size_t i = 0; i < copies.size(); ++i) copies[i]->SetActive(i < count);
    copies.resize(std::min(copies.size(), count));
    return copies;
}

}

// --- The album

void UIPopupCellarlustratedController::PrivateAwake() {
    MelonAlbumWindow::PrivateAwake();
    const std::string box = std::string(AlbumBar) + "/Reward";
    RewardTipController::RegisterTips(Child(box));
    BindClick(box, [this](const Node& clicked) { RewardTipController::ShowAbove(clicked, Model().FinalReward()); });
}

void UIPopupCellarlustratedController::OnOpen() {
    unseen = Model().ClaimCollection();
    const auto& lines = Model().Sheets().LineRewardList;
    std::vector<Node*> cards = FillWithCopies(Child(Cards), lines.Count());
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->Child("Top/Title").Require<LocalizeText>()->SetTerm(lines[i].ShowName);
        ShowLine(cards[i]->Child("Illustrated1"), lines[i].Id);
    }
    ShowCards();
    OnAwardSeen();
}

void UIPopupCellarlustratedController::ShowCards() {
    const auto& lines = Model().Sheets().LineRewardList;
    const std::vector<Node*> cards = Child(Cards).Children();
    for (size_t card = 0; card < std::min(cards.size(), lines.Count()); ++card) {  // the sheets may have changed
        const CellarLineReward& line = lines[card];
        const ResList rewards = WhatArrives(ResData::FromLists(line.RewardId, line.RewardNum));
        Node& group = cards[card]->Child("Top/RewardGroup");
        std::vector<Node*> slots = FillWithCopies(group, rewards.size());
        ShrinkInto(group, group.Size());
        bool isPaid = Model().IsLineRewardPaid(line.Id);
        for (size_t i = 0; i < slots.size(); ++i)
            for (bool isFinished : {false, true}) {
                Node& look = slots[i]->Child(isFinished ? "RewardEnd" : "Normal");
                look.SetActive(isPaid == isFinished);
                look.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(rewards[i].id));
                look.Child<Text>("Text").SetText(Utils::FormatNumber(rewards[i].count));
            }
    }
    MelonEvent::Finds finds = Model().GetIllustratedProgress();
    Child<Slider>(AlbumBar).SetValue(finds.all > 0 ? static_cast<float>(finds.taken) / static_cast<float>(finds.all)
                                                   : 0);
    Child<Text>(std::string(AlbumBar) + "/Text").SetText(Format("{0:N0}/{1:N0}", finds.taken, finds.all));
    Child(std::string(AlbumBar) + "/Reward/Prize/Won").SetActive(Model().Storage().isClaimFinalReward);
}

// The award may have been the last one of its line. What that brings is shown once the award has landed, also to a
// player who is about to leave.
void UIPopupCellarlustratedController::OnAwardTaken() {
    for (PaidPrize& prize : Model().ClaimCollection()) unseen.push_back(std::move(prize));
    if (!unseen.empty()) prizesToShow = StayOpen();
}

void UIPopupCellarlustratedController::OnAwardSeen() {
    ShowCards();
    for (const PaidPrize& prize : std::exchange(unseen, {})) prize.Show();
    prizesToShow.reset();
}

// --- The prizes

// The bar begins above what can be seen, so it is never empty, and ends at the medal of the current level.
void UIPopupSummerWatermelonRewardDetailsController::ShowProgress(Node& content, const Node& row,
                                                                  const MelonCellarModel& model) {
    constexpr int rowsAbove = 3;
    const LayoutGroup::Rules rules = content.Get<LayoutGroup>()->GetRules();
    const float way = row.Size().y + rules.spacing.y;  // from row to row
    const auto rowsAndAbove = static_cast<float>(model.Sheets().StageRewardList.Count() + rowsAbove);
    const float length = way * rowsAndAbove, firstMedal = static_cast<float>(rules.padding.top) + row.Size().y / 2;
    auto& bar = content.Child<Slider>("Slider");
    Node& node = bar.GetNode();
    node.SetSize({node.Size().x, length});
    node.SetAnchoredPosition({node.AnchoredPosition().x, way * (rowsAbove + 1) - firstMedal - length / 2});
    bar.SetMax(rowsAndAbove);
    const auto& stages = model.Sheets().StageRewardList;
    const CellarStageReward* current = model.Sheets().FindStage(model.GetLevel());
    bar.SetValue(static_cast<float>(rowsAbove + ((current ? current + 1 : stages.end()) - stages.begin())));
}

void UIPopupSummerWatermelonRewardDetailsController::OnOpen() {
    MelonCellarModel& model = Owner<MelonCellarModel>();
    const auto& stages = model.Sheets().StageRewardList;
    Node& content = Child(Prizes);
    const CellarStageReward* current = model.Sheets().FindStage(model.GetLevel());
    std::vector<Node*> rows = FillWithCopies(content, stages.Count());
    if (!rows.empty()) ShowProgress(content, *rows.front(), model);
    for (size_t i = 0; i < rows.size(); ++i) {
        const CellarStageReward& stage = stages[i];
        bool isCompleted = model.IsStageRewardCompleted(stage.Id);
        rows[i]->Child("FinishGroup").SetActive(isCompleted);
        rows[i]->Child("Normal").SetActive(!isCompleted);
        rows[i]->Child("Normal/vfx_Background_004 (1)").SetActive(&stage == current);
        rows[i]->Child("Normal/Gold").SetActive(i + 1 == rows.size());
        Node& look = rows[i]->Child(isCompleted ? "FinishGroup" : "Normal");
        look.Child<Text>("Lv/Text").SetText(Utils::FormatNumber(static_cast<int>(i) + 1));
        auto& row = look.Child<RewardRow>("Reward");
        row.Show(ResData::FromLists(stage.RewardId, stage.RewardNum));
        ShrinkInto(row.GetNode(), row.GetNode().Size());
        for (const RewardData& slot : row.Slots()) {  // what arrives: without an album, a card pack is energy
            slot.numText->SetText(Format("x{0:N0}", slot.num));
            Node& icon = slot.image->GetNode();  // stands beside its number, not above it
            icon.SetAnchoredPosition({icon.AnchoredPosition().x, 2});
        }
    }
    if (current && !rows.empty()) ScrollTo(*rows[static_cast<size_t>(current - stages.begin())]);
}

void UIPopupSummerWatermelonRewardDetailsController::ScrollTo(const Node& row) {
    Node& content = Child(Prizes);
    RebuildNow(content);
    const float seen = Child("Root/RewardGroup/Scroll View/Viewport").Size().y;
    const float above = content.LocalRect().Top() - row.LocalPosition().y;
    const float room = std::max(content.Size().y - seen, 0.f);
    content.SetAnchoredPosition({content.AnchoredPosition().x, std::clamp(above - seen / 2, 0.f, room)});
}

}
