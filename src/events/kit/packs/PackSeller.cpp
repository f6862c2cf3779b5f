#include "events/kit/packs/PackSeller.h"

#include <utility>
#include <vector>

#include "config/global/ShopTables.h"
#include "events/kit/model/PaidPrize.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/core/Log.h"
#include "platform/data/Field.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

// What a pack held when the player last went to pay for it. It lies on the device, beside the record of the payment.
struct PromisedPack {
    Field<uint64_t> player{"player"};  // 0 in notes of older versions
    Field<std::string> round{"round"};
    Field<std::vector<int>> ids{"ids"};
    Field<std::vector<int>> counts{"counts"};

    static std::string Key(int shopId) { return "offer_pack_" + std::to_string(shopId); }

    static std::optional<PromisedPack> Of(int shopId) {
        PromisedPack pack;
        if (!Preferences::Has(Key(shopId)) || !ReadJson(Preferences::GetText(Key(shopId)), pack)) return {};
        return pack;
    }
    ResList Contents() const { return ResData::FromLists(ids, counts); }
    bool IsOfAnotherPlayer() const { return player != 0u && player != Player(); }
    static uint64_t Player() { return StorageManager::GetStorage<StorageCommon>().playerId; }
};

}

void PackSeller::NotePurchaseStarted(const Config::TableShop& row) {
    std::optional<ResList> contents = FindPackAndGifts(row.id);
    if (!contents) return;
    PromisedPack pack;
    pack.player = PromisedPack::Player();
    pack.round = CurrentRound();
    for (const ResData& reward : *contents) {
        pack.ids.push_back(reward.id);
        pack.counts.push_back(reward.count);
    }
    Preferences::SetText(PromisedPack::Key(row.id), WriteJson(pack));
    Preferences::Flush();
}

std::string PackSeller::PromisedRound(int shopId) {
    std::optional<PromisedPack> pack = PromisedPack::Of(shopId);
    return pack ? std::string(pack->round) : std::string();
}

bool PackSeller::CanDeliver(const Config::TableShop& row) {
    return PrepareDelivery() && (FindPack(row.id) || PromisedPack::Of(row.id));
}

void PackSeller::Deliver(const Config::TableShop& row) {
    PrepareDelivery();
    std::optional<ResList> listed = FindPackAndGifts(row.id);
    std::optional<PromisedPack> promised = PromisedPack::Of(row.id);
    const ResList contents = promised ? promised->Contents() : listed.value_or(ResList());
    std::string round = CurrentRound();
    // A payment can also come to another player, whose own offer stays as it is.
    bool isOfOtherRound = promised && !contents.empty() && (promised->round != round || promised->IsOfAnotherPlayer());
    bool isOutdated = isOfOtherRound && (listed != contents || (!round.empty() && !FindsItsRound()));
    if (isOutdated || !PurchaseSuccess(row)) GrantPack(row, contents);
}

void PackSeller::GrantPack(const Config::TableShop& row, const ResList& contents) {
    if (contents.empty()) return Log::Error("shop row {0} was paid for, but its seller has nothing to give", row.id);
    Give(contents);
}

void PackSeller::Give(const ResList& rewards, GiveOptions options) const {
    if (terms.mergeEvent) GameBIManager::Instance().SendMergeEvent(rewards, *terms.mergeEvent);
    ItemChangeReasonArgs reason{terms.reason};
    reason.data1 = std::move(options.data1);
    if (options.keep)
        return PaidPrize(rewards, reason, options.keep).Show(std::move(options.landed), std::move(options.collected));
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Now, reason, std::move(options.landed),
                                                    std::move(options.collected));
}

}
