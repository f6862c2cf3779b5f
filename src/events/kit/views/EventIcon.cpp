#include "events/kit/views/EventIcon.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "common/time/TimeTexts.h"
#include "events/kit/views/CounterNames.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/animation/Animator.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"

namespace Game {

bool EventIcon::IsDue(const TimedEvent& event, const EventEntry& entry) {
    return event.IsAvailable() && (!entry.isShown || entry.isShown());
}

void EventIcon::Bind(TimedEvent& owner, EventEntry description) {
    event = &owner;
    entry = std::move(description);
    if (Node* time = FindPart("FreeTag/Text", "Root/TimeGroup/TimeText")) timeLabel = time->Get<Text>();
    if (Node* redPoint = FindPart("RedPoint", "Root/RedPoint")) dot = redPoint->Require<RedDot>();
    if (Node* fill = entry.progress ? FindPart("Root/Slider", "Root/SliderGroup/Slider") : nullptr) {
        bar = fill->Require<ProgressBar>();
        bar->Show(entry.progress());
        // Energy moves it with the tap, not with the next refresh.
        BoardHooks::Instance().energyTapped.Add(
            EnergyTapOrder::Other, {this, [this](const EnergyTap&) {
                                        if (flying == 0 && GetNode().IsActive() && event && IsDue(*event.Get(), entry))
                                            MoveBar();
                                    }});
    }
    OnBound();
    UpdateUI();
    Every(this, "UpdateUI", 1, 1, [this] {
        UpdateUI();
        OnTick();
    });
}

void EventIcon::UpdateUI() {
    const bool isShown = event && IsDue(*event.Get(), entry);
    const bool isAtEnd = !isShown && GetNode().IsActive() && event && event->HasEnded();
    if (!std::exchange(hasNodded, isAtEnd) && isAtEnd) return Nod();  // and goes with the next refresh
    GetNode().SetActive(isShown);
    if (!isShown) return;
    if (timeLabel)
        timeLabel->SetText(entry.timeText ? entry.timeText() : CommonUtils::IconTimeStr(event->PhaseTimeLeft()));
    if (dot) dot->SetCount(entry.redDot(), entry.countsFrom);
    if (flying == 0) ShowScore();
    OnRefresh();
}

void EventIcon::Nod() {
    constexpr float bow = -14, down = 0.2f, up = 0.3f;
    Sequence().Append(Tween::Rotate(GetNode(), {0, 0, bow}, down)).Append(Tween::Rotate(GetNode(), {}, up));
}

void EventIcon::ShowScore() {
    if (bar) MoveBar();
    if (entry.prize) {
        Node& prize = Child("Root/Prize");
        int id = entry.prize();
        prize.SetActive(id != 0);
        if (id != 0) prize.Child<Image>("").SetSprite(UserData::GetResourceIcon(WhatArrives({{id, 1}}).front().id));
    }
    if (entry.rank) {
        int rank = entry.rank();
        Child("Root/RankGroup").SetActive(rank > 0);
        Child<Text>("Root/RankGroup/RankText").SetText(Utils::FormatNumber(rank));
        const int total = rank > 0 || !entry.total ? 0 : entry.total();
        if (entry.total) Child("Root/Total").SetActive(total > 0);
        if (total > 0) Child<Text>("Root/Total/Text").SetText(Utils::FormatNumber(total));
    }
}

void EventIcon::SetScore(std::string_view textPath, std::string_view score) {
    auto& text = Child<Text>(textPath);
    if (text.GetText() == score) return;
    text.SetText(score);
    GiveWay();
}

void EventIcon::MoveBar() {
    if (!bar->MoveTo(entry.progress())) return;
    CounterNames::Instance().Tell(GetNode(), *event.Get());
    GiveWay();
}

void EventIcon::GiveWay() {
    constexpr float fade = 0.2f;
    auto* turns = timeLabel ? timeLabel->GetNode().Parent()->Get<Animator>() : nullptr;
    if (turns && turns->CurrentState() == "idle") turns->CrossFade("idle", fade);
}

void EventIcon::OnButtonClick() {
    if (entry.introduction) GuideSubSystem::Instance().SaveStorage(*entry.introduction);
    if (event && IsDue(*event.Get(), entry)) entry.open();  // the icon may outstay its event by a second
}

std::string_view EventIcon::KeyInSight(std::string_view onBoard, std::string_view atHome) {
    const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry(onBoard);
    return icon && icon->IsActive() ? onBoard : atHome;
}

void EventIcon::FlyTokens(std::string_view key, int count, Vec3 from, Callback<> landed) {
    auto left = std::make_shared<int>(count);
    FlyShares(key, count, from, Unowned([left, landed](int share) {
                  if ((*left -= share) == 0) landed();
              }));
}

void EventIcon::FlyShares(std::string_view key, int count, Vec3 from, Callback<int> landed) {
    constexpr float seconds = 0.7f, gap = 0.1f;
    auto* icon = ActivityDynamicEntryManager::Instance().GetDynamicEntryBehaviour<EventIcon>(key);
    Node* token = icon && icon->GetNode().IsActive() ? icon->FindPart("Icon", "Root/ItemIcon") : nullptr;
    if (!token || count < 1) return landed(count);

    int share = ShareOfCopy(count), copies = (count - 1) / share + 1;
    FlyObjectManager& flights = FlyObjectManager::Instance();
    for (int i = 0; i < copies; ++i) {
        auto arrive = [icon = Ref<EventIcon>(icon), landed, amount = std::min(share, count - i * share)] {
            if (icon) icon->OnTokenLanded();
            landed(amount);
        };
        ++icon->flying;
        flights.FlyObject(token, from, token->Position(),
                          {.showEffect = true, .time = seconds, .delayTime = gap * static_cast<float>(i)},
                          {&flights, arrive});
    }
}

int EventIcon::ShareOfCopy(int count) {
    constexpr int mostCopies = 8;
    return (count - 1) / std::min(count, mostCopies) + 1;
}

void EventIcon::OnTokenLanded() {
    FlyObjectManager::Instance().PlayArrival(&GetNode());
    GiveWay();
    if (--flying == 0 && GetNode().IsActiveSelf()) ShowScore();
}

Node* EventIcon::FindPart(std::string_view atHome, std::string_view onBoard) const {
    Node* part = GetNode().Find(onBoard);
    return part ? part : GetNode().Find(atHome);
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::EventIcon>();
