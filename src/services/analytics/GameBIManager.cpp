#include "services/analytics/GameBIManager.h"

#include "platform/core/Log.h"
#include "protocol/EventNames.h"
#include "protocol/fernhold_bi.pb.h"
#include "sdk/api/BIManager.h"
#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/PlayerFacts.h"

namespace Game {
namespace {

using Protocol::BiEventFernhold;

// What analytics calls the resources; it knows no others and takes those for diamonds.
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

BiEventFernhold::Item ItemOf(int resource) {
    for (const auto& row : items)
        if (row.resource == resource) return static_cast<BiEventFernhold::Item>(row.item);
    return BiEventFernhold::ITEM_DIAMOND;
}

uint64_t Currency(const StorageHome& home, std::string_view key) {
    auto currency = home.currency.Get(key);
    return currency ? static_cast<uint64_t>(currency->GetValue()) : 0;
}

BiEventFernhold NewRecord() {
    const auto& home = StorageManager::GetStorage<StorageHome>();
    const auto& marketing = *StorageManager::GetStorage<StorageCommon>().marketing;

    BiEventFernhold record;
    auto& common = *record.mutable_common();
    common.set_diamond(Currency(home, "currency_101"));
    common.set_coin(Currency(home, "currency_102"));
    common.set_energy(static_cast<uint64_t>(home.energy.Get()));
    common.set_total_task(static_cast<uint64_t>(StorageManager::GetStorage<StorageOrder>().finishOrderCount.Get()));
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

}

bool GameBIManager::TryParseGameEventType(const std::string& name, Protocol::GameEventType& type) {
    std::string upper = name;
    for (char& letter : upper)
        if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
    BiEventFernhold::GameEventType number{};
    bool isKnown = BiEventFernhold::GameEventType_Parse(upper, &number);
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
    auto number = static_cast<BiEventFernhold::GameEventType>(type);
    if (BiEventFernhold::GameEventType_Name(number).find("FTUE") != std::string::npos) {
        if (!StorageManager::GetStorage<StorageHome>().biEvents.TryAdd(type, type)) return;
    }
    BiEventFernhold record = NewRecord();
    auto& event = *record.mutable_game_event();
    event.set_game_event_type(number);
    event.set_status(status);
    event.set_data1(data1);
    event.set_data2(data2);
    event.set_data3(data3);
    event.mutable_extras()->insert(extras.begin(), extras.end());
    BIManager::Instance().SendEvent(record);
    gameEventSent.Raise(type, data1, data2);
}

void GameBIManager::SendItemChangeEvent(int resId, int64_t amount, int64_t current,
                                        const ItemChangeReasonArgs& reason) {
    BiEventFernhold record = NewRecord();
    auto& change = *record.mutable_item_change();
    change.set_item(ItemOf(resId));
    change.set_boost_id(reason.boostId);
    change.set_amount(amount);
    change.set_current(static_cast<uint64_t>(current));
    change.set_reason(static_cast<BiEventFernhold::ItemChangeReason>(reason.reason));
    change.set_data1(reason.data1);
    change.set_data2(reason.data2);
    change.set_data3(reason.data3);
    BIManager::Instance().SendEvent(record);
    itemChangeSent.Raise(resId, amount, current, reason);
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

}
