#include "events/offers/progress/GiftBagProgressTaskItem.h"

#include <algorithm>
#include <string>

#include "common/time/TimeTexts.h"
#include "events/offers/progress/GiftBagProgressEntries.h"
#include "events/offers/progress/GiftBagProgressModel.h"
#include "events/offers/progress/GiftBagProgressUtils.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/animation/Animator.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Slider.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizeText.h"
#include "services/settings/SettingManager.h"

namespace Game {

namespace {

// Returns the card in the order strip, or null if the player is not on the board.
Game_GiftBagProgress* GrowingCardOnBoard() {
    return SceneFsm::Current() == StatusType::Game ? GiftBagProgressUtils::GetTaskEntrance() : nullptr;
}

void ScrollToGrowingCard() {
    using Anchor = CommonUtils::MoveTargetType;
    BaseOrderController* strip = BaseOrderController::Instance();
    if (const Game_GiftBagProgress* card = GrowingCardOnBoard(); card && strip)
        strip->ScrollToTarget(card->GetNode(), Anchor::Left, Anchor::Middle, BaseOrderController::ScrollIf::Hidden);
}

}

void GiftBagProgressTaskItem::OnCreate() {
    Child<Button>("Receive/ReceiveButton").clicked.Add({this, &GiftBagProgressTaskItem::Claim});
}

void GiftBagProgressTaskItem::Init(const Config::GiftBagProgressTaskConfig& config) {
    task = &config;
    for (const char* state : {"Normal", "Receive", "Finish"}) {
        const Node& face = Child(state);
        face.Child<RewardRow>("Reward").Show(GiftBagProgressModel::RewardsOf(*task), {.alwaysCounts = true});
        auto* label = face.Child("Text").Require<LocalizeText>();
        label->SetTerm(task->LabelText);
        label->SetTermFormats({Utils::FormatNumber(task->CollectCount)});
    }
    RefreshView();
}

void GiftBagProgressTaskItem::RefreshView() {
    const GiftBagProgressModel& model = GiftBagProgressModel::Instance();
    bool isComplete = model.IsTaskComplete(*task), isClaimed = model.IsClaimed(*task);
    Child("Normal").SetActive(!isComplete && !isClaimed);
    Child("Receive").SetActive(isComplete);
    Child("Finish").SetActive(isClaimed);
    ShowProgress(static_cast<float>(model.GetTaskCollectCount(*task)));
    PlayLocks(model.IsBought() ? "UnlockNormal" : "Normal");
    Child("Receive/ReceiveButton/Locked").SetActive(!model.IsBought());
    RefreshTimeGroupShow();
}

void GiftBagProgressTaskItem::RefreshTimeGroupShow() {
    Node* clock = GetNode().Find("TimeTaskGroup");
    if (!clock) return;
    const GiftBagProgressModel& model = GiftBagProgressModel::Instance();
    clock->SetActive(model.TimeLimitTaskCanShow(*task));
    if (clock->IsActiveSelf())
        clock->Child<Text>("TimeText").SetText(CommonUtils::FormatLongToTimeStr(model.TimeToDeadline(*task)));
    // Without the clock below it, the label of a ripe task has both lines.
    constexpr float fromTop = 12, lineHeight = 36;
    Child("Receive/Text").SetInset(Node::Edge::Top, fromTop, clock->IsActiveSelf() ? lineHeight : 2 * lineHeight);
    GetNode().SetActive(model.IsTaskCanShow(*task) || model.IsClaimed(*task));
}

void GiftBagProgressTaskItem::ShowProgress(float count) {
    Child<Text>("Normal/Slider/Text").SetText(Format("{0:N0}/{1:N0}", static_cast<int64_t>(count), task->CollectCount));
    Child<Slider>("Normal/Slider").SetValue(count / static_cast<float>(task->CollectCount));
}

void GiftBagProgressTaskItem::PlayLocks(std::string_view state) {
    Child<Animator>("Normal/Lock").Play(state);
    Child<Animator>("Receive/Lock").Play(state);
}

void GiftBagProgressTaskItem::Claim() {
    GiftBagProgressModel& model = GiftBagProgressModel::Instance();
    if (!model.IsTaskComplete(*task)) return;
    if (!model.IsBought()) return claimedLocked();
    Vec3 from = Child("Receive/Reward").Position();  // the claim moves the row to the end of the list
    if (!model.CollectTaskReward(*task)) return;
    FlyObjectManager& flights = FlyObjectManager::Instance();
    for (const ResData& reward : GiftBagProgressModel::RewardsOf(*task)) {
        if (UserData::IsResource(reward.id))
            flights.FlyCurrency(CurrencyGroupManager::Instance().GetCurrencyUseController(), reward, from,
                                {.time = 0.5f, .showNum = true, .showEffect = true, .delayTime = 0.15f});
        else
            flights.FlyToItemTarget(reward, from, {.delay = 1.1f, .showEffect = true, .destScale = 0.7f});
    }
}

Routine GiftBagProgressTaskItem::PerformCompletedTask(int oldValue, int newValue) {
    constexpr float fillSeconds = 0.5f;
    auto from = static_cast<float>(oldValue), to = static_cast<float>(newValue);
    Child("Normal").SetActive(true);
    Child("Receive").SetActive(false);
    Child("Finish").SetActive(false);
    PlayLocks(GiftBagProgressModel::Instance().IsBought() ? "UnlockNormal" : "Normal");
    ShowProgress(from);
    co_await Seconds(0.3);
    Tween::Float(from, to, fillSeconds, {this, &GiftBagProgressTaskItem::ShowProgress});
    ScrollToGrowingCard();
    co_await Seconds(fillSeconds);
    FlyRewards(task->RewardNum[0], Child("Normal/Reward/Item1/Icon"));
    co_await Seconds(0.5);
}

void GiftBagProgressTaskItem::FlyRewards(int rewardNum, const Node& star) {
    constexpr int mostStars = 10, fewStars = 5;
    Vec3 to;
    if (Game_GiftBagProgress* card = GrowingCardOnBoard()) {
        to = card->PriceText().GetNode().Position();
        card->ExpectStars(rewardNum);
    } else {
        const EventIcon* icon = SceneFsm::Current() == StatusType::Game ? nullptr : GiftBagProgressUtils::GetAuxItem();
        if (!icon || !icon->GetNode().IsActive()) return;
        to = icon->GetNode().Position();
    }
    int count = std::min(rewardNum, mostStars);
    float stagger = count < fewStars ? 0.3f : 0.1f;
    FlyObjectManager& flights = FlyObjectManager::Instance();
    auto land = [to] {
        FlyObjectManager::Instance().PlayHintStarsEffect(to);
        ShakeManager::ShakeLight();
    };
    for (int i = 0; i < count; ++i)
        flights.FlyObject(&star, star.Position(), to,
                          {.showEffect = true, .delayTime = stagger * static_cast<float>(i)}, {&flights, land});
}

}
