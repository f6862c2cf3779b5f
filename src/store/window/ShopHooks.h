#pragma once
// How events get a place in the shop. The shop knows none of them.
//
//   feature.Add(ShopTile{ShopTile::BattlePass, [](Node& shelf) {
//       if (Pass().IsOnSale())
//           Views::Create("Shop/ShopItemBattlePass", &shelf)->Attach<UIStoreItemBattlePass>();
//   }});
#include <cstdint>
#include <string>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "platform/core/Callback.h"
#include "platform/scene/Node.h"

namespace Game {

// Runs each time the shop fills its shelves. The tile goes away with the shelf.
struct ShopTile {
    // The passes stand above the gems in this order, 736 wide. The tower stands above the free item, just as wide.
    enum Place { BattlePass, BattlePassThree, BattlePassFour, BattlePassFive, ClimbTower };
    Place place;
    Callback<Node& /*shelf*/> add;
};

// The piggy bank provides this.
class PigBankInShop : public Replaceable<PigBankInShop> {
public:
    virtual bool IsOnOffer() const { return false; }  // it is open and can be bought
    virtual int ShopId() const { return 0; }
    virtual int GetCanCollectValue() const { return 0; }
    virtual int64_t GetActivityLeftTime() const { return 0; }  // milliseconds
};

// The fish pond provides this.
class FishPondInShop : public Replaceable<FishPondInShop> {
public:
    virtual bool CanShowPackInStore() const { return false; }
    virtual int64_t GetActivityLeftTime() const { return 0; }  // milliseconds
};

}
