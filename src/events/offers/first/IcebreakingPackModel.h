#pragma once
// The two packs that invite a first purchase: "A First Crate", and "Peace and Quiet", which also removes ads and takes
// the crate's place when it starts. Their rows are in the ad configuration's sheet "icebreakpack".
#include <optional>
#include <string_view>
#include <vector>

#include "events/offers/first/OneTimePack.h"
#include "framework/Singleton.h"

namespace Game {

namespace Ad {
struct IceBreakPack;
}

// Both packs post the same events, so the end of one also closes the window of the other.
class IceBreakPackModel : public OneTimePack {
public:
    virtual std::vector<const Ad::IceBreakPack*> GetIceBreakingPacks() const = 0;  // only the first is offered
    std::optional<PackTerms> Terms() const override;
    std::optional<Deal> FindDeal(int shopId) const override;
    // The player has reached its level, it has a row, and it has not ended.
    bool CanBeOffered();

protected:
    IceBreakPackModel(std::string_view coolTimeKey, eProductType product);
};

class IcebreakingPackModel : public IceBreakPackModel, public Singleton<IcebreakingPackModel> {
public:
    static constexpr int packType = 1;
    IcebreakingPackModel() : IceBreakPackModel("IceBreakPack", eProductType::IceBreakPack) {}

    StorageIceBreakPack& packData() const override;
    std::vector<const Ad::IceBreakPack*> GetIceBreakingPacks() const override;  // of the player's segment
};

class IcebreakingPackRemoveAdsModel : public IceBreakPackModel, public Singleton<IcebreakingPackRemoveAdsModel> {
public:
    static constexpr int packType = 4;
    IcebreakingPackRemoveAdsModel() : IceBreakPackModel("IceBreakPackRemoveAds", eProductType::IceBreakPackRemoveAds) {}

    StorageIceBreakPack& packData() const override;
    std::vector<const Ad::IceBreakPack*> GetIceBreakingPacks() const override;  // of every segment

private:
    void GrantPack(const Deal& deal) override;
};

}
