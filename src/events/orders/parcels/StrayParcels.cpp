// Joins stray parcels to the game: the event, the item that needs no event, and the boxes on the orders.
#include <memory>

#include "config/merge/MergeTables.h"
#include "events/kit/EventSetup.h"
#include "events/orders/parcels/ActivitySurpriseBoxModel.h"
#include "events/orders/parcels/LocalSurpriseBoxModel.h"
#include "events/orders/parcels/SurpriseBoxBadge.h"
#include "events/orders/parcels/SurpriseBoxModel.h"
#include "events/orders/parcels/SurpriseBoxSheets.h"
#include "events/orders/parcels/UIPopupSurpriseBoxStartController.h"
#include "framework/NumberOption.h"
#include "framework/SceneHooks.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/MergeManager.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/AddOrderBadge.h"
#include "game/rewards/tips/RewardTopTipController.h"
#include "platform/data/JsonValue.h"
#include "platform/time/Durations.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Order.h"
#include "sdk/storage/records/ScoreEvents.h"

namespace Game {

namespace {

SurpriseBoxModel& Parcels() {
    return SurpriseBoxModel::Instance();
}

ActivitySurpriseBoxModel& Stray() {
    return ActivitySurpriseBoxModel::Instance();
}

class BoxesOnOrders : public SurpriseBoxContents {
    ResList GetShowSurpriseBoxReward(int boxId) const override {
        return Parcels().IsJoin() ? Parcels().GetShowSurpriseBoxReward(boxId)
                                  : SurpriseBoxContents::GetShowSurpriseBoxReward(boxId);
    }
};

bool OpenParcel(const TableMergeItem& row, MergeBoardEnum board, int /*cell*/, Vec3 position) {
    return board == MergeBoardEnum::Main && Parcels().UseMergeItem(row.id, position);
}

// Takes the parcel out of the reward queue and opens it.
void OpenStrayParcel() {
    if (!Stray().IsHandedOut()) Stray().HandOut();
    const StorageSurpriseBox& record = Stray().Storage();
    if (MergeManager::Instance().RemoveMergeItem(record.mergeId, record.activityId, MergeBoardEnum::Main))
        Parcels().UseMergeItem(record.mergeId, {});
}

ResList PayBoxOfFirstOrder() {
    const auto& orders = BaseOrderManager::CurrentOrders();
    if (orders.IsEmpty()) return {};
    ServedOrder served{.order = orders[0]};
    Parcels().AddSurpriseBox(served);
    return served.gifts.empty() ? ResList() : served.gifts.front().rewards;
}

void AddParcelOptions(Feature& feature) {
    constexpr const char* category = "惊喜盒子";
    feature.Option({"RestActivityBox", category, "重置活动惊喜盒子"}, [] { Stray().RestartRun(); });
    auto openMinutes = AddNumberOption(feature, {"ActivityBoxEndTime", category, "活动惊喜盒子加入活动结束时间"}, 1);
    feature.Option({"SetActivityBoxJoinEndTime", category, "更新活动惊喜盒子加入活动结束时间"}, [openMinutes] {
        if (Stray().IsJoin()) Stray().SetJoinEndTime(*openMinutes);
    });
    auto waitingMinutes =
        AddNumberOption(feature, {"ActivityBoxJoinBagEndTime", category, "活动惊喜盒子临时背包消失时间"}, 1);
    feature.Option({"SetActivityBoxJoinBagEndTime", category, "设置活动惊喜盒子临时背包消失时间"}, [waitingMinutes] {
        if (Stray().IsHandedOut()) Stray().SetJoinBagEndTime(*waitingMinutes);
    });
    feature.Option({"RestLocalBox", category, "重置本地惊喜盒子"},
                   [] { StorageBase::Clear(LocalSurpriseBoxModel::LocalSurpriseBox()); });
    auto localMinutes = AddNumberOption(feature, {"LocalBoxEndTime", category, "活动本地惊喜盒子加入活动结束时间"}, 1);
    feature.Option({"SetLocalBoxEndTimeBoxJoinEndTime", category, "更新本地惊喜盒子加入活动结束时间"}, [localMinutes] {
        StorageSurpriseBox& box = LocalSurpriseBoxModel::LocalSurpriseBox();
        if (box.isJoinActivity) box.joinEndTime = APIManager::Now() + *localMinutes * MinuteMs;
    });
    feature.ScriptKey("parcel-open", [] { return Parcels().IsJoin(); });
}

}

void AddStrayParcels(Feature& feature) {
    EventSetup event(feature, Stray(), {.join = OpenStrayParcel, .earn = PayBoxOfFirstOrder});
    feature.OnLoad(LoadStep::GlobalTables, [] { Config::LocalSurpriseBoxManager::Instance().InitTableConfigs(); });
    feature.OnInit([] { Parcels(); });  // it watches the time from now on
    event.Window<UIPopupSurpriseBoxStartController>(UINameConst::UIPopupSurpriseBoxStart, {.parcel = 560001});
    event.PopUp("SurpriseBoxModel.CanShowJoinView", [] { return Stray().CanShowJoinView(); });

    feature.Provide<BoxesOnOrders>();
    feature.Add(ItemUse{MergeItemType::ActivitySurpriseBox, OpenParcel});
    feature.Add(ItemUse{MergeItemType::LocalSurpriseBox, OpenParcel});
    SceneHooks::Instance().boardSettled.Add([] { Parcels().AutoUseSurpriseBox(); });
    OrderHooks::Instance().tokens.Add(OrderToken::SurpriseBox,
                                      [](ServedOrder& served) { Parcels().AddSurpriseBox(served); });
    AddOrderBadge<SurpriseBoxBadge>(OrderBadgeKind::SurpriseBox);
    AddParcelOptions(feature);
}

}
