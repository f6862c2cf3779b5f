#pragma once
#include "events/orders/parcels/SurpriseBoxKind.h"
#include "framework/Singleton.h"

namespace Sdk {
class StorageSurpriseBox;
}

namespace Game {

// The parcel that needs no event.
class LocalSurpriseBoxModel : public Singleton<LocalSurpriseBoxModel>, public SurpriseBoxKind {
public:
    static StorageSurpriseBox& LocalSurpriseBox();

    bool CanJoin() const override { return !IsJoin(); }
    bool JoinActivity() override;
    bool IsJoin() const override;
    int64_t JoinEndTime() const override;

    int GetItemBoxId(SlotType slot) const override;
    std::optional<Config::TableItemBox> FindBox(int id) const override;
    std::string SpriteOfBox(int id) const override;
};

}
