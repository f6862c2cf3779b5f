#include "debug/player/Ledger.h"

#include <cmath>

#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "platform/time/Durations.h"
#include "protocol/Names.h"
#include "protocol/fernhold_bi.pb.h"

namespace Game {

namespace {

double WorthOfOne(int resource) {
    constexpr double gem = 4, coin = 1. / 6, secondOfEndlessEnergy = 12. / 60;
    switch (resource) {
        case UserData::Energy: return 1;
        case UserData::Diamond: return gem;
        case UserData::Coin: return coin;
        case UserData::Infinity_Energy: return secondOfEndlessEnergy;
        default: return 0;
    }
}

double WorthOfItem(const TableMergeItem& item) {
    constexpr double priceInEnergy = 4;
    constexpr std::pair<MergeItemType, int> currencies[] = {{MergeItemType::diamonds, UserData::Diamond},
                                                            {MergeItemType::energy, UserData::Energy},
                                                            {MergeItemType::decoCoin, UserData::Coin}};
    for (auto [type, resource] : currencies)
        if (IsType(&item, type)) return item.value * WorthOfOne(resource);
    return item.price * priceInEnergy;
}

}

double Ledger::WorthOf(const ResData& reward) {
    const TableMergeItem* item = RowOf(reward.id);
    return (item ? WorthOfItem(*item) : WorthOfOne(reward.id)) * reward.count;
}

void Ledger::InitImmediately() {
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.itemChangeSent.Add({this, &Ledger::NoteResource});
    analytics.mergeEventSent.Add({this, &Ledger::NoteItem});
}

void Ledger::NoteResource(int id, int64_t amount, int64_t, const ItemChangeReasonArgs& reason) {
    if (id == UserData::Energy && amount >= MinuteMs) {  // endless energy is reported so, in milliseconds
        id = UserData::Infinity_Energy;
        amount /= 1000;
    }
    const std::string name = Protocol::NameOf(static_cast<Protocol::BiEventFernhold::ItemChangeReason>(reason.reason));
    worth[amount > 0 ? name : "spent: " + name] += WorthOfOne(id) * static_cast<double>(amount);
    if (amount > 0) gained[id] += amount;
}

void Ledger::NoteItem(const GameBIManager::MergeEventArgs& event) {
    const TableMergeItem* row = RowOf(event.itemAId);
    if (!row || !event.isChange) return;
    worth["item: " + Protocol::NameOf(static_cast<Protocol::BiEventFernhold::MergeEventType>(event.MergeEventType))] +=
        WorthOfItem(*row);
}

JsonValue Ledger::Worth() const {
    JsonValue all(JsonValue::Kind::Object);
    for (const auto& [reason, sum] : worth)
        if (sum != 0) all.Set(reason, static_cast<int>(std::lround(sum)));
    return all;
}

JsonValue Ledger::Gained() const {
    JsonValue all(JsonValue::Kind::Object);
    for (const auto& [id, sum] : gained) all.Set(UserData::GetResourceIconName(id) + "/" + std::to_string(id), sum);
    return all;
}

void AddLedger(Feature& feature) {
    feature.OnInit([] { Ledger::Instance(); });
    feature.ScriptKey("worth", [] { return Ledger::Instance().Worth(); });
    feature.ScriptKey("gained", [] { return Ledger::Instance().Gained(); });
}

}
