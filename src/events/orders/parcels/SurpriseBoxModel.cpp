#include "events/orders/parcels/SurpriseBoxModel.h"

#include <algorithm>
#include <utility>

#include "common/pool/ObjectPoolManager.h"
#include "common/pool/ObjectPoolName.h"
#include "common/time/TimeTexts.h"
#include "events/orders/SurpriseBoxEvents.h"
#include "events/orders/parcels/ActivitySurpriseBoxModel.h"
#include "events/orders/parcels/LocalSurpriseBoxModel.h"
#include "game/economy/RewardBoxes.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Using.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/FreeFlights.h"
#include "platform/assets/Assets.h"
#include "platform/time/Tween.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

void SurpriseBoxModel::OnCreate() {
    constexpr double period = 0.5;
    Every(this, "RefreshRepeating", 0, period, [this] { RefreshRepeating(); });
}

void SurpriseBoxModel::RefreshRepeating() {
    if (!Presence::IsThere()) return;
    bool isJoined = IsJoin();
    if (std::exchange(*wasJoined, isJoined) == isJoined) return;
    EventEnum::SURPRISE_REFRESH.Post();
    if (!isJoined) AutoUseSurpriseBox();
}

// --- The open parcel

const SurpriseBoxKind* SurpriseBoxModel::OpenKind() {
    for (const SurpriseBoxKind* kind : {static_cast<SurpriseBoxKind*>(&ActivitySurpriseBoxModel::Instance()),
                                        static_cast<SurpriseBoxKind*>(&LocalSurpriseBoxModel::Instance())})
        if (kind->IsJoin()) return kind;
    return nullptr;
}

std::string SurpriseBoxModel::GetJoinEndTimeString() const {
    const SurpriseBoxKind* open = OpenKind();
    return open ? CommonUtils::IconTimeStr(open->JoinEndTime() - APIManager::Now()) : "";
}

int SurpriseBoxModel::GetItemBoxId(SlotType slot) const {
    const SurpriseBoxKind* open = OpenKind();
    const int box = open ? open->GetItemBoxId(slot) : SurpriseBoxKind::NoBox;
    return box > 0 && open->FindBox(box) ? box : SurpriseBoxKind::NoBox;  // the sheet may lack it
}

ResList SurpriseBoxModel::GetSurpriseBoxReward(int id) const {
    const SurpriseBoxKind* open = OpenKind();
    auto box = open ? open->FindBox(id) : std::nullopt;
    return CommonUtils::FormatRandomBoxFinalReward(box ? &*box : nullptr);
}

ResList SurpriseBoxModel::GetShowSurpriseBoxReward(int id) const {
    const SurpriseBoxKind* open = OpenKind();
    auto box = open ? open->FindBox(id) : std::nullopt;
    return CommonUtils::FormatRandomBoxShowReward(box ? &*box : nullptr);
}

SpritePtr SurpriseBoxModel::GetBoxSprite(int id) const {
    const SurpriseBoxKind* open = OpenKind();
    return open ? Assets::FindSprite("CoomonAtlas", open->SpriteOfBox(id)) : nullptr;
}

// --- Opening one

SurpriseBoxKind* SurpriseBoxModel::KindOf(int mergeId) {
    const TableMergeItem* row = RowOf(mergeId);
    if (IsType(row, MergeItemType::ActivitySurpriseBox)) return &ActivitySurpriseBoxModel::Instance();
    if (IsType(row, MergeItemType::LocalSurpriseBox)) return &LocalSurpriseBoxModel::Instance();
    return nullptr;
}

bool SurpriseBoxModel::CanUseSurpriseBox(int mergeId) const {
    const SurpriseBoxKind* kind = IsJoin() ? nullptr : KindOf(mergeId);
    return kind && kind->CanJoin();
}

bool SurpriseBoxModel::UseMergeItem(int mergeId, Vec3 position) {
    if (!CanUseSurpriseBox(mergeId) || !KindOf(mergeId)->JoinActivity()) return false;
    *wasJoined = true;
    EventEnum::SURPRISE_REFRESH.Raise();
    Start(this, FlyToOrders(position));
    return true;
}

// A trail leads from the parcel to each order that has a box now.
Routine SurpriseBoxModel::FlyToOrders(Vec3 from) {
    constexpr float seconds = 0.5f, rise = 0.5f;
    co_await NextFrame();  // the cards make room for their boxes
    const BaseOrderController* strip = BaseOrderController::Instance();
    if (!strip || !strip->GetNode().IsActive()) co_return;
    FlyObjectManager& flights = FlyObjectManager::Instance();
    for (Vec3 to : strip->GetSurpriseBoxPosition()) {
        Node* trail = flights.SpawnPooledObject(flights.EffectRoot(), ObjectPoolName::CommonTrail);
        if (!trail) continue;
        trail->SetPosition(from);
        Vec3 middle = (from + to) * 0.5f + Vec3{0, rise};
        Tween::Path(*trail, {from, middle, to}, seconds, /*smooth=*/true)
            .SetEase(Ease::Linear)
            .OnEnd({&flights, [&flights, to, trail] {
                        flights.PlayHintStarsEffect(to);
                        ObjectPoolManager::Instance().DeSpawn(ObjectPoolName::CommonTrail, trail);
                    }});
    }
}

bool SurpriseBoxModel::AutoUseSurpriseBox() {
    constexpr auto board = MergeBoardEnum::Main;
    const MergeMainController* screen = MergeMainController::Get();
    if (IsJoin() || !screen || !screen->GetNode().IsActive()) return false;
    MergeManager& merge = MergeManager::Instance();
    for (int cell = 0; cell < merge.GetBoardCount(board); ++cell) {
        const MergeItemPtr item = merge.GetBoardItem(cell, board);
        if (item && MergeManager::IsSurpriseBox(RowOf(item)) && BoardRules::UseItem(board, cell).isGone) return true;
    }
    return false;
}

// --- Serving orders

void SurpriseBoxModel::AddSurpriseBox(ServedOrder& served) {
    int box = GetItemBoxId(SlotOf(*served.order));
    const ResList rewards = box > 0 ? GetSurpriseBoxReward(box) : ResList();
    if (rewards.empty()) return;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_SURPRISEBOX_REWARD, std::to_string(box));
    ItemChangeReasonArgs reason = Protocol::ITEM_CHANGE_SURPRISEBOX_GET;
    reason.data1 = std::to_string(box);
    served.gifts.push_back({OrderBadgeKind::SurpriseBox, WhatArrives(rewards)});
    UserData::Instance().AddRes(rewards, reason);
    if (!served.card) FreeFlights::Fly(rewards, {});  // no card lets them fly
}

}
