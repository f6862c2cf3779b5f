#include "services/analytics/GameBIManager.h"

#include <algorithm>
#include <iterator>
#include <optional>

#include "config/merge/GameConfigManager.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/Names.h"
#include "protocol/bi.pb.h"
#include "protocol/fernhold_bi.pb.h"
#include "sdk/api/BIManager.h"
#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/PlayerFacts.h"

namespace Game {
namespace {

using Protocol::BiEventFernhold;

// The analytics item of each resource id.
constexpr struct {
    int resource;
    Protocol::Item item;
} items[] = {
    {102, Protocol::ITEM_COIN},
    {101, Protocol::ITEM_DIAMOND},
    {201, Protocol::ITEM_ENERGY},
    {104, Protocol::ITEM_EXP},
    {903, Protocol::ITEM_STAR},
    {702, Protocol::ITEM_NEWBIEROOM_KNIFE},
    {501, Protocol::ITEM_FISHPOND_TOKEN},
    {601, Protocol::ITEM_TREASURE_HUMMER},
    {801, Protocol::ITEM_STAR_JOURNEY},
    {904, Protocol::ITEM_MOMENTSLIGHT_PAINTBRUSH},
    {905, Protocol::ITEM_HOE},
    {90, Protocol::ITEM_HOE_SIX},
    {930, Protocol::ITEM_GARDENTREASURE_SHOVEL},
    {931, Protocol::ITEM_GARDENTREASURE_BOMB},
    {932, Protocol::ITEM_FISH_CULTURE_SCORE},
    {933, Protocol::ITEM_CANDY_SCORE},
};

// Grants of these kinds are not reported as a change of the board.
constexpr Protocol::MergeEventType noChanges[] = {
    Protocol::MERGE_CHANGE_REASON_CARDGIFT_GET, Protocol::MERGE_CHANGE_REASON_COINRUSH_MISSION,
    Protocol::MERGE_CHANGE_REASON_DAYLOOP_GET, Protocol::MERGE_CHANGE_REASON_ENERGYRACE_GET,
    Protocol::MERGE_CHANGE_REASON_STAGE_REWARD_GET};

uint64_t Currency(const StorageHome& home, std::string_view key) {
    auto currency = home.currency.Get(key);
    return currency ? static_cast<uint64_t>(currency->GetValue()) : 0;
}

BiEventFernhold NewRecord() {
    const auto& home = SavedHome();
    const auto& marketing = *SavedCommon().marketing;

    BiEventFernhold record;
    auto& common = *record.mutable_common();
    common.set_diamond(Currency(home, "currency_101"));
    common.set_coin(Currency(home, "currency_102"));
    common.set_energy(static_cast<uint64_t>(home.energy.Get()));
    common.set_total_task(static_cast<uint64_t>(SavedOrders().finishOrderCount.Get()));
    common.set_level(static_cast<uint32_t>(home.level.Get()));
    common.set_current_room_id(static_cast<uint32_t>(home.curRoomId.Get()));
    common.set_current_room_completion(static_cast<uint32_t>(RoomProgress::Get().Completion()));
    common.set_adcommonid(static_cast<uint32_t>(PlayerSegments::Get().AdCommonId()));
    common.set_pay_level(static_cast<uint32_t>(PlayerSegments::Get().PayLevel()));
    common.set_networklocal(marketing.network.Get());
    common.set_campaignlocal(marketing.campaign.Get());
    common.set_fbinstallreferrerlocal(marketing.fbInstallReferrer.Get());
    return record;
}

// Returns false if the event is a first-time event that this save has sent before.
bool SendGameRecord(Protocol::GameEventType type, const std::string& data1, const std::string& data2,
                    const std::string& data3, const GameBIManager::Texts& extras, const std::string& status) {
    auto number = static_cast<BiEventFernhold::GameEventType>(type);
    bool isFirstTimeOnly = BiEventFernhold::GameEventType_Name(number).find("FTUE") != std::string::npos;
    if (isFirstTimeOnly && !SavedHome().biEvents.TryAdd(type, type)) return false;

    BiEventFernhold record = NewRecord();
    auto& event = *record.mutable_game_event();
    event.set_game_event_type(number);
    event.set_status(status);
    event.set_data1(data1);
    event.set_data2(data2);
    event.set_data3(data3);
    event.mutable_extras()->insert(extras.begin(), extras.end());
    BIManager::Instance().SendEvent(record);
    if (isFirstTimeOnly) Log::Info("FTE Event Type: \t{0}", Protocol::NameOf(number));
    return true;
}

BiEventFernhold::Decoration RoomAction(const char* feature, int roomId) {
    BiEventFernhold::Decoration decoration;
    decoration.set_feature(feature);
    decoration.set_room_id(static_cast<uint32_t>(roomId));
    return decoration;
}

}

Protocol::Item GameBIManager::ResourceId2BIItem(int resId) {
    for (const auto& row : items)
        if (row.resource == resId) return row.item;
    return Protocol::ITEM_DIAMOND;
}

bool GameBIManager::TryParseGameEventType(const std::string& name, Protocol::GameEventType& type) {
    std::string upper = name;
    for (char& letter : upper)
        if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
    BiEventFernhold::GameEventType number{};
    bool isKnown = BiEventFernhold::GameEventType_Parse(upper, &number);
    if (!isKnown && name.find_first_not_of("0123456789") == std::string::npos)
        if (std::optional<int> digits = Platform::ParseNumber<int>(name)) {
            number = static_cast<BiEventFernhold::GameEventType>(*digits);
            isKnown = true;
        }
    if (!isKnown) Log::Error("TryParseGameEventType, parse error, string : {0}", name);
    type = static_cast<Protocol::GameEventType>(isKnown ? number : 0);
    return isKnown;
}

bool GameBIManager::TryParseGameEventType(Protocol::GameEventType type, std::string& name) {
    bool isKnown = BiEventFernhold::GameEventType_IsValid(type);
    if (!isKnown) Log::Error("TryParseGameEventType, parse error, event : {0}", static_cast<int>(type));
    name = isKnown ? BiEventFernhold::GameEventType_Name(static_cast<BiEventFernhold::GameEventType>(type)) : "ERROR";
    return isKnown;
}

void GameBIManager::SendGameEvent(Protocol::GameEventType type, const std::string& data1, const std::string& data2,
                                  const std::string& data3, const Texts& extras, const std::string& status) {
    Guarded("BI SendGameEvent:", [&] {
        if (SendGameRecord(type, data1, data2, data3, extras, status)) gameEventSent.Raise(type, data1, data2);
    });
}

void GameBIManager::SendHomeGameEvent(Protocol::GameEventType type, const std::string& data1, const std::string& data2,
                                      const std::string& data3) {
    Guarded("BI SendGameEvent:", [&] { SendGameRecord(type, data1, data2, data3, {}, {}); });
}

void GameBIManager::SendItemChangeEvent(int resId, int64_t amount, int64_t current,
                                        const ItemChangeReasonArgs& reason) {
    Guarded("BI SendItemChangeEvent:", [&] {
        BiEventFernhold record = NewRecord();
        auto& change = *record.mutable_item_change();
        change.set_item(static_cast<BiEventFernhold::Item>(ResourceId2BIItem(resId)));
        change.set_boost_id(reason.boostId);
        change.set_amount(amount);
        change.set_current(static_cast<uint64_t>(current));
        change.set_reason(static_cast<BiEventFernhold::ItemChangeReason>(reason.reason));
        change.set_data1(reason.data1);
        change.set_data2(reason.data2);
        change.set_data3(reason.data3);
        BIManager::Instance().SendEvent(record);
        itemChangeSent.Raise(resId, amount, current, reason);
    });
}

void GameBIManager::SendMergeEvent(const MergeEventArgs& args, bool isSendBi) {
    if (isSendBi) {
        BiEventFernhold record = NewRecord();
        auto& event = *record.mutable_merge_event();
        event.set_merge_event_type(static_cast<BiEventFernhold::MergeEventType>(args.MergeEventType));
        event.set_item_a_id(std::to_string(args.itemAId));
        event.set_item_a_level(static_cast<uint32_t>(args.ItemALevel));
        event.set_item_b_id(std::to_string(args.itemBId));
        event.set_item_b_level(static_cast<uint32_t>(args.itemBLevel));
        event.set_item_c_id(std::to_string(args.itemCId));
        event.set_item_c_level(static_cast<uint32_t>(args.itemCLevel));
        event.set_is_lock(args.isLock);
        event.set_is_change(args.isChange);
        const BoardSpace& space = BoardSpace::Get();
        event.set_bag_remain_cell(static_cast<uint32_t>(space.BagItems()));
        event.set_bag_total_cell(static_cast<uint32_t>(space.BagSize()));
        event.set_board_remain_cell(static_cast<uint32_t>(space.FreeCells()));
        event.set_data1(args.data1);
        event.mutable_extras()->insert(args.extras.begin(), args.extras.end());
        BIManager::Instance().SendEvent(record);
    }
    mergeEventSent.Raise(args);
}

void GameBIManager::SendMergeEvent(const std::vector<int>& resId, const std::vector<int>& resNum,
                                   Protocol::MergeEventType type) {
    for (size_t i = 0; i < resId.size() && i < resNum.size(); ++i) SendGrantedItem(resId[i], resNum[i], type);
}

void GameBIManager::SendGrantedItem(int id, int count, Protocol::MergeEventType type) {
    const auto* item = Config::GameConfigManager::GetItemConfig(id);
    if (!item || BoardSpace::Get().IsResource(id)) return;
    SendMergeEvent({.MergeEventType = type,
                    .itemAId = id,
                    .ItemALevel = item->level,
                    .isChange = std::ranges::find(noChanges, type) == std::end(noChanges),
                    .data1 = std::to_string(count)});
}

void GameBIManager::SendOpsEvent(const google::protobuf::Message& payload) {
    BiEventFernhold record = NewRecord();
    const auto* choice = BiEventFernhold::descriptor()->FindOneofByName("payload");
    for (int i = 0; i < choice->field_count(); ++i)
        if (choice->field(i)->message_type() == payload.GetDescriptor())
            record.GetReflection()->MutableMessage(&record, choice->field(i))->CopyFrom(payload);
    BIManager::Instance().SendEvent(record);
}

void GameBIManager::SendCommonOpsEvent(Protocol::CommonOpsEventType type, Protocol::CommonOpsEventAction eventAction,
                                       const std::string& eventId, std::vector<std::string> args) {
    Guarded("BI SendCommonOpsEvent:", [&] {
        auto name = Protocol::NameOf(static_cast<Protocol::BiEventCommon::CommonOpsEventType>(type));
        BIManager::Instance().SendCommonOpsEvent(name, eventId, eventAction, std::move(args));
    });
}

void GameBIManager::SendDecoEvent(const google::protobuf::Message& decoration) {
    Guarded("BI SendDecoEvent:", [&] { SendOpsEvent(decoration); });
}

void GameBIManager::SendDecoEvent_enter_room(int roomId) {
    SendDecoEvent(RoomAction("enter_room", roomId));
}

void GameBIManager::SendDecoEvent_purchase_style(int roomId, int64_t nodeId, int64_t keyCost) {
    auto decoration = RoomAction("purchase_style", roomId);
    decoration.set_room_node_id(static_cast<uint64_t>(nodeId));
    decoration.set_room_node_key_cost(static_cast<uint64_t>(keyCost));
    SendDecoEvent(decoration);
}

void GameBIManager::SendDecoEvent_ChangeItem(int roomId, int64_t nodeId, const std::string& itemId) {
    auto decoration = RoomAction("change_style", roomId);
    decoration.set_room_node_id(static_cast<uint64_t>(nodeId));
    decoration.set_room_node_item_id(itemId);
    SendDecoEvent(decoration);
}

void GameBIManager::SendDecoEvent_complete_room(int roomId) {
    SendDecoEvent(RoomAction("complete_room", roomId));
}

}

template class Framework::Manager<Game::GameBIManager>;
