#include "decoration/room/model/RoomPurchase.h"

#include "decoration/room/model/Room.h"
#include "game/economy/UserData.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

bool RoomPurchase::CostsVideo(Room& room, const Config::TableRoomNode& row) {
    return room.Data().isRVGetAttachedNode(row.id) ||
           (row.isRvGet && room.Data().GetNodeStatus(row.id) == RoomItem::Status::UnLock);
}

bool RoomPurchase::CanPay(const Config::TableRoomNode& row) {
    return row.unLockResType == UserData::ThemeDeco ||
           UserData::Instance().CanAfford(row.unLockResType, row.unLockPrice);
}

ResList RoomPurchase::Rewards(Room& room, const Config::TableRoomNode& row) {
    bool isDecorated = room.Data().GetNodeStatus(row.id) >= RoomItem::Status::Received;
    return isDecorated ? ResList() : ResData::FromLists(row.decoReward, row.rewardNum);
}

std::optional<ResList> RoomPurchase::Buy(Room& room, const Config::TableRoomNode& row, const std::string& styleId,
                                         Payment payment) {
    RoomData& data = room.Data();
    RoomItem::Status status = data.GetNodeStatus(row.id);
    if (payment == Payment::Price && (status != RoomItem::Status::UnLock || !CanPay(row))) return std::nullopt;
    if (payment == Payment::Video && !CostsVideo(room, row)) return std::nullopt;
    if (payment == Payment::Delivered && status >= RoomItem::Status::Received) return std::nullopt;

    ResList rewards = Rewards(room, row);
    UserData& user = UserData::Instance();
    if (payment == Payment::Price)
        user.ConsumeRes(row.unLockResType, row.unLockPrice, {Protocol::ITEM_CHANGE_REASON_DECORATE});
    room.BuyNode(row.id);
    data.UnLockNextNode(row.id, payment == Payment::Video ? RoomData::Paid::Video : RoomData::Paid::Price);
    if (!styleId.empty()) data.SetSelectId(row.id, styleId);
    user.AddRes(rewards, {Protocol::ITEM_CHANGE_REASON_DECORATE_REWARD});

    if (payment != Payment::Video) {
        GameBIManager& analytics = GameBIManager::Instance();
        analytics.SendDecoEvent_purchase_style(room.Id(), row.id, row.unLockPrice);
        analytics.SendGameEvent(Protocol::GAME_EVENT_DEC_MISSION, std::to_string(room.Id()), std::to_string(row.id),
                                std::to_string(row.unLockPrice));
    }
    return rewards;
}

}
