#include "game/orders/strip/OrderDelivery.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "config/RewardLimit.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/MergeEvent.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderCell.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"
#include "services/settings/SettingManager.h"

namespace Game::OrderDelivery {

namespace {

constexpr int fewCopies = 4;  // more than these follow each other faster

FlyObjectManager& Flights() {
    return FlyObjectManager::Instance();
}

float TokenGap(int count) {
    return count <= fewCopies ? 0.3f : 0.1f;
}

Vec3 RewardStart(const BaseOrderArea& card, size_t index) {
    const Node* slot = card.GetCellTransform(static_cast<int>(index));
    return CenterOf(slot && slot->IsActiveSelf() ? *slot : card.Body());
}

// The flag turns true when the last flight has landed.
using Landed = std::shared_ptr<bool>;

Routine WaitFor(Landed landed) {
    while (!*landed) co_await NextFrame();
}

// The bar below the board stops describing an item that was delivered.
void MergeBoardSelectStatusRefresh(const ServedOrder& served) {
    const MergeMainController* screen = MergeMainController::Get();
    int selected = screen && screen->Board() ? screen->Board()->SelectIndex() : -1;
    if (std::ranges::count(served.boardItems, selected, &ServedOrder::BoardItem::cell) > 0)
        MergeEvent::MERGE_BORAD_SELECTED_GRID.Raise({});
}

Landed FinishOrderBoardAnimLogic(BaseOrderArea& card, const ServedOrder& served) {
    constexpr float seconds = 0.8f;
    const MainBoardView* board = MainBoardView::Find();
    auto landed = std::make_shared<bool>(served.boardItems.empty() || !board);
    for (size_t i = 0; board && i < served.boardItems.size(); ++i) {
        auto [boardCell, id] = served.boardItems[i];
        BaseOrderCell* cell = card.OrderCells()[VerifyOrderCellIndex(i, id, card)].Get();
        bool isFirst = i == 0, isLast = i + 1 == served.boardItems.size();
        auto arrive = [=] {
            Flights().PlayHintStarsEffect(CenterOf(cell->GetNode()),
                                          {.playAudio = isFirst, .specialSoundId = SoundId::Sparkle});
            cell->PlayShake();
            if (isLast) *landed = true;
        };
        Flights().FlyObject(boardCell, id, board->CellPosition(boardCell), cell->GetNode(), seconds, {cell, arrive});
    }
    return landed;
}

// The card told the player of a box, not of what is in it. So a sum shows its number.
void OpenGift(const ServedOrder::Gift& gift, Vec3 from) {
    Flights().PlayHintStarsEffect(from);
    for (const ResData& reward : gift.rewards)
        if (UserData::IsResource(reward.id))
            Flights().FlyCurrency(CurrencyGroupManager::Instance().Bar(), reward, from, payoutFlight);
        else
            FlyRewardAnim(reward, from);
}

Landed PlayRewardAnimLogic(BaseOrderArea& card, const ServedOrder& served) {
    constexpr int limitTimeToken = 50;
    ShakeManager::ShakeLight();
    card.PlayShake();
    const ResList& rewards = served.rewards;
    auto landed = std::make_shared<bool>(rewards.empty());
    for (size_t i = 0; i < rewards.size(); ++i) {
        auto arrive = [landed, isLast = i + 1 == rewards.size()] { *landed = *landed || isLast; };
        FlyRewardAnim(rewards[i], RewardStart(card, i), {&card, arrive});
    }
    const ResList& extras = served.extraRewards;
    for (size_t i = 0; i < extras.size(); ++i)
        FlyRewardAnim(extras[i], extras[i].id == limitTimeToken ? card.BadgePosition(OrderBadgeKind::LimitTimeOrder)
                                                                : RewardStart(card, i));
    for (const ServedOrder::Gift& gift : served.gifts) OpenGift(gift, card.BadgePosition(gift.badge));
    OrderHooks::Instance().flights.Raise(served);
    return landed;
}

void FlyTokens(const ResData& tokens, Vec3 from, float seconds, float gap, Event<> whenLanded) {
    auto announce = [whenLanded] { whenLanded.Post(); };
    Flights().FlyCurrency(tokens, from, {.time = seconds, .delayTime = gap}, {&Flights(), announce});
}

}

Vec3 CenterOf(const Node& node) {
    return node.ToWorld(node.LocalRect().Center());
}

Routine Play(Ref<BaseOrderArea> card, ServedOrder served) {
    // The rewards are paid already, but the counters wait for them.
    CurrencyGroupManager::Expected expected;
    for (const ResList* paid : {&served.rewards, &served.extraRewards, &served.tokens})
        expected.Add(CurrencyGroupManager::Instance().Expect(*paid));
    for (const ServedOrder::Gift& gift : served.gifts)
        expected.Add(CurrencyGroupManager::Instance().Expect(gift.rewards));

    MergeBoardSelectStatusRefresh(served);
    Landed landed = FinishOrderBoardAnimLogic(*card, served);
    co_await WaitFor(landed);
    landed = PlayRewardAnimLogic(*card, served);
    expected.Release();  // the flights hold the counters back from here on
    co_await WaitFor(landed);
    BaseOrderManager::Instance().RewardAnimEndLogic(served);
}

size_t VerifyOrderCellIndex(size_t index, int itemId, const BaseOrderArea& card) {
    const auto& cells = card.OrderCells();
    auto takes = [&](size_t i) { return cells[i]->GetNode().IsActiveSelf() && cells[i]->Id() == itemId; };
    if (index < cells.size() && takes(index)) return index;
    for (size_t i = 0; i < cells.size(); ++i)
        if (takes(i)) return i;
    return 0;
}

void FlyRewardAnim(const ResData& reward, Vec3 from, Callback<> landed) {
    if (reward.count < 1) return landed();
    if (UserData::IsResource(reward.id))
        Flights().FlyCurrency(CurrencyGroupManager::Instance().Bar(), reward, from,
                              {.time = 1, .showEffect = true, .delayTime = reward.count <= fewCopies ? 0.1f : 0.06f},
                              std::move(landed));
    else
        Flights().FlyToItemTarget(reward, from, prizeFlight, std::move(landed));
}

void FlyDetective(const ResList& biscuits, Vec3 from) {
    for (const ResData& biscuit : biscuits) {
        Flights().FlyCurrency(biscuit, from, {.time = 1, .delayTime = TokenGap(biscuit.count)});
        for (int i = 0; i < std::min(biscuit.count, Config::RewardLimit::MostPieces); ++i)
            GameBIManager::Instance().SendMergeEvent(
                {.MergeEventType = Protocol::MERGE_CHANGE_REASON_DETECTIVE, .itemAId = biscuit.id, .isChange = true});
    }
}

void FlyDayLoop(int count, Vec3 from) {
    FlyTokens({UserData::DayLoop, count}, from, 0.5f, 0.3f, EventEnum::Day_LOOP_SCORE_UPDATE);
}

void FlyFishCulture(int count, Vec3 from) {
    FlyTokens({UserData::FishCultureScore, count}, from, 0.5f, 0.3f, EventEnum::FISH_CULTURE_SCORE_UPDATE);
}

void FlyExp(int count, Vec3 from) {
    FlyTokens({UserData::NewbieRoomExp, count}, from, 1, TokenGap(count), EventEnum::NEWBIE_ROOM_ADDEXP);
}

void FlyFrenzyCard(int cardId, Vec3 from) {
    Flights().FlyToItemTarget({cardId, 1}, from, {.delay = 0.1f, .time = 1, .showEffect = true});
}

void FlyStarJourney(int count, Vec3 to, const Node& badge, float seconds, Callback<> landed) {
    constexpr int mostStars = 10;
    int stars = std::min(count, mostStars);
    Vec3 from = CenterOf(badge);
    for (int i = 0; i < stars; ++i) {
        auto arrive = [=] {
            Flights().PlayHintStarsEffect(from);
            ShakeManager::ShakeLight();
            if (i + 1 == stars) landed();
        };
        Flights().FlyObject(&badge, from, to,
                            {.showEffect = true, .time = seconds, .delayTime = TokenGap(stars) * static_cast<float>(i)},
                            {&Flights(), arrive});
    }
}

}
